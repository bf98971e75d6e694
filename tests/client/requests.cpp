/*
 * Checks, byte for byte, what four client services put on the wire for their requests. A table
 * pairs a call with the command and payload that it must give, and the fixture sets the device and
 * login values that turn up in those bytes. The first test walks the table in order over one
 * session, turns each expected text into bytes and compares it with the next frame that the line
 * reads. The second covers calls that give several frames or none. The order of the table counts,
 * since some rows use what an earlier row left in a singleton.
 */
#include <functional>

#include "client/base/MyTT.h"
#include "client/base/RMS.h"
#include "client/dance/DanceService.h"
#include "client/home/FarmService.h"
#include "client/match/RecordDance.h"
#include "client/match/RecordKeyCurrent.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/Session.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "engine/device/Device.h"
#include "tests/client/Device.h"
#include "tests/client/bytes.h"
#include "tools/Line.h"

using engine::Vec2, engine::Vec3;

namespace {

// The services are built on one session, so their frames arrive on one line in the order of the
// calls. The session has to outlive this struct.
struct Writers {
  explicit Writers(Session& session) : global(session), park(session), home(session), dance(session) {}
  GlobalService global;
  ParkService park;
  FarmService home;
  DanceService dance;
};
using W = Writers&;

// In the expected text a pair of hex digits is a byte, a longer group is a wider number with its
// high digits first, and quotes hold a string. So 012C is 300 in two bytes and 0000012C is 300 in
// four, which makes the width of a field part of what is checked.
struct Case {
  std::function<void(W)> write;
  std::string bytes;  // command and payload; T is the touch check and the time
};

// The fractions show that coordinates are cut toward zero: 1.9 becomes 1 and -1.9 becomes -1,
// which is FFFF. Rounding would give 2 and -2, and rounding down would give 1 and -2. Angles are
// cut likewise in the rows below, where 359.9 leaves as 0167, which is 359, and -0.7 leaves as 0.
const Vec3 kAt{1.9f, -1.9f, 300.5f};  // 0001 FFFF 012C
const Vec2 kAt2{7.5f, -2.f};          // 0007 FFFE
// The -1 in the middle tells apart the calls that send the list as it is from those that leave
// such entries out. createChar writes a count of 3 and FFFF for it, while doUpdateRock writes a
// count of 2 and just 5 and 9.
const int16_t kParts[] = {5, -1, 9};
// The whole frame of a ping: its command and one zero byte. The first test accepts it behind a
// request, and the second uses it as an end mark.
const Bytes kPing{0xCA, 0};

// The functions take the writers as an argument and capture nothing, because the table is built
// before any session exists. Rows that pass arguments which should not be sent, such as the 7 and
// 20 of requestClan(0, 1, 7, 20), show that the kind decides which fields follow. A new row may go
// anywhere except between the rows that share the pressed keys.
const Case kCases[] = {
    // --- Connection, login, account
    {[](W w) { w.global.doGetHandler(2); }, "FF 02 'abc' '123' '0' T"},
    {[](W w) { w.global.MessageControler::setDiviceType(1, "3.0.0"); }, "DE 01 '3.0.0' 'phone' '-1' '0'"},
    {[](W w) { w.global.setDiviceType(1, "3.0.0", "sub"); },
     "DE 01 '3.0.0' 'phone' '-1' '0' 00000200 00000004 'cpu' 'os' 01 01 00 02 'sub' 'abc' 01 01 '123' '0' "
     "00"},
    {[](W w) { w.global.sendPing(); }, "CA 00"},
    {[](W w) { w.global.doLogin("Lan", "secret"); }, "FE 'Lan' 'secret' 'abc' '123' '0'"},
    {[](W w) { w.global.loginWithEmei(); }, "DC 'abc' '123' '0'"},
    {[](W w) { w.global.doRegister("Lan", "secret", "a@b"); }, "BB 'Lan' 'secret' 'a@b'"},
    {[](W w) { w.global.linkAccount("Lan", "secret", 1); }, "D9 01 'Lan' 'secret'"},
    {[](W w) { w.global.deleteCurrentCharactor(); }, "D9 04"},
    {[](W w) { w.global.linkAccountFaceBook("id", "token", "name", 1); }, "D3 01 'id' 'token' 'name'"},
    {[](W w) {
       // The bytes do not follow the order of the arguments. The parts come right after the year,
       // with a count of one byte before them, and the phone moves from the middle to the very
       // end. Day, month and year are joined into one string, 5/11/2010, while the year 1990
       // before the parts is a number, 07C6.
       w.global.createChar("Lan", 2, 1, 1, 1990, "gift", "real", "street", "phone", "card", 5, 11, 2010,
                           "place", kParts);
     },
     "E2 'Lan' 02 01 01 07C6 03 0005 FFFF 0009 'gift' 'real' 'street' 'card' '5/11/2010' 'place' 'phone'"},
    {[](W w) { w.global.createChar("A", 1, 1, 1, 1990, "", "", "", "", "", 0, 0, 0, "", {}); },
     "E2 'A' 01 01 01 07C6 00 '' '' '' '' '0/0/0' '' ''"},
    {[](W w) { w.global.setDataType(0); }, "CF 00"},
    {[](W w) { w.global.getinfo1ST(); }, "C3"},
    {[](W w) { w.global.getInfoAdminHouse(1); }, "FB 01"},
    {[](W w) { w.global.getListEmotion(); }, "C4"},
    {[](W w) { w.global.checkTimeZone(); }, "9D 01"},
    {[](W w) { w.global.GetHomepageUrl(); }, "AA 0A"},
    {[](W w) {
       // Each of the eight switches takes a whole byte, in the order given. Setting the first,
       // third and last gives 01 00 01 00 00 00 00 01, so a swap of two unequal neighbours would
       // show.
       w.global.sendPrivateSetting({true, false, true, false, false, false, false, true});
     },
     "AA 00 01 00 01 00 00 00 00 01"},
    {[](W w) { w.global.sendCheckTime(1, 300); }, "AA 01 012C"},
    {[](W w) { w.global.sendCheckInApp("coins", "token", 1); }, "AA 0B 'coins' 'token' 01"},

    // --- Rooms to dance in
    {[](W w) { w.dance.getListRoom(); }, "64"},
    {[](W w) { w.dance.doCreateRoom("Our room", 4, "secret", 2); }, "65 'Our room' 04 'secret' 02"},
    {[](W w) { w.dance.doQuickPlay(); }, "66"},
    {[](W w) { w.dance.doQuickPlayArena(); }, "6A"},
    {[](W w) { w.dance.joinByID(70000); }, "69 1170"},
    {[](W w) { w.dance.doReady(true); }, "3E 01"},
    {[](W w) { w.dance.doStart(); }, "3F"},
    {[](W w) { w.dance.doLoaded(2); }, "42 02"},
    {[](W w) { w.dance.doSelectedMusic(300, 1, 0, 2, 1); }, "43 012C 01 00 02 01"},
    {[](W w) { w.dance.changeStatusDance(true, -1); }, "46 01"},
    {[](W w) { w.dance.changeStatusDance(false, 2); }, "46 00 02"},
    {[](W w) { w.dance.addPlayerToBoard(); }, "67"},
    {[](W w) {
       // One byte holds the count and each id takes four bytes, so two ids give 02 and then eight
       // bytes. The temporary vector lives until the call returns.
       w.dance.requestPlayerToBoard(std::vector<int32_t>{7, 8});
     },
     "68 02 00000007 00000008"},
    {[](W w) { w.dance.doLoaded(1); }, "42 01"},
    {[](W w) { w.dance.sendKeyPress(300, 2, 4); }, "40 0A 012C 02 04"},
    {[](W w) { w.dance.inviteDance(70000); }, "4C 01 00011170"},
    // What was pressed goes along: 500 samples, the key 3 at place 1; then it is forgotten.
    {[](W w) {
       // These lists sit in a singleton, and the rows after this one use them without filling them
       // again. The two entries differ only in their eighth number, 3 against 2, which tells them
       // apart in the bytes: the first sendRecordKey row ends in 03 63, so it sends the entry of
       // listRecord. The second sendRecordKey row finds nothing left and sends a count of 0. A row
       // put in between that clears or fills the lists would change the following ones.
       RecordKeyCurrent::gI().listRecord = {{7, 500, 3, 1, 0, 50, 25, 3, 99}};
       RecordKeyCurrent::gI().listCapcha = {{7, 500, 3, 1, 0, 50, 25, 2, 99}};
       // The values 51 and 102 leave as the single bytes 33 and 66 although they come in as 16-bit
       // numbers. Their count of 2 stands right before them.
       w.dance.doState(-1, 7, std::vector<int16_t>{51, 102});
     },
     "41 FF 0007 02 02 33 66 01 01 03"},
    {[](W w) {
       // The key pressed above turns up again as 01 01 03 at the end, so doState has sent it
       // without clearing it. The second list is empty and still leaves its count, the 00 before
       // that group.
       w.dance.doStateBubble(2, 7, std::vector<int8_t>{0, 3}, {});
     },
     "41 02 0007 02 00 03 02 00 01 01 03"},
    {[](W w) { w.dance.sendRecordKey(7); }, "AC 00 07 01 000001F4 03 01 00 32 19 03 63"},
    {[](W w) { w.dance.sendRecordKey(7); }, "AC 00 07 00"},
    {[](W w) { w.dance.doState(0, 8, {}); }, "41 00 0008 FF 00 00"},
    {[](W w) { w.dance.sendRecordDance({}, 1); }, "B8 01 0000"},

    // --- World
    {[](W w) { w.global.doChatPublic("Chào", ":)"); }, "37 'Chào' ':)' T"},
    {[](W w) { w.global.doActionSubMenu(7, 2, 3, 4); }, "B3 00000007 01 02 0003 0004 T"},
    {[](W w) { w.global.getMyAction(); }, "B1 01"},
    {[](W w) { w.global.getActionChar(7); }, "B1 0B 00000007"},
    {[](W w) { w.global.changeMoveOther(1); }, "A1 01"},
    {[](W w) { w.global.upgradeLevel(1); }, "CE 01"},
    {[](W w) { w.global.getInfoNPC(7, 1); }, "C9 00000007 01 FFFF FFFF"},
    {[](W w) { w.global.getInfoHouseItem(7, 8, 9); }, "C9 00000007 02 0008 0009"},
    {[](W w) { w.global.actionWithNPC(5, 1, 2, 0, 77, 9); }, "C8 00000005 01 02 00 FFFF FFFF T"},
    {[](W w) { w.global.actionWithNPC(5, 1, 2, 2, 77, 9); }, "C8 00000005 01 02 02 004D 0009 T"},
    {[](W w) { w.global.sendInfoNPCInteract(7, kAt, 90, 3); }, "50 01 00000007 0001 FFFF 012C 005A 0003"},
    {[](W w) { w.global.setNPCInteract(7, kAt, 1, 2, 3, 4, 5); },
     "50 02 00000007 0001 FFFF 012C 0001 0002 0003 0004 0005 T"},
    {[](W w) { w.global.SetActionInCar(true, 7, 2, kAt, 90); }, "A5 00 00 00000007 02 0001 FFFF 012C 005A"},
    {[](W w) { w.global.SetActionInCar(false, 7, 2, kAt, 90); }, "A5 00 01 00000007 02 0001 FFFF 012C 005A"},
    {[](W w) { w.global.DoRaceScr(1, 40); }, "56 01"},
    {[](W w) { w.global.DoRaceScr(2, 40); }, "56 02 0028"},
    {[](W w) { w.global.deliverFood(7, 1, 2); }, "BF 01 00000007 02"},
    {[](W w) { w.global.sendInfoDeliverFood(kAt, 90); }, "BF 03 0001 FFFF 012C 005A"},
    {[](W w) { w.global.cancelFood(); }, "BF 05"},
    {[](W w) { w.global.sendLocationStatus(true, 3, 0); }, "D1 00 01 03 00"},
    {[](W w) { w.global.sendLocation("10.5", "106.7", "street", 1); }, "D1 01 '10.5' '106.7' 'street' 01"},
    {[](W w) { w.global.sendLocationQuest("10.5", "106.7", "street", 10, 7, 2, 0); },
     "D1 0A 0007 02 '10.5' '106.7' 'street' 00"},
    {[](W w) { w.global.sendTouchLocationItem(7, 2, 9); }, "D1 0D 0007 02 00000009"},
    {[](W w) { w.global.sendEndLocationQuest(7, 2); }, "D1 0C 0007 02"},
    {[](W w) { w.global.statePlayerSquid(2, 7); }, "9E 02 00000007"},

    // --- Pets
    {[](W w) { w.global.getStatusPet(7, 8); }, "A7 03 00000007 0008"},
    {[](W w) { w.global.changePet(0); }, "A7 07 00 0000"},
    {[](W w) { w.global.changePet(8); }, "A7 07 01 0008"},
    {[](W w) { w.global.sendActionPet(7, 8, 3, 90, kAt); }, "A7 0B 00000007 0008 0003 005A 0001 FFFF 012C"},
    {[](W w) { w.global.clearInteractPet(7, 8, 9); }, "A7 0C 00000007 0008 0009"},
    {[](W w) { w.global.sendPetMove(8, 1, 90, kAt); }, "A7 0D 0008 01 005A 0001 FFFF 012C"},
    {[](W w) { w.global.clearFollowPet(7, 8, 9); }, "A7 10 00000007 0008 0009"},
    {[](W w) { w.global.callPet(7, 8, 90.9f, kAt); }, "A7 11 00000007 0008 005A 0001 FFFF 012C"},
    {[](W w) { w.global.useIemPet(8, 2); }, "A7 14 0008 0002"},
    {[](W w) { w.global.buyPet(8); }, "A7 15 01 0008 0001"},
    {[](W w) { w.global.buyIemPet(8, 2); }, "A7 15 02 0008 0002"},
    {[](W w) { w.global.catchPet(7, 8, true, 90.9f); }, "A7 1F 00000007 0008 01 005A"},
    {[](W w) { w.global.getPetArenaInfo(7); }, "A6 01 0007"},
    {[](W w) { w.global.sendInfoBetPet(8, 500); }, "A6 02 0008 000001F4"},
    {[](W w) { w.global.getInfoTopPetRacing(); }, "A6 04"},

    // --- Quests, clans, friends
    {[](W w) { w.global.getQuest(0, 1, 2); }, "CB 00"},
    {[](W w) { w.global.getQuest(1, 1, 2); }, "CB 01 01 0002"},
    {[](W w) { w.global.getQuest(4, 1, 2); }, "CB 04 01"},
    {[](W w) { w.global.getQuest(10, 1, 2); }, "CB 0A 01"},
    {[](W w) { w.global.getQuest(11, 1, 2); }, "CB 0B 'NULL' 'NULL' 'NULL'"},
    {[](W w) { w.global.confirmQuest(7, 1, 2); }, "C0 00000007 01 02"},
    {[](W w) { w.global.requestClan(0, 1, 7, 20); }, "B9 00 01"},
    {[](W w) { w.global.requestClan(1, 1, 7, 20); }, "B9 01 0007"},
    {[](W w) { w.global.requestClan(2, 0, 0, 20); }, "B9 02 0014"},
    {[](W w) { w.global.requestClan(3, 1, 7, 8); }, "B9 03"},
    {[](W w) { w.global.addMoneyToClan(4, 100, 0); }, "B9 04 00000064 00000000"},
    {[](W w) { w.global.addMoneyToClan(1, 100, 0); }, "B9"},
    {[](W w) { w.global.ChatClanGroup(7, "hi", 0); }, "B9 07 'hi' 00 T"},
    {[](W w) { w.global.ChatClanGroup(1, "hi", 0); }, "B9"},
    {[](W w) { w.global.searchFriend("Lan"); }, "F7 'Lan'"},
    {[](W w) { w.global.getMirelProfile(7, 1, -1); }, "C1 00 01 00000007 FFFF"},
    {[](W w) {
       // The size of the picture takes four bytes and the picture follows unchanged. An empty
       // picture sends no frame at all, which the second test checks.
       w.global.uploadMirelProfile(Bytes{1, 2});
     },
     "C1 01 00000002 0102"},
    {[](W w) { w.global.reportMirelProfile(7, "rude"); }, "C1 02 00000007 'rude'"},
    {[](W w) { w.global.getListTop(0); }, "EA 00"},

    // --- Voice, popups, menus, jobs, ads
    {[](W w) { w.global.getInfoChatVoice(); }, "AF 01"},
    {[](W w) {
       // The rate 11025 is 2B11 in hex and takes four bytes, as does the size before the sound.
       // The touch check and the time come after the sound, so a reader has to use the size to
       // find them.
       w.global.sendDataChatVoice(1, 7, 11025, 3, Bytes{1, 2});
     },
     "AF 02 01 00000007 00002B11 0003 00000002 0102 T"},
    {[](W w) { w.global.getDataChatVoice(7, 8); }, "AF 03 00000007 00000008"},
    {[](W w) { w.global.sendSVPopup(7, 1, true); }, "F6 03 00000007 01 01"},
    {[](W w) { w.global.requestTextFieldPopup(5, 1, std::nullopt); }, "B5 00000005 01 FF"},
    {[](W w) {
       // An empty string is still an entry: it counts toward the 02 and is written as an empty
       // string. The row above passes no list at all, and FF then stands where the count would be.
       w.global.requestTextFieldPopup(5, 1, std::vector<std::string>{"a", ""});
     },
     "B5 00000005 01 02 'a' ''"},
    {[](W w) { w.global.sendAnswer(7, 2, 1); }, "9F 01 00000007 02 01"},
    {[](W w) { w.global.requestCustomMenu(1, 7, 2); }, "A9 01 0007 02"},
    {[](W w) { w.global.requestCustomMenuList(2, 7, 2, 30); }, "A9 02 0007 02 001E"},
    {[](W w) {
       // An image is sent as a size of four bytes and its contents. For an empty one, in the next
       // row, the size is left out too, so the frame just ends after the 02 instead of giving a
       // zero.
       w.global.sendCustomImage(7, 2, Bytes{1, 2});
     },
     "A9 03 0007 02 00000002 0102"},
    {[](W w) { w.global.sendCustomImage(7, 2, {}); }, "A9 03 0007 02"},
    {[](W w) { w.global.sendJob(0, -1); }, "A0 00"},
    {[](W w) { w.global.sendJob(1, 2); }, "A0 01 03"},
    {[](W w) { w.global.createItemJob(7, kParts); }, "A0 03 0007 03 0005 FFFF 0009"},
    {[](W w) { w.global.getAdmodInfo(22); }, "BD 16"},
    {[](W w) { w.global.sendAdmodInfo(22, 3); }, "BD 16 03"},

    // --- Shops, gifts, upgrades, trade
    {[](W w) { w.global.noteShop(0, 7, 300); }, "BC 00 07"},
    {[](W w) { w.global.noteShop(1, 7, 300); }, "BC 01 012C"},
    {[](W w) { w.global.noteShop(10, 3, 15); }, "BC 0A 03 000F"},
    {[](W w) { w.global.noteShop(11, 7, 2); }, "BC 0B 07 02"},
    {[](W w) { w.global.getInfoShopSupItem(1, 2, 9); }, "C2 01 02"},
    {[](W w) { w.global.getInfoShopSupItem(2, 2, 9); }, "C2 02 02 0009"},
    {[](W w) {
       // An amount of 0 leaves as 1, as the first entry shows: {5, 0} becomes 0005 00000001. The
       // second amount, 70000, is 11170 in hex and would not fit into two bytes, so it proves the
       // width of four. The 3 passed last is written before the count of entries.
       w.global.buySuportItem(std::vector<GlobalService::Count>{{5, 0}, {6, 70000}}, 3);
     },
     "B4 03 02 0005 00000001 0006 00011170 T"},
    {[](W w) { w.global.openGift(0, 7); }, "A8 00 0007"},
    {[](W w) { w.global.requestRotateRandomGift(0, 8); }, "C7 00 0008"},
    {[](W w) { w.global.requestRotateRandomGift(1, 8); }, "C7 01"},
    {[](W w) { w.global.requestRotateRandomGift(3, 8); }, "C7"},
    {[](W w) {
       // The two halves of a pair have different widths: x leaves as the byte 01 and y as the two
       // bytes 012C. The 01 before them is the number of pairs, and without any pair the frame
       // ends after a count of 00, as in the next row.
       w.global.requestRotateRandomGiftNew(std::vector<Vec2>{{1.f, 300.f}});
     },
     "C7 04 01 01 012C"},
    {[](W w) { w.global.requestRotateRandomGiftNew({}); }, "C7 04 00"},
    {[](W w) { w.global.sendRoulet(); }, "98 02 01"},
    {[](W w) { w.global.sendGiftCustomShop(10, 1, 2, -1); }, "A3 0000000A 01 0002"},
    {[](W w) { w.global.sendGiftCustomShop(10, 1, 2, 3); }, "A3 0000000A 01 0002 00000003"},
    {[](W w) { w.global.sendVoucher(0, 7, 1, 9); }, "9A 00 0007"},
    {[](W w) { w.global.sendVoucher(1, 7, 1, 9); }, "9A 01 0007 01 0009"},
    {[](W w) { w.global.DoBuyModCar(1, 300); }, "A5 01 012C"},
    {[](W w) { w.global.DoBuyModCar(2, 300); }, "A5 02 0000012C"},
    {[](W w) { w.global.doBuyRock(1, 7, 2, 1); }, "AB 01 0007 0002 01"},
    {[](W w) { w.global.doUpdateRock(10, 7, 1, kParts); }, "AB 0A 0007 01 02 0005 0009"},
    {[](W w) { w.global.doRefreshGhepDa(); }, "AB 04"},
    {[](W w) { w.global.doGhepDa(7, 8, 1); }, "AB 0E 0007 0008 01"},
    {[](W w) { w.global.sendShopTrade(); }, "A2 00"},
    {[](W w) { w.global.sendShopTrade(7); }, "A2 01 00000007"},
    {[](W w) { w.global.sendShopTrade("Cheap!"); }, "A2 02 'Cheap!'"},
    {[](W w) {
       // The five numbers in braces are all different, so the bytes show which of them each kind
       // sends and in what order. Kind 3 sends the first four and leaves out both the last one and
       // the 7.
       w.global.sendShopTrade(3, {1, 300, 2, 500, 4}, 7);
     },
     "A2 03 01 012C 00000002 000001F4"},
    {[](W w) {
       // Kind 4 takes the same five numbers but sends the fifth, the second and the first, in that
       // order: 4, 300 and 1. The 7 is again left out.
       w.global.sendShopTrade(4, {1, 300, 2, 500, 4}, 7);
     },
     "A2 04 0004 012C 01"},
    {[](W w) {
       // Kind 6 is laid out as kind 4 with the 7 in four bytes before it. Among these three kinds
       // it is the one that uses the last argument.
       w.global.sendShopTrade(6, {1, 300, 2, 500, 4}, 7);
     },
     "A2 06 00000007 0004 012C 01"},
    {[](W w) { w.global.activeShopTrade(); }, "A2 05"},

    {[](W w) { w.home.getInfoHouse(1, 7); }, "01 01 00000007 T"},
    {[](W w) { w.home.buyItem(300, 4, 5, 3, 1); }, "00 06 01 012C 0004 0005 0003"},
    {[](W w) { w.home.giftItem(300, 4, 5, 3, 2); }, "00 04 04 012C 0004 0005 0003"},
    {[](W w) { w.home.moveItem(300, 4, 5, 3, 2); }, "00 04 03 012C 0004 0005 0003"},
    {[](W w) { w.home.SellItem(300, 1, true); }, "00 06 02 012C 01"},
    {[](W w) { w.home.buyWallFloor(300, 2); }, "00 06 05 012C 02"},
    {[](W w) { w.home.plantTree(3, 9); }, "00 03 01 03 09 T"},
    {[](W w) { w.home.clearTree(3); }, "00 03 01 03 FF T"},
    {[](W w) { w.home.harvestTree(3); }, "00 03 02 03 T"},
    {[](W w) { w.home.moveTree(3, 4, 5, 1); }, "00 03 03 03 0004 0005 0001 T"},
    {[](W w) { w.home.buyCellFarm(4, 5, 1); }, "00 03 05 0004 0005 0001 T"},
    {[](W w) { w.home.plusTree(1, 3); }, "00 03 07 01 03 T"},
    {[](W w) { w.home.getStoreItemInSide(); }, "00 07 02"},
    {[](W w) { w.home.getStoreItemOutSide(); }, "00 05 02"},
    {[](W w) { w.home.putItemToStoreInSide(300); }, "00 07 04 012C"},
    {[](W w) { w.home.putItemToStoreOutSide(FarmService::PLOT, 3); }, "00 05 04 01 03"},
    {[](W w) { w.home.putItemToStoreOutSide(FarmService::ITEM, 300); }, "00 05 04 02 012C"},
    {[](W w) { w.home.getItemInStoreInSide(300, 4, 5, 1); }, "00 07 05 012C 0004 0005 0001"},
    {[](W w) { w.home.getItemInStoreOutSide(FarmService::PLOT, 3, 4, 5, 1); },
     "00 05 05 01 03 0004 0005 0001"},
    {[](W w) { w.home.requestStoreInfoSpaceInSide(); }, "00 07 07"},
    {[](W w) { w.home.requestStoreInfoSpaceOutSide(); }, "00 05 07"},
    {[](W w) { w.home.getStoreProduct(); }, "00 05 01"},
    {[](W w) {
       // The id of a product takes two bytes and its amount four. So 301 and 70'000 leave as 012D
       // and 00011170, behind a count of 2 in one byte.
       const FarmService::Product products[]{{300, 2}, {301, 70'000}};
       w.home.sellProduct(products);
     },
     "00 05 03 02 012C 00000002 012D 00011170"},
    {[](W w) { w.home.requestPriceFarmCapacity(1); }, "00 05 06 01"},
    {[](W w) { w.home.Stable_BuyStablePet(300); }, "00 08 01 012C T"},
    {[](W w) { w.home.Stable_Addfood(300, -1); }, "00 08 02 012C FFFF T"},
    {[](W w) { w.home.Stable_Harvest(300, 4); }, "00 08 03 012C 0004 T"},
    {[](W w) { w.home.Stable_Heal(1, 300, 4); }, "00 08 04 01 012C 0004 T"},
    {[](W w) { w.home.Stable_BuyFood(7, 20); }, "00 08 06 0007 0014 T"},

    // --- Parks and rooms
    {[](W w) { w.park.doJoin(13, -1, kAt); }, "32 000D FFFF 0001 FFFF 012C T"},
    {[](W w) { w.park.doJoindDanceRoom(101, 2, "pw", kAt); }, "32 0065 0002 'pw' 0001 FFFF 012C T"},
    {[](W w) { w.park.doJoinRaceRoom(101, 2, "", kAt); }, "32 0065 0002 '' 0001 FFFF 012C T"},
    {[](W w) { w.park.doMove(kAt, 2, 359.9f); }, "36 0001 FFFF 012C 02 0167"},
    {[](W w) { w.park.doMove(kAt, -0.7f); }, "36 0001 FFFF 012C 00 0000"},
    {[](W w) { w.park.CarMove(kAt, 90); }, "54 0001 FFFF 012C 02 005A 00"},
    {[](W w) {
       // FlyMove shares its command with CarMove in the row above, and the byte after the place
       // tells them apart: 02 for the car and 03 here. The car goes on with one angle and a
       // further byte, the flight with three numbers of two bytes each.
       w.park.FlyMove(kAt, {1, 2, 3});
     },
     "54 0001 FFFF 012C 03 0001 0002 0003"},
    {[](W w) { w.park.changeArea(13); }, "3C 0000000D T"},
    {[](W w) { w.park.doAction(7, 90); }, "39 0007 005A T"},
    {[](W w) { w.park.setAction(-1, 2, 90, kAt2); }, "3B FFFF"},
    {[](W w) { w.park.setAction(4, 2, 90, kAt2); }, "3B 0004 0002 005A 0007 FFFE FFFFFFFF FFFFFFFF T"},
    {[](W w) { w.park.setActionInteract(4, 2, 90, kAt2, 8, 9); },
     "3B 0004 0002 005A 0007 FFFE 00000008 00000009 T"},
    {[](W w) {
       // The touch check and the time stand in the middle of this frame and not at its end: the
       // second place and the 80, which is 0050, come after them. The mark T may therefore stand
       // anywhere in a row.
       w.park.setInteract(1, 7, 3, kAt, 90, 5, 6, {4, 5, 6}, 80);
     },
     "48 01 00000007 0003 0001 FFFF 012C 005A 05 0006 T 0004 0005 0006 0050"},
    {[](W w) { w.park.clearInteract(7); }, "48 00 00000007 T"},
    {[](W w) { w.park.doHitTo(7, 3, kAt, 90); }, "3D 00000007 0003 0001 FFFF 012C 005A T"},
    {[](W w) { w.park.sendInvitePlayAction(1, 2, 3, 4); }, "4F 00 00000002 00000001 00000003 0004"},
    {[](W w) { w.park.catchDynamicObj(7, 1); }, "49 00000007 01"},

    // --- Friends, clothes, items, weddings
    {[](W w) { w.park.requestFriendList(); }, "EE"},
    {[](W w) { w.park.requestAddFriend(7); }, "EB 00000007"},
    {[](W w) { w.park.confirmAddFriend(7, true); }, "ED 00000007 01"},
    {[](W w) { w.park.removeFriend(7); }, "EC 00000007"},
    {[](W w) { w.park.requestProfileMirel(7); }, "DB 00000007"},
    {[](W w) { w.park.requestEditIntroProfile("me", 1, 2); }, "DA 'me' 01 0002"},
    {[](W w) { w.park.requestChatToPlayer(7, "a", "b", 1); }, "E8 00000007 'a' 'b' 01 T"},
    {[](W w) { w.park.askToHome(7, 1, 2); }, "D6 01 02 00000007"},
    {[](W w) { w.park.requestKickPlayer(7); }, "47 00000007"},
    {[](W w) { w.park.requestUpdateCurPartItemMirel(kParts); }, "E0 03 0005 FFFF 0009"},
    {[](W w) {
       // The second number of a part takes a single byte, so -1 leaves as FF and 30 as 1E, while
       // the part itself takes two.
       w.park.requestGiftCloth(7, std::vector<ParkService::GiftPart>{{5, -1}, {6, 30}});
     },
     "D5 00000007 02 0005 FF 0006 1E"},
    {[](W w) { w.park.openContain(0); }, "DD 00"},
    {[](W w) { w.park.openThanhTuu(0); }, "97 00"},
    {[](W w) { w.park.openThanhTuu(1, 7); }, "97 01 0007"},
    {[](W w) { w.park.muaNhaPho(2, 3); }, "99 02 03"},
    {[](W w) { w.park.useItemInventory(7); }, "CC 02 0007 0001"},
    {[](W w) { w.park.useItemInventory(7, 5); }, "CC 02 0007 0005"},
    {[](W w) { w.park.getListMoney(); }, "D0 0A"},
    {[](W w) { w.park.addMoneyCard(1, "serial", "code"); }, "D0 01 'serial' 'code'"},
    {[](W w) { w.park.sendStatusDownload(true, 50); }, "4E 01 0032"},
    {[](W w) { w.park.getInfoWedding(0); }, "51 00"},
    {[](W w) { w.park.sendInfoWedding(99); }, "51 02 63"},
    {[](W w) { w.park.requestMarriedTextProfile("us", 0, 7); }, "B2 00 'us'"},
    {[](W w) { w.park.requestMarriedTextProfile("us", 1, 7); }, "B2 01"},
    {[](W w) { w.park.requestMarriedTextProfile("us", 3, 7); }, "B2 03 0007"},
    {[](W w) { w.park.requestMarriedChangeBaby(7, 1); }, "B2 04 0007 01"},
    {[](W w) {
       // Here the number beside the part takes four bytes, unlike the one byte in
       // requestGiftCloth. An empty list sends no frame, as the second test checks.
       w.park.requestMarriedChangeClothesBaby(7, std::vector<ParkService::OwnedPart>{{5, 8}});
     },
     "B2 06 0007 01 0005 00000008"},
};

// Gives both tests a device and a login with fixed values, so that the expected bytes can be
// written down beforehand. The fixture is made anew for each test, and so the client type that the
// second test changes is set back for whichever runs next.
struct Requests : Device {
  Requests() {
    // This id comes back as 'abc' in the rows of doGetHandler, doLogin and loginWithEmei. Changing
    // it, or the '123' below, means changing those rows too.
    RMS::saveRMSString("deviceID", "abc");
    Canvas& canvas = Canvas::gI();
    canvas.subIMEI = "123";
    canvas.deviceModel = "phone";
    canvas.Provider = "-1";
    // The time is sent as a whole number of four bytes with its fraction cut off: 1234.9 leaves as
    // 1234, which is 000004D2. Together with the 5 below it makes up what the mark T stands for.
    canvas.timeLogin = 1234.9f;
    canvas.valueTouchSV = 5;
    // doMove sends its frame with this type and sends none with GLOBAL_TYPE, so the rows for
    // moving depend on it.
    canvas.CLIENT_TYPE = Canvas::PARK_TYPE;
    MyTT::gI().curLange = 2;
    engine::Device& device = engine::device();
    // These values appear in the long row of setDiviceType: 512 as 00000200, 4 as 00000004, then
    // the two strings, and the two switches below as 01 01.
    device.memory = 512, device.processors = 4, device.processorType = "cpu", device.system = "os";
    device.vibration = device.accelerometer = true;
  }
  // Takes the next frame off the line and puts its command before the payload, so that one
  // comparison covers both. Each call uses up a frame, which is why a request with several needs
  // as many calls. The move is written out because a member of a local is otherwise copied on
  // return.
  Bytes sent() {
    Frame frame = line.read();
    frame.payload.insert(frame.payload.begin(), uint8_t(frame.command));
    return std::move(frame.payload);
  }

  // The order of these members matters. The writers need a finished session, and on the way out
  // the session goes before the line it is connected to.
  Line line;
  Session session{"test"};
  Writers writers{session};
};

TEST_F(Requests, haveTheirBytes) {
  session.connect("127.0.0.1", line.port());
  line.shakeHands();
  // Nothing uses this name again; the object works by living until the end of the test. The rows
  // with T expect the check value 05 while it is there.
  const TouchCheck touch;
  for (auto& each : kCases) {
    std::string bytes = each.bytes;
    // Only the first T is replaced: "3C 0000000D T" becomes "3C 0000000D 05 000004D2". The search
    // also looks inside quotes, so a text in a row must not hold a space followed by a capital T.
    if (const size_t tail = bytes.find(" T"); tail != bytes.npos) bytes.replace(tail, 2, " 05 000004D2");
    // Kept so that the growth of the counter tells how many frames the call has added. If it goes
    // from 10 to 12, the first frame is compared with the row and one more is read below, which
    // must be a ping. Reading them all here keeps a leftover frame from being taken for the answer
    // to the next row.
    const int before = session.nAdd;
    each.write(writers);
    session.orders.clear();  // nobody answers here
    EXPECT_EQ(sent(), bytesOf(bytes)) << each.bytes;
    for (int more = session.nAdd - before - 1; more > 0; --more)
      EXPECT_EQ(sent(), kPing) << "only a mark may follow " << each.bytes;
  }
}

TEST_F(Requests, thatAreSeveralOrNone) {
  session.connect("127.0.0.1", line.port());
  line.shakeHands();
  // One call gives three frames, with the kinds 0, 1 and 2 in this order.
  writers.global.getTopMusic();
  for (uint8_t kind : {0, 1, 2}) EXPECT_EQ(sent(), (Bytes{0xD7, kind}));

  // None of the calls from here to doMove may send a frame. Since frames arrive in order, the ping
  // sent after them has to be the next one read; a frame from any of them would come out in its
  // place. This shows that nothing was sent without having to wait for it.
  writers.global.uploadMirelProfile({});
  writers.park.requestMarriedChangeClothesBaby(7, {});
  writers.home.sellProduct({});
  // Has to come before doMove, which sends a frame under the type that the fixture sets.
  Canvas::gI().CLIENT_TYPE = Canvas::GLOBAL_TYPE;
  writers.park.doMove(kAt, 90);
  writers.global.sendPing();
  EXPECT_EQ(sent(), kPing) << "and nothing before it";
}

}  // namespace
