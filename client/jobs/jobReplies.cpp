// What the server tells of the player's job.
#include "client/base/myReader.h"
#include "client/data/GameData.h"
#include "client/jobs/ChooseJobPopup.h"
#include "client/jobs/NgheNghiepScr.h"
#include "client/jobs/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"

namespace {

// Reads the server's job messages and passes them to the job screens. Each struct reads its fields
// in its constructor, in the order they stand in the message, and touches the screens only in
// apply. The rows at the end pair each kind of message with its reader.
struct NoJob {
  explicit NoJob(myReader& in) {
    for (int left = in.ReadSByte(); left > 0; --left) {  // nothing needs them
      in.ReadSByte();
      in.ReadShort();
      in.ReadUTF();
    }
  }
  void apply() const { ChooseJobPopup::gI().show(); }
};

struct Recipes {
  explicit Recipes(myReader& in) {
    // The wire counts from one: 1 becomes job 0, and 0 becomes -1, for which apply opens the
    // choice of jobs.
    job.indexJobChoose = in.ReadSByte() - 1;
    job.LevelJob = in.ReadSByte();
    job.StageJob = in.ReadSByte();
    // A message that ends here leaves known empty, so apply keeps the old listMore. A count of
    // zero gives an empty list, which does replace it.
    if (in.available() == 0) return;
    known.emplace();
    for (int left = in.ReadShort(); left > 0; --left) add(in.ReadShort());
  }
  // What the catalogue lacks is left out.
  void add(int16_t id) {
    const ItemCreateJob recipe = GameData::gI().jobs->getItemJob(id, job.indexJobChoose, 0);
    if (recipe != ItemCreateJob()) known->push_back(recipe);
  }
  void apply() {
    NgheNghiepScr& screen = NgheNghiepScr::gI();
    if (known) screen.listMore = std::move(*known);
    job.indexJobChoose < 0 ? ChooseJobPopup::gI().show() : screen.setLevelJob(job);
  }
  NgheNghiepScr::Job job;
  std::optional<std::vector<ItemCreateJob>> known;
};

struct Made {
  explicit Made(myReader& in) {
    made.isMade = in.ReadSByte() == 0;
    made.text = in.ReadUTF();
    // After a failure only the text is read, and the numbers stay 0.
    if (!made.isMade) return;
    made.experience = in.ReadShort();
    made.level = in.ReadSByte();
    made.stage = in.ReadSByte();
  }
  void apply() const { NgheNghiepScr::gI().setLevelUpBuild(made); }
  NgheNghiepScr::Made made;
};

const GlobalMessageHandler::Rows rows{
    {Cmd_Message::JOB, jobKinds::Ask, reads<NoJob>},
    {Cmd_Message::JOB, jobKinds::Learn, [](Message&) {}},  // numbers that nothing needs
    {Cmd_Message::JOB, jobKinds::Recipes, reads<Recipes>},
    {Cmd_Message::JOB, jobKinds::Make, reads<Made>}};

}  // namespace
