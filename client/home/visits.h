#pragma once
#include <cstdint>
#include <string>

// Players visit each other at home.
void doGoHome(int32_t IDUser);       // into the rooms: home, or after an invitation
void doGoHomeGuest(int32_t IDUser);  // by bus, to the yard
// Who invites and isn't in sight. So long he waits for the answer. Not every server takes a no for one.
void askWhetherToVisit(int32_t host, const std::string& name, bool takesNo);

// What the server tells of another player. Type 0: step 0 invites, step 1 has come; type 1: may be visited.
void InviteToHome(int8_t Type, int8_t step, int32_t idUser, const std::string& name, bool takesNo);
