#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "client/net/MessageControler.h"
#include "engine/core/Singles.h"

// What is for sale in a player's stall, or to be put there.
struct StallItem {
  int typeItem = 0, idItem = 0;
  int numberItem = 1, normalPrice = 0;
  int indexItemStore = -1;  // its place in the stall
};

// Every request that is not tied to a park, a room, a home, a dance or a race. Nothing is checked here: the
// screens do that, and the server decides.
class GlobalService : public MessageControler {
 public:
  static GlobalService& gI() { return engine::single<GlobalService>(); }
  GlobalService();  // on the game connection
  explicit GlobalService(Session& session) : MessageControler(session) {}

  // --- Connection
  void Connect();  // unless the game connection is connecting or connected
  void setDiviceType(int type, std::string_view version, std::string_view subVersion);
  void sendPing();

  // --- Login and account
  void doLogin(std::string_view user, std::string_view pass);
  void loginWithEmei();
  void doRegister(std::string_view idUser, std::string_view pass, std::string_view email);
  void linkAccount(std::string_view name, std::string_view pass, int type);
  void deleteCurrentCharactor();
  void linkAccountFaceBook(std::string_view idFace, std::string_view token, std::string_view nameFace,
                           int type);
  void createChar(std::string_view name, int gender, int ngay, int thang, int nam, std::string_view giftcode,
                  std::string_view realName, std::string_view address, std::string_view phoneEmail,
                  std::string_view id, int ngay2, int thang2, int nam2, std::string_view adressID,
                  std::span<const int16_t> listPart);

  // --- After the login, and settings
  void setDataType(int type);
  void getinfo1ST();
  void getInfoAdminHouse(int type);
  void getListEmotion();
  void checkTimeZone();
  void GetHomepageUrl();
  void sendPrivateSetting(const std::array<bool, 8>& switches);  // 1 to 5 and 7 to 9
  void sendCheckTime(int type, int info);
  void sendCheckInApp(std::string_view productID, std::string_view token, int status);

  // --- Characters
  void doChatPublic(std::string_view text, std::string_view convertText);
  void doActionSubMenu(int idPlayer, int type, int idAction, int indexAction);
  void getMyAction();
  void getActionChar(int idPlayer);
  void changeMoveOther(int type);
  void upgradeLevel(int type);

  // --- NPCs and objects
  void getInfoNPC(int idNPC, int type);  // 0 an NPC, 1 an object or an entry of a server menu
  void getInfoHouseItem(int idNPC, int idItem, int idInfo);
  void actionWithNPC(int idNPC, int idMenu, int index, int type, int idItem, int idInfo);
  void sendInfoNPCInteract(int IDuser, engine::Vec3 posMove, int angle, int actionChar);
  void setNPCInteract(int IDuser, engine::Vec3 posTo, int angleFrom, int angleTo, int actionFrom,
                      int actionTo, int actionInteract);

  // --- Cars, races, food
  static constexpr int8_t CAR_OUT = 0, CAR_IN = 1;
  void SetActionInCar(bool isOut, int carId, int seat, engine::Vec3 pos, int angle);
  void DoRaceScr(int type, int idwp);
  void deliverFood(int idReceivePlayer, int type, int step);
  void sendInfoDeliverFood(engine::Vec3 posMove, int angle);
  void cancelFood();

  // --- Where the device is. `mock`: the position is made up.
  void sendLocationStatus(bool enabled, int state, int mock);  // 3 stopped, 1 starting, 2 running, 4 failed
  void sendLocation(std::string_view altitude, std::string_view longitude, std::string_view address,
                    int mock);
  void sendLocationQuest(std::string_view altitude, std::string_view longitude, std::string_view address,
                         int type, int IDQuest, int step, int mock);
  void sendTouchLocationItem(int IDQuest, int step, int IDitem);
  void sendEndLocationQuest(int IDQuest, int step);

  void statePlayerSquid(int type, int idPlayer);

