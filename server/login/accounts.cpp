// Accounts: a name and a password with which a character is found from any device.
#include <algorithm>
#include <map>
#include <memory>

#include "client/login/kinds.h"
#include "client/net/Cmd_Message.h"
#include "engine/text/letters.h"
#include "server/Allowance.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/login/Passwords.h"
#include "server/login/login.h"
#include "server/names.h"
#include "server/popups.h"
#include "server/texts/login.h"

namespace server {

namespace {

// The account that a character was last asked to be linked to.
const Kept<std::string> askedFor("link");

class Accounts {
 public:
  explicit Accounts(World& world);
  void login(Peer& peer, Request& in);
  void add(Peer& peer, Request& in);
  void link(Player& player, Request& in);

 private:
  // Who tries: an address, or 0 and the account for a device that has logged in there before. So its owner
  // gets in however often strangers try, also behind the same address.
  using Asker = std::pair<uint32_t, std::string>;
  struct Tries {
    int count = 0;     // that were wrong, or still wait
    int64_t last = 0;  // milliseconds
  };
  // Goes on later, with nobody for a wrong password; not at all if the client has gone or has to wait.
  using Then = std::function<void(Peer& peer, Player* owner)>;
  void findOwner(Peer& peer, const std::string& account, const std::string& password,
                 const std::string& device, const Then& then);
  int countTry(const Asker& asker, const std::string& account);
  void takeBackTry(const Asker& asker, const std::string& account);
  void remember(Player& owner, const std::string& device);
  void keepPassword(const std::string& account, const std::string& password);
  Player* find(const std::string& account);
  bool isTaken(const std::string& account) const;
  void confirm(Player& player, Player& owner);
  void join(Player& player, Player& owner);
  Player& whoPlays(Player& owner, const std::string& device);
  void forget(Player& player);

