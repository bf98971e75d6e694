#pragma once

namespace server {

class World;

// What the server can do. Each adds its requests, console lines and the rest to the world at the start.
void addDownloads(World& world);
void addLogin(World& world);
void addAccounts(World& world);
void addPlaces(World& world);
void addHomes(World& world);
void addActions(World& world);
void addChat(World& world);
void addPeople(World& world);
void addMenus(World& world);
void addPopups(World& world);
void addPushes(World& world);
void addFaults(World& world);

inline constexpr void (*kFeatures[])(World&) = {addDownloads, addLogin,   addAccounts, addPlaces,
                                                addHomes,     addActions, addChat,     addPeople,
                                                addMenus,     addPopups,  addPushes,   addFaults};

}  // namespace server
