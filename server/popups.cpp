// Windows that the server opens on the clients, and what players answer: the log shows it.
#include "server/popups.h"

#include "client/net/Cmd_Message.h"
#include "client/ui/kinds.h"
#include "client/ui/popups/CustomInfo.h"
#include "content/tables/pictureIds.h"
#include "engine/resources/images.h"
#include "server/Asking.h"
#include "server/Decisions.h"
#include "server/Feature.h"
#include "server/Single.h"
#include "server/texts/people.h"
#include "server/texts/popups.h"

namespace server {

using engine::Arguments;

// Builds the windows that clients show and reads what players answer. Other features call say(),
// hint(), ask() and the like, while popup, link, form, quiz and panel make a window from the
// arguments of a command. Only banners from ask() have consequences: Questions keeps what to do
// under a number until the player answers or endQuestion() is called. Answers to the other windows
// are merely read, field by field in the order they come.
static constexpr int kId = 7;  // of all of them; answers carry it
static constexpr int kWhite = 0;

static Reply popup(Player&, Arguments& in) {
  // The kind is typed before the text but sent behind it, so it is taken first.
  const int kind = int(in.number());
  Reply reply(Cmd::SERVER_POPUP);
  reply.u(in.rest()).b(kind).i(0);
  // Numbers of real questions begin at 101, so an answer to this banner finds no open question and
  // does nothing.
  if (kind == popupKinds::Banner) reply.i(kId).b(1).t(words::yes);
  return reply;
}

void say(const Player& player, const Text& text) { player.send(Reply(Cmd::SERVER_POPUP).t(text)); }
void refuse(const Player& player, const Text& why) { say(player, why); }

static Reply toast(const Text& text) {
  return std::move(Reply(Cmd::SERVER_POPUP).t(text).b(popupKinds::Toast).i(kWhite));
}
void tellAside(const Player& player, const Text& text) { player.send(toast(text)); }
// Differs from tellAside() just by the flag at the end, which has to follow everything toast() has
// written.
void hint(const Player& player, const Text& text) { player.send(toast(text).z(true)); }

// Has neither a number nor a button, unlike the banners of Questions, so there is nothing to
// answer.
void tellAbove(const Player& player, const Text& text) {
  player.send(Reply(Cmd::SERVER_POPUP).t(text).b(popupKinds::Banner).i(kWhite));
}

// --- Banners with a button

namespace {

// The banners that wait for an answer. An entry in open_ is what keeps a banner on the screen:
// once it is erased, the next repetition finds nothing and ends.
class Questions {
 public:
  explicit Questions(World& world) : world_(world) {}
  int32_t ask(const Player& player, const Text& question, const Text& button,
              std::function<void()> accepted) {
    // Stored before it is shown, because show() looks up in open_ whom to send it to.
    open_[++last_] = {player.id, std::move(accepted)};
    show(last_, question, button);
    return last_;
  }
  void answer(Player& player, int32_t id, bool isAccepted) {
    const auto found = open_.find(id);
    // The number comes from the client, so it counts only if the question is still open and was
    // put to this very player.
    if (found == open_.end() || found->second.player != player.id) return;
    // Taken out and erased before the call. So a second answer has no effect, and the function may
    // itself ask or end questions.
    const auto accepted = std::move(found->second.accepted);
    open_.erase(found);
    isAccepted ? accepted() : world_.asking->decisions->refuse(player, id);
  }
  void end(int32_t id) { open_.erase(id); }

 private:
  // Clients take a banner away after five seconds, unless the same one comes again.
  void show(int32_t id, const Text& question, const Text& button) {
    // Four seconds, so the banner comes again one second before clients would take it away.
    constexpr int kStep = 1, kAgain = 4000;
    const auto open = open_.find(id);
    const Player* const player = open == open_.end() ? nullptr : world_.find(open->second.player);
    // The repetition ends here when the question is answered or ended, or its player isn't found.
    if (!player) return;
    player->send(
        Reply(Cmd::SERVER_POPUP).t(question).b(popupKinds::Banner).i(kWhite).i(id).b(kStep).t(button));
    // The texts are captured as copies, since the references are no longer valid when the timer
    // runs.
    world_.network.after(kAgain, [=, this] { show(id, question, button); });
  }

