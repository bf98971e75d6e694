/*
 * Collects a copy of each showcase constructed by name; the list is made on first use, whatever
 * the order of static initialisation.
 */
#include "client/ui/Showcase.h"

static std::vector<Showcase>& list() {
  static std::vector<Showcase> all;
  return all;
}

Showcase::Showcase(std::string name, void (*open)()) : name(std::move(name)), open(open) {
  list().push_back(*this);
}

const std::vector<Showcase>& Showcase::all() { return list(); }
