// What the server tells of the pet race.
#include "client/base/myReader.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/pets/PetRacingScr.h"
#include "client/pets/kinds.h"
#include "client/texts/pets.h"
#include "client/ui/popups/InfoPopup.h"

using namespace engine;

namespace {

PetRacingScr& race() { return PetRacingScr::gI(); }

// Reads one racer of an announcement. Fields of no use here, such as the owner, must still be read
// to keep the rest in step.
Racer readRacer(myReader& in) {
  Racer racer;
  in.ReadInt();  // its owner
  racer.IDpet = in.ReadShort();
  racer.IDinfo = in.ReadShort();
  racer.name = in.ReadUTF();
  racer.IDtexture = in.ReadShort();
  racer.IDParticle = in.ReadShort();
  racer.size = float(in.ReadByte()) / 20;
  const int chance = in.ReadByte();
  racer.odds = in.ReadByte();
  const int form = in.ReadByte(), health = in.ReadByte();
  racer.moneyBet = in.ReadInt();
  // The first four lines are put together here, so a chance of 35 ends in "35%"; the server's own
  // lines follow behind them.
  racer.listInfo = {MyTT::Win + " : " + std::to_string(chance) + "%",
                    MyTT::TyLe + " : X" + std::to_string(racer.odds),
                    MyTT::PhongDo + " : " + std::to_string(form) + "%",
                    MyTT::Suckhoe + " : " + std::to_string(health) + "%"};
  for (int left = in.ReadByte(); left > 0; --left) racer.listInfo.push_back(in.ReadUTF());
  return racer;
}

// News of the coming race. Only Opens and Brings carry racers and stakes; the other two states end
// after the seconds, and their remaining fields keep the defaults.
struct Announcement {
  enum State : int8_t { Opens, TellsTime, OpensAgain, Brings = 4 };

  explicit Announcement(myReader& in) : state(in.ReadSByte()), seconds(in.ReadShort()) {
    if (state != Opens && state != Brings) return;
    id = in.ReadShort();
    for (int left = in.ReadByte(); left > 0; --left) pets.push_back(readRacer(in));
    money = in.ReadSByte();
    for (int left = in.ReadByte(); left > 0; --left) amounts.push_back(in.ReadInt());
  }
  // Nothing is changed while a race runs, since its racers are in use. The lists are moved out, so
  // one announcement can be applied only once.
  void apply() {
    if (race().isRacing()) return;
    race().timeCountdown = seconds;
    // Who still looks at the board wants to see this race, too.
    const bool isNew = state == Brings && race().IsCurrent() && race().IDracing != id;
    // The id is compared before it is overwritten below; afterwards no race would look new.
    if (isNew) GlobalService::gI().getPetArenaInfo(id);
    if (state == Opens || state == Brings) {
      race().IDracing = id;
      race().TypeMoney = money;
      race().announce(std::move(pets), std::move(amounts));
    }
    // OpensAgain brings no list and shows the board with what it already holds.
    if (state == Opens || state == OpensAgain) race().show();
    if (state == TellsTime)
      InfoPopup::gI().startOK(MyTT::VanDuaTiepTheoSeDienRa + std::to_string(int(seconds)) + "s.");
  }
  int8_t state;
  float seconds;
  int16_t id = 0;
  std::vector<Racer> pets;
  int8_t money = 1;
  std::vector<int32_t> amounts;
};

// A changed stake on one pet; it is dropped once the race runs.
struct Bet {
  explicit Bet(myReader& in) : pet(in.ReadShort()), amount(in.ReadInt()) {}
  void apply() const {
    if (!race().isRacing()) race().onChangeMoneyBet(pet, amount);
  }
  int16_t pet;
  int32_t amount;
};

// The whole race, decided beforehand: for each pet its way in steps, then the result. The client
// only plays it.
struct Script {
  struct Run {
    int16_t pet;
    Vec3 before, start;
    float speed;
    std::deque<Racer::Step> steps;
  };
  // A place on the ground: x and z are sent, the height is 0.
  static Vec3 readPlace(myReader& in) {
    const float x = in.ReadShort();
    return {x, 0, float(in.ReadShort())};
  }
  static Racer::Step readStep(myReader& in) {
    Racer::Step step{};
    // Speeds come in hundredths and times in twentieths: 250 gives 2.5, and 30 gives 1.5 below.
    step.v = float(in.ReadShort()) / 100;
    step.action = in.ReadShort();
    step.timeAction = float(in.ReadByte()) / 20;
    step.IDparticle = in.ReadShort();
    step.posStart = readPlace(in);
    step.vCurse = in.ReadShort();
    return step;
  }
  explicit Script(myReader& in) {
    for (int left = in.ReadByte(); left > 0; --left) {
      Run& run = runs.emplace_back();
      run.pet = in.ReadShort();
      run.before = readPlace(in);
      run.start = readPlace(in);
      readPlace(in);  // the finish: the last step leads there
      run.speed = float(in.ReadShort()) / 100;
      for (int steps = in.ReadByte(); steps > 0; --steps) run.steps.push_back(readStep(in));
    }
    result.posCamera = readPlace(in);
    result.PetWin = in.ReadShort();
    result.actionWin = in.ReadShort();
    result.IDparticleWin = in.ReadShort();
    result.posShowInfo = in.ReadShort3();
    // The four sums are read in just this order.
    for (int32_t* each : {&result.TienCuoc, &result.TienThang, &result.TienThue, &result.TienNhanDuoc})
      *each = in.ReadInt();
    money = in.ReadSByte();
  }
  void apply() {
    if (race().isRacing()) return;
    // All are taken out first, so that a racer without a run in this script stays out. A run whose
    // pet is not on the list is skipped.
    for (Racer& each : race().listPetInfo) each.takesPart = false;
    for (Run& run : runs) {
      Racer* const racer = race().getPetRacingInfo(run.pet);
      if (!racer) continue;
      racer->posRepair = run.before;
      racer->posStart = run.start;
      racer->vStart = run.speed;
      racer->listScriptInfo = std::move(run.steps);
      racer->takesPart = true;
    }
    race().TypeMoney = money;
    // Started last, when the racers have their steps.
    race().startRacing(result);
  }
  std::vector<Run> runs;
  PetRacingScr::Result result;
  int8_t money;
};

// The table of the best; it does not open over a running race.
struct Top {
  explicit Top(myReader& in) : title(in.ReadUTF()) {
    for (int left = in.ReadByte(); left > 0; --left) lines.push_back(in.ReadUTF());
  }
  void apply() const {
    if (!race().isRacing()) race().showListTop(title, lines);
  }
  std::string title;
  std::vector<std::string> lines;
};

constexpr int8_t kRace = Cmd_Message::PET_ARENA;
const GlobalMessageHandler::Rows rows{{kRace, petRaceKinds::Round, reads<Announcement>},
                                      {kRace, petRaceKinds::Bet, reads<Bet>},
                                      {kRace, petRaceKinds::Race, reads<Script>},
                                      {kRace, petRaceKinds::Best, reads<Top>}};

}  // namespace
