#pragma once
#include <string>

// A scene to look at one part of the client, started by `--scene NAME`. Each registers itself:
//
//   static const DeveloperScene first("first", [] { ... });
struct DeveloperScene {
  DeveloperScene(std::string name, void (*open)());
  static void start(const std::string& name);  // throws with the names there are when it is none of them
};
