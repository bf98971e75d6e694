#pragma once
#include <cmath>
#include <map>
#include <memory>
#include <sstream>
#include <string>
#include <vector>

#include "client/app/seenPeople.h"
#include "client/world/Load.h"
#include "tests/plays/Companion.h"
#include "tests/plays/Play.h"

// A story of several who have clients of their own, and have to see the same of everybody: where each one is,
// on what he sits or hangs, what he does, wears and brings along.
//
//   TEST_F(InCompany, ofADance) {
//     Companion& nam = invite("Nam", 13);
//     own().doFeelingAction(111);
//     expectAllSeeTheSame();
//     invite("Hoa", 13);  // who comes later
//     expectAllSeeTheSame();
//   }
struct Company : Play {
  std::vector<std::unique_ptr<Companion>> companions;
  int lineDelay = 0;  // of those who come from now on

  static Mirel& own() { return *Canvas::gI().mirel; }
  static Mirel* here(const Companion& who) {
    for (Mirel* const each : Load::gI().everybody())
      if (each->name == who.name) return each;
    return nullptr;
  }
  Companion& invite(const std::string& name, int room) {
    Companion& made = *companions.emplace_back(std::make_unique<Companion>(*server, name, lineDelay));
    made.goTo(room);
    return made;
  }

  // Game time passes for everybody.
  void letPass(int steps) {
    expect("step " + std::to_string(steps));
    for (const auto& each : companions) each->expect("step " + std::to_string(steps));
  }
  // Sooner or later: some still walk.
  void expectAllSeeTheSame(const std::string& when = "") {
    constexpr int kTries = 40, kSteps = 25;
    std::string difference;
    letPass(2 * kSteps);
    for (int tries = 0; tries < kTries; ++tries) {
      difference = firstDifference();
      if (difference.empty()) return;
      letPass(kSteps);
    }
    ADD_FAILURE() << when << ": " << difference;
  }

 private:
  using Fields = std::map<std::string, std::string>;
  static Fields fieldsOf(const std::string& line) {
    Fields fields;
    std::istringstream words(line);
    for (std::string word; words >> word;) {
      const size_t end = std::min(word.find('='), word.size());
      fields[word.substr(0, end)] = word.substr(std::min(end + 1, word.size()));
    }
    return fields;
  }
  static bool isSame(const std::string& one, const std::string& other) {
    constexpr int kNear = 4;
    Fields a = fieldsOf(one), b = fieldsOf(other);
    // Whoever is carried about is where his carrier is.
    const bool isStanding = a["on"] == "ground" || a["on"].starts_with("seat");
    const auto isFar = [&](const char* part) {
      return std::abs(std::atoi(a[part].c_str()) - std::atoi(b[part].c_str())) > kNear;
    };
    if (isStanding && (isFar("x") || isFar("z"))) return false;
    if (isFar("carX") || isFar("carZ")) return false;
    for (const char* const part : {"x", "z", "carX", "carZ"}) a.erase(part), b.erase(part);
    return a == b;
  }
  std::string firstDifference() {
    std::vector<std::string> mine;
    std::istringstream all(seenPeople());
    for (std::string line; std::getline(all, line);) mine.push_back(line);
    const std::string room = engine::driver().state("room");
    for (const auto& each : companions) {
      if (fieldsOf(each->expect("state"))["room"] != room) continue;
      const auto theirs = each->lines("people");
      for (size_t i = 0; i < std::max(mine.size(), theirs.size()); ++i) {
        const std::string one = i < mine.size() ? mine[i] : "nobody",
                          other = i < theirs.size() ? theirs[i] : "nobody";
        if (!isSame(one, other))
          return "\n  " + own().name + " sees " + one + "\n  " + each->name + " sees " + other;
      }
    }
    return "";
  }
};
