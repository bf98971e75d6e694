// Accounts: a name and a password with which a character is found from any device.
#include "server/login/accounts.h"

#include <sodium.h>

#include "server/Feature.h"
#include "server/World.h"
#include "server/texts/login.h"

namespace server {

// --- Passwords are kept as hashes.

static std::string hashOf(const std::string& password) {
  char hash[crypto_pwhash_STRBYTES];
  if (crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_MIN,
                        crypto_pwhash_MEMLIMIT_MIN) != 0)
    throw std::runtime_error("no memory for a password");
  return hash;
}

static bool fits(const std::string& password, const std::string& hash) {
  return crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
}

static Player* findAccount(World& world, const std::string& name) {
  for (auto& [id, player] : world.players())
    if (!name.empty() && player->account == name) return player.get();
  return nullptr;
}

Player* ownerOf(World& world, const std::string& account, const std::string& password) {
  Player* player = findAccount(world, account);
  return player && fits(password, player->passwordHash) ? player : nullptr;
}

static void registerAccount(World& world, Peer& peer, Request& in) {
  const std::string name = in.u("name"), password = in.secret("password");
  in.secret("email");
  const Text fault = name.empty() || password.empty() ? words::nameAndPasswordNeeded
                     : findAccount(world, name)       ? words::nameIsTaken
                                                      : Text();
  if (fault.empty()) {
    Player& made = world.add();
    made.account = name;
    made.passwordHash = hashOf(password);
  }
  peer.send(Reply(Cmd::NEW_REGISTER).b(fault.empty()).t(fault.empty() ? words::accountIsReady : fault));
}

// --- Linking the character that plays to an account, or changing to the one that the account has

enum LinkKind { Check = 0, Confirm = 1, Other = 2, Forget = 4 };

static bool canLink(const Player& player, const Player& owner) {
  return owner.name.empty() && player.account.empty();
}

static void check(Player& player, const Player& owner, const std::string& account) {
  const Text question = canLink(player, owner) ? words::linkToAccount(player.name, account)
                        : owner.name.empty()   ? words::logInAndCreate(account)
                                               : words::logInAndPlay(account, owner.name);
  player.send(Reply(Cmd::LINK_ACCOUNT).b(Check).t(question));
}

static void confirm(World& world, Player& player, Player& owner) {
  if (!canLink(player, owner)) return player.send(Reply(Cmd::LINK_ACCOUNT).b(Other).u());
  player.account = owner.account;
  player.passwordHash = owner.passwordHash;
  world.remove(owner);
  player.send(Reply(Cmd::LINK_ACCOUNT).b(Confirm));
}

// Only an account finds the character again.
static void forget(World& world, Player& player) {
  player.send(Reply(Cmd::LINK_ACCOUNT).b(Forget));
  player.device.clear();
  world.changed();
  if (player.account.empty()) world.remove(player);
}

static void link(World& world, Player& player, Request& in) {
  const int kind = in.b("kind");
  if (kind == Forget) return forget(world, player);
  if (kind != Check && kind != Confirm) return;
  const std::string account = in.u("name");
  Player* owner = ownerOf(world, account, in.secret("password"));
  if (!owner) return player.send(Reply(Cmd::SERVER_POPUP).t(words::wrongNameOrPassword));
  if (owner == &player) return player.send(Reply(Cmd::SERVER_POPUP).t(words::alreadyLoggedIn));
  kind == Check ? check(player, *owner, account) : confirm(world, player, *owner);
}

// --- A social account: only the server can begin with it

static Reply askForSocialAccount(Player& player, engine::Arguments&) {
  return std::move(
      Reply(Cmd::LINK_ACCOUNT_FACEBOOK).b(Check).t(words::playThroughSocialAccount(player.name)));
}

static void linkSocialAccount(Player& player, Request& in) {
  in.u("account"), in.secret("token"), in.u("name");
  player.send(Reply(Cmd::LINK_ACCOUNT_FACEBOOK).b(Confirm));
}

static const Feature accounts([](World& world) {
  if (sodium_init() < 0) throw std::runtime_error("no source of chance for passwords");
  world.onPeer(Cmd::NEW_REGISTER, [&](Peer& peer, Request& in) { registerAccount(world, peer, in); });
  world.on(Cmd::LINK_ACCOUNT, link);
  world.on(Cmd::LINK_ACCOUNT_FACEBOOK, {Confirm}, linkSocialAccount);
  world.push("social", "(asks whether to link a social account)", askForSocialAccount);
});

}  // namespace server
