/*
 * Keeps the developer's scenes by name and opens the one asked for.
 */
#include "client/app/scenes/DeveloperScene.h"

#include <map>
#include <stdexcept>

static std::map<std::string, void (*)()>& scenes() {
  // Made on first use, because scenes register from static objects of other files, whose order of
  // construction is not fixed.
  static std::map<std::string, void (*)()> all;
  return all;
}

DeveloperScene::DeveloperScene(std::string name, void (*open)()) { scenes()[std::move(name)] = open; }

void DeveloperScene::start(const std::string& name) {
  auto found = scenes().find(name);
  if (found != scenes().end()) return found->second();
  std::string names;
  for (auto& [each, open] : scenes()) names += " " + each;
  throw std::invalid_argument("no such scene: " + name + "; there are:" + names);
}