  struct Question {
    int32_t player;  // who is asked
    std::function<void()> accepted;
  };
  World& world_;
  std::map<int32_t, Question> open_;
  int32_t last_ = 100;
};
const Single<Questions> questions;

}  // namespace

int32_t ask(World& world, const Player& player, const Text& question, const Text& button,
            std::function<void()> accepted) {
  return questions(world).ask(player, question, button, std::move(accepted));
}

// A number that is answered already or unknown is ignored.
void endQuestion(World& world, int32_t number) { questions(world).end(number); }

static void answer(World& world, Player& player, Request& in) {
  // Kind and step aren't used, but they have to be read to get to the fields behind them.
  in.b("kind");
  const int32_t id = in.i("popup");
  in.b("step");
  questions(world).answer(player, id, in.z("accepted"));
}

static Reply link(Player&, Arguments& in) {
  // The address is typed first, as a single word, and sent last; all the rest is the text.
  const std::string address = in.word();
  return std::move(Reply(Cmd::SERVER_POPUP_URL).u(in.rest()).u(address));
}

// --- A form

static constexpr int kAnything = 0, kNumber = 1, kSecret = 2;
// Both form() and answerForm() go through this table, so captions and answers stay in the same
// order when a row is added.
static const struct {
  const char* name;
  Text caption;
  int kind;
} kFields[] = {
    {"Name", words::name, kAnything}, {"Age", words::age, kNumber}, {"Password", words::password, kSecret}};

static Reply form(Player&, Arguments& in) {
  Reply reply(Cmd::TEXTFIELD_POPUP);
  reply.i(kId).b(1).u(in.rest()).b(int(std::size(kFields)));
  for (auto& each : kFields) reply.t(each.caption).b(each.kind);
  return reply;
}

static void answerForm(Player&, Request& in) {
  in.i("form"), in.b("sub");
  const int count = in.b("fields");
  // The count is the client's, so the loop has two bounds: of five announced fields the three
  // known ones are read, of two just these.
  for (int i = 0; i < count && i < int(std::size(kFields)); ++i)
    kFields[i].kind == kSecret ? in.secret(kFields[i].name, Most::Line) : in.u(kFields[i].name, Most::Line);
}

static Reply quiz(Player&, Arguments& in) {
  // Only the question can be chosen. The four answers stay the same whatever it is.
  const Text question = in.empty() ? words::howManyLegs : Text::plain(in.rest());
  return std::move(Reply(Cmd::QUESTION)
                       .b(questionKinds::Question)
                       .i(kId)
                       .t(question)
                       .b(15)
                       .i(10)
                       .b(2)
                       .b(4)
                       .u("4"sv)
                       .u("6"sv)
                       .u("8"sv)
                       .u("10"sv));
}

// --- Panels of four kinds

static const Bytes& rainbow() {
  // Drawn and encoded at the first call and kept from then on. page() asks twice, for the size and
  // for the bytes, and both must belong to the same file.
  static const Bytes file = [] {
    engine::Image image(360, 84);
    constexpr uint32_t kColors[] = {0xff5c6c, 0xff9f43, 0xffd93b, 0x3ecf7a, 0x3aa0ff, 0x8f74ff};
    for (size_t pixel = 0; pixel < image.rgba.size() / 4; ++pixel) {
      // Pixel / width is the row, and 14 rows share a color: pixel 5040 is the first of row 14 and
      // gets color 1. The last row, 83, gets color 5. A height above 84 would need more colors, or
      // the index leaves the array.
      const uint32_t color = kColors[pixel / size_t(image.width) / 14];
      // Splits the color into red, green and blue, with full opacity: 0xff5c6c becomes 255, 92,
      // 108, 255.
      const uint8_t bytes[] = {uint8_t(color >> 16), uint8_t(color >> 8), uint8_t(color), 255};
      std::copy_n(bytes, 4, &image.rgba[pixel * 4]);
    }
    return engine::encodePng(image);
  }();
  return file;
}

static Reply page(Reply reply) {
  constexpr int kText = 0, kPicture = 1, kOfCatalogue = 0, kInline = 1;
  const auto text = [&](const Text& line) { reply.b(kText).b(0).i(0x303030).b(0).t(line); };
  constexpr int kPenguin = 6;
  // The 6 is the number of blocks that follow, four texts and two pictures, and has to change
  // along with them.
  reply.t(words::news).b(6);
  text(words::newsBenches);
  reply.b(kPicture).b(0).b(kOfCatalogue).s(content::kPets + kPenguin);
  text(words::newsWaddle);
  // A picture of the catalogue is sent as its number, but this one as its length and then the
  // bytes themselves.
  reply.b(kPicture).b(0).b(kInline).i(int32_t(rainbow().size())).bytes(rainbow());
  text(words::newsRainbow);
  text(words::newsRace);
  return std::move(reply.b(2).t(words::goThere).t(words::later));
}

static Reply table(Reply reply) {
  constexpr std::string_view kFastest[][3] = {{"1", "Minh", "1:02"},
                                              {"2", "Lan", "1:05"},
                                              {"3", "An", "1:09"},
                                              {"4", "Hoa", "1:11"},
                                              {"5", "Tuấn", "1:16"}};
  // Three columns, then the number of rows. The 15 cells follow row by row without anything
  // between them, so each row needs exactly three.
  reply.t(words::theFastest).t(words::thisWeek).b(3).b(0).b(0).b(0).s(int(std::size(kFastest)));
  for (auto& row : kFastest)
    for (const std::string_view cell : row) reply.u(cell);
  return std::move(reply.b(1).t(words::more).z(true).z(true));
}

static Reply panel(Player&, Arguments& in) {
  // Without an argument it is the page. A number that is none of the three kinds checked below
  // gives the offer.
  const int kind = in.empty() ? CustomInfo::INFO : int(in.number());
  Reply reply(Cmd::CUSTOM_MENNU);
  reply.b(kind).s(kId);
  if (kind == CustomInfo::INFO) return page(std::move(reply));
  if (kind == CustomInfo::LIST) return table(std::move(reply));
  if (kind == CustomInfo::IMAGE)
    return std::move(reply.t(words::yourPicture).t(words::showYourRoom).s(512).s(256).b(1).t(words::send));
  reply.t(words::offer).t(words::twoChairs).b(1).t(words::buy).i(3600).s(0).b(0).s(0);
  constexpr int kFurniture = 2, kKitchenChair = 1, kReadingChair = 2;
  // Two things are offered, each with its group, its number there and its name.
  reply.b(2).b(kFurniture).s(kKitchenChair).t(words::kitchenChair);
  return std::move(reply.b(kFurniture).s(kReadingChair).t(words::readingChair));
}

static void answerPanel(Player&, Request& in) {
  const int kind = in.b("kind");
  in.s("tab"), in.b("button");
  // The last field may be absent, and its type depends on the kind: a picture comes as a block,
  // anything else as the number of a row. The casts give both branches the same type.
  if (in.left() > 0) kind == CustomInfo::IMAGE ? void(in.block("picture")) : void(in.s("row"));
}

static const Feature popups([](World& world) {
  world.push("popup", "KIND TEXT (0 box, 1 notice in its turn, 2 notice now, 3 banner with a button)", popup);
  world.push("link", "ADDRESS TEXT (a question with two answers)", link);
  world.push("form", "TEXT", form);
  world.push("quiz", "[QUESTION]", quiz);
  world.push("tabs", "[KIND] (1 page, 2 table, 3 picture, 4 offer)", panel);

  world.on(Cmd::SERVER_POPUP, answer);
  world.on(Cmd::TEXTFIELD_POPUP, answerForm);
  world.on(Cmd::QUESTION,
           [](Player&, Request& in) { in.b("kind"), in.i("question"), in.b("answer"), in.b("button"); });
  world.on(Cmd::CUSTOM_MENNU, answerPanel);
});

}  // namespace server
