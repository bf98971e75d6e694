#pragma once

namespace server {

class Peer;
class World;
struct Player;

// With the device's identity, or with an account.
enum class LoginBy { Device, Account };
void welcome(World& world, Peer& peer, Player& player, LoginBy by);
void refuseLogin(Peer& peer, LoginBy by);

}  // namespace server