  World& world_;
  Passwords passwords_;
  std::map<std::pair<Asker, std::string>, Tries> tries_;  // for an account
  Allowance<> newOnes_{200, 60 * 60 * 1000};
  std::map<int64_t, int> madeOn_;  // how many on each line, by its number
  Allowance<Asker> logins_{10, 10 * 60 * 1000};
};

// Once they were kept as the phone had written them, see readAccount.
Accounts::Accounts(World& world) : world_(world), passwords_(world.network) {
  for (const auto& [id, player] : world.players()) {
    const std::string name = visible(player.account);
    if (name == player.account || isTaken(name)) continue;
    world.find(id)->account = name;
    world.changed(player);
  }
}

bool isAlike(const std::string& one, const std::string& other) {
  return one.size() == other.size() && engine::toLower(one) == engine::toLower(other);
}

// Keyboards of phones like to add a blank, which nobody types again on another device.
std::string readAccount(Request& in) { return visible(in.u("name", Most::Name)); }

// With any capitals, unless several are called so.
Player* Accounts::find(const std::string& account) {
  if (account.empty()) return nullptr;
  std::vector<int32_t> alike;
  for (auto& [id, player] : world_.players()) {
    if (player.account == account) return world_.find(id);
    if (isAlike(player.account, account)) alike.push_back(id);
  }
  return alike.size() == 1 ? world_.find(alike.front()) : nullptr;
}

bool Accounts::isTaken(const std::string& account) const {
  return std::ranges::any_of(world_.players(),
                             [&](const auto& each) { return isAlike(each.second.account, account); });
}

// --- Passwords

constexpr int kMostTries = 5, kPause = 60'000;

void sendAway(Peer& peer, const Text& why = words::tooManyPasswords) {
  peer.send(Reply(Cmd::LIMIT_TIME).b(limitKinds::Goodbye).z(true).t(why));
  peer.end();
}

void Accounts::findOwner(Peer& peer, const std::string& account, const std::string& password,
                         const std::string& device, const Then& then) {
  const int64_t now = world_.network.clock.milliseconds();
  const Player* const owner = find(account);
  if (!owner) return then(peer, nullptr);
  const bool isKnown = std::ranges::count(owner->knownDevices, device) > 0;
  const Asker from = isKnown ? Asker{0, owner->account} : Asker{peer.address, ""};
  const int tries = countTry(from, owner->account);
  if (tries > kMostTries) return sendAway(peer);
  peer.isBusy = true;
  const double used = logins_.used(from, now);
  logins_.use(from, now);
  passwords_.compare(password, owner->passwordHash, used,
                     [=, this, number = peer.number](std::optional<bool> fits) {
                       Player* const found = fits.value_or(false) ? find(account) : nullptr;
                       if (found) {
                         takeBackTry(from, found->account);
                         remember(*found, device);
                         if (Passwords::isWeak(found->passwordHash)) keepPassword(account, password);
                       }
                       Peer* const asker = world_.network.find(number);
                       if (!asker) return;
                       asker->isBusy = false;
                       if (!asker->open()) return;
                       if (!fits)
                         return asker->player ? refuse(*asker->player, words::tryAgainSoon)
                                              : sendAway(*asker, words::tryAgainSoon);
                       then(*asker, found);
                       if (!*fits && tries == kMostTries) sendAway(*asker);
                     });
}

// It counts when it begins: else a hundred at the same moment would all be heard.
int Accounts::countTry(const Asker& asker, const std::string& account) {
  const int64_t now = world_.network.clock.milliseconds();
  std::erase_if(tries_, [now](const auto& each) { return each.second.last + kPause < now; });
  Tries& own = tries_[{asker, account}];
  if (own.count >= kMostTries) return kMostTries + 1;
  own.last = now;
  return ++own.count;
}

// It was right. Those that still wait go on counting: who knows one password would be heard without end.
void Accounts::takeBackTry(const Asker& asker, const std::string& account) {
  const auto own = tries_.find({asker, account});
  if (own != tries_.end() && --own->second.count <= 0) tries_.erase(own);
}

void Accounts::remember(Player& owner, const std::string& device) {
  constexpr size_t kMost = 5;
  auto& all = owner.knownDevices;
  if (device.empty() || (!all.empty() && all.back() == device)) return;
  std::erase(all, device);
  if (all.size() >= kMost) all.erase(all.begin());
  all.push_back(device);
  world_.changed(owner);
}

void Accounts::keepPassword(const std::string& account, const std::string& password) {
  passwords_.hash(password, [this, account](const std::optional<std::string>& hash) {
    Player* const owner = find(account);
    if (!owner || !hash) return;
    owner->passwordHash = *hash;
    world_.changed(*owner);
  });
}

void Accounts::login(Peer& peer, Request& in) {
  const std::string name = readAccount(in), password = in.secret("password", Most::Name);
  const std::string device = in.secret("device", Most::Id);
  in.u("installation", Most::Id), in.u("text", Most::Line);
  findOwner(peer, name, password, device, [this, device](Peer& asker, Player* owner) {
    owner ? welcome(world_, asker, whoPlays(*owner, device), LoginBy::Account)
          : refuseLogin(asker, LoginBy::Account);
  });
}

// --- What becomes of the character that plays

bool canLink(const Player& player, const Player& owner) {
  return owner.name.empty() && player.account.empty();
}

void check(Player& player, const Player& owner) {
  if (canLink(player, owner)) askedFor(player) = owner.account;
  const Text question = canLink(player, owner) ? words::linkToAccount(player.name, owner.account)
                        : owner.name.empty()   ? words::logInAndCreate(owner.account)
                                               : words::logInAndPlay(owner.account, owner.name);
  player.send(Reply(Cmd::LINK_ACCOUNT).b(linkKinds::Check).t(question));
}

// --- New ones

void tellOfNew(Peer& peer, bool fine, const Text& text) {
  peer.send(Reply(Cmd::NEW_REGISTER).b(fine).t(text));
}

void Accounts::add(Peer& peer, Request& in) {
  constexpr int kMost = 3;  // of one connection
  const std::string name = readAccount(in), password = in.secret("password", Most::Name);
  in.secret("email", Most::Name);
  const int64_t now = world_.network.clock.milliseconds();
  std::erase_if(madeOn_, [this](const auto& each) { return !world_.network.find(each.first); });
  int& made = madeOn_[peer.number];
  const Text fault = name.empty() || password.empty()      ? words::nameAndPasswordNeeded
                     : isTaken(name)                       ? words::nameIsTaken
                     : made >= kMost                       ? words::enoughAccounts
                     : !newOnes_.isLeft(peer.address, now) ? words::tooManyNewcomers
                                                           : Text();
  if (!fault.empty()) return tellOfNew(peer, false, fault);
  newOnes_.use(peer.address, now);
  ++made;
  peer.isBusy = true;
  passwords_.hash(password, [this, name, number = peer.number](const std::optional<std::string>& hash) {
    const bool isFree = !isTaken(name), isMade = isFree && hash;
    if (isMade) {
      Player& made = world_.add();
      made.account = name;
      made.passwordHash = *hash;
    }
    Peer* const asker = world_.network.find(number);
    if (!asker) return;
    asker->isBusy = false;
    madeOn_[number] -= !hash;
    if (!isMade) return tellOfNew(*asker, false, isFree ? words::tryAgainSoon : words::nameIsTaken);
    // By itself it secures nobody.
    Player* const player = asker->player;
    const bool isSecured = player && !player->account.empty(), isNamed = player && !player->name.empty();
    tellOfNew(*asker, true, isSecured || isNamed ? words::accountIsReady : words::accountBeforeCharacter);
    if (isNamed && !isSecured) check(*player, *find(name));
  });
}

// --- Linking the character that plays to an account, or changing to the one that the account has

void Accounts::confirm(Player& player, Player& owner) {
  if (!canLink(player, owner)) return player.send(Reply(Cmd::LINK_ACCOUNT).b(linkKinds::OtherCharacter).u());
  join(player, owner);
  player.send(Reply(Cmd::LINK_ACCOUNT).b(linkKinds::Confirm));
}

void Accounts::join(Player& player, Player& owner) {
  player.account = owner.account;
  player.passwordHash = owner.passwordHash;
  player.knownDevices = owner.knownDevices;
  world_.changed(player);
  if (owner.peer) sendAway(*owner.peer, words::otherDevice);  // where a new character was about to be created
  world_.remove(owner);
}

// A client that logs in with the account has agreed to the link, and keeps that. Where its yes was lost on
// the way, the character would seem to be gone.
Player& Accounts::whoPlays(Player& owner, const std::string& device) {
  for (const auto& [id, player] : world_.players()) {
    if (device.empty() || player.device != device || askedFor(player) != owner.account) continue;
    if (!canLink(player, owner)) continue;
    Player& asked = *world_.find(id);
    join(asked, owner);
    return asked;
  }
  return owner;
}

// Only an account finds the character again.
void Accounts::forget(Player& player) {
  player.send(Reply(Cmd::LINK_ACCOUNT).b(linkKinds::Forget));
  player.device.clear();
  world_.changed(player);
  if (player.account.empty()) world_.remove(player);
}

void Accounts::link(Player& player, Request& in) {
  const int kind = in.b("kind");
  if (kind == linkKinds::Forget) return forget(player);
  if (kind != linkKinds::Check && kind != linkKinds::Confirm) return;
  const std::string account = readAccount(in), password = in.secret("password", Most::Name);
  findOwner(*player.peer, account, password, player.device, [this, kind](Peer& asker, Player* owner) {
    Player* const player = asker.player;
    if (!player) return;
    if (!owner) return refuse(*player, words::wrongNameOrPassword);
    if (owner == player) return refuse(*player, words::alreadyLoggedIn);
    kind == linkKinds::Check ? check(*player, *owner) : confirm(*player, *owner);
  });
}

// --- A social account: only the server can begin with it

Reply askForSocialAccount(Player& player, engine::Arguments&) {
  return std::move(
      Reply(Cmd::LINK_ACCOUNT_FACEBOOK).b(linkKinds::Check).t(words::playThroughSocialAccount(player.name)));
}

void linkSocialAccount(Player& player, Request& in) {
  in.u("account", Most::Name), in.secret("token", Most::Line), in.u("name", Most::Name);
  player.send(Reply(Cmd::LINK_ACCOUNT_FACEBOOK).b(linkKinds::Confirm));
}

const Feature feature([](World& world) {
  const auto accounts = std::make_shared<Accounts>(world);
  world.onPeer(Cmd::LOGIN, [accounts](Peer& peer, Request& in) { accounts->login(peer, in); });
  world.onPeer(Cmd::NEW_REGISTER, [accounts](Peer& peer, Request& in) { accounts->add(peer, in); });
  world.on(Cmd::LINK_ACCOUNT, [accounts](Player& player, Request& in) { accounts->link(player, in); });
  world.on(Cmd::LINK_ACCOUNT_FACEBOOK, {linkKinds::Confirm}, linkSocialAccount);
  world.push("social", "(asks whether to link a social account)", askForSocialAccount);
});

}  // namespace

}  // namespace server