  // --- Pets
  void getStatusPet(int IDplayer, int IDpet);
  void changePet(int IDpet);  // 0: none
  void sendActionPet(int IDplayer, int IDpet, int action, int angle, engine::Vec3 pos);
  void clearInteractPet(int IDplayer, int IDpet, int IDmyPet);
  void sendPetMove(int IDpet, int type, int angle, engine::Vec3 pos);
  void clearFollowPet(int IDplayer, int IDpet, int IDmyPet);
  void callPet(int IDplayer, int IDpet, float angle, engine::Vec3 pos);
  void useIemPet(int IDitem, int count);
  void buyPet(int IDitem);
  void buyIemPet(int IDitem, int count);
  void catchPet(int IDpet, int IDitem, bool useAR, float angleCam);
  void getPetArenaInfo(int IDracing);
  void sendInfoBetPet(int IDpet, int money);
  void getInfoTopPetRacing();

  // --- Quests
  void getQuest(int type, int tabQ, int idQ);
  void confirmQuest(int id, int lvl, int numChoice);

  // --- Clans. Sub-commands: 0 create, 1 details, 2 ranking, 3 manage, 5 join, 6 leave, 9 dissolve
  void requestClan(int subCmd, int step, int clanID, int beginIndex);
  void addMoneyToClan(int subCmd, int coin, int gem);
  void ChatClanGroup(int subCmd, std::string_view ss, int typeChat);

  // --- Friends, pictures, top lists
  void searchFriend(std::string_view utf);
  void getMirelProfile(int ID, int type, int verImg);
  void uploadMirelProfile(BytesView dataImg);
  void reportMirelProfile(int IDuser, std::string_view info);
  void getListTop(int type);
  void getTopMusic();

  // --- Voice messages
  void getInfoChatVoice();
  void sendDataChatVoice(int type, int IDuser, int frequency, int time, BytesView data);
  void getDataChatVoice(int IDchatVoice, int idPlayer);

  // --- Popups and menus of the server
  void sendSVPopup(int ID, int step, bool isAccept);
  void requestTextFieldPopup(int id, int subID, const std::optional<std::vector<std::string>>& text);
  void sendAnswer(int idQuestion, int idAnswer, int indexAnswer);
  void requestCustomMenu(int type, int idTab, int idButtom);
  void requestCustomMenuList(int type, int idTab, int idButtom, int indexList);
  void sendCustomImage(int idTab, int idButton, BytesView arr);

  // --- Jobs, ads
  void sendJob(int type, int typeJob);
  void createItemJob(int IdItem, std::span<const int16_t> idSub);
  void getAdmodInfo(int type);
  void sendAdmodInfo(int type, int step);

  // --- Usage notes: 0 a shop opens, 1 an item is used, 10 a screen is shown, 11 a menu opens
  void noteShop(int type, int idShop, int idItem);

  // --- Shops, gifts, wheels
  struct Count {
    int id = 0, count = 1;
  };
  void getInfoShopSupItem(int type, int typeShop, int idItem);
  void buySuportItem(std::span<const Count> list, int idShop, std::function<void()> paid = {});
  void openGift(int type, int idItem);
  void requestRotateRandomGift(int step, int idGiftSelect);
  void requestRotateRandomGiftNew(std::span<const engine::Vec2> listItem);  // kind and id
  void sendRoulet();
  void sendGiftCustomShop(int idChar, int type, int idItem, int num);
  void sendVoucher(int type, int idItem, int time, int idVoucher);
  static constexpr int8_t TYPE_CAR_BUY_DECAL = 1, TYPE_CAR_BUY_COLOR = 2;
  void DoBuyModCar(int type, int idItem);

  // --- Rocks and upgrades
  void doBuyRock(int type, int idRock, int count, int typeMoney);
  void doUpdateRock(int type, int id, int typeMoney,
                    std::span<const int16_t> listSubMat);  // -1: an empty slot
  void doRefreshGhepDa();
  void doGhepDa(int id, int idRock, int typeMoney);

  // --- Trade stall
  void sendShopTrade();
  void sendShopTrade(int userId);
  void sendShopTrade(std::string_view callSell);
  // Offer, TakeBack or Buy
  void sendShopTrade(int sub, const StallItem& item, int userId, std::function<void()> paid = {});
  void activeShopTrade();
};
