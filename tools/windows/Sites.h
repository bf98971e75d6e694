#pragma once
#include <filesystem>
#include <memory>
#include <string>

#include "tools/Bot.h"
#include "tools/Traveller.h"

class MyScreen;
class RaceDriver;

// Where each window is seen in the game, and who is there: the way leads to what really runs there, as a
// race.
class Sites : private Traveller {
 public:
  Sites(const std::filesystem::path& data, const std::string& language);
  ~Sites();
  void goFor(const std::string& window);
  void backFromWindow() const;  // closes all that is open
  void run(int frames);         // also a race
  void waitForClearRace();      // until its cars are apart, and the rows of its list where they belong

 private:
  struct Site {
    const char* windows;  // whose names begin so
    void (Sites::*go)();
  };
  static const Site kSites[];

  static void arrive(const std::string& where);
  void goTo(int room);
  static void goHome(int area);
  void goToRaces();
  void park();
  void home();
  void yard();
  void arena();
  void roomToDance();
  void roomToRace();
  void countDown();
  void race();
  void wedding();
  void dressForWedding();
  void practise();
  void invite(int room, int board);

  Bot nam_{"Nam"}, hoa_{"Hoa"}, an_{"An"};
  std::unique_ptr<RaceDriver> driver_;
  const Site* at_ = nullptr;
  MyScreen* here_ = nullptr;
  int map_ = 0;
};
