/*
 * Turns the command list into one int8_t constant for each entry, and adds the sub-commands and
 * kinds that are sent along with some commands. The list is expanded here for the constants and in
 * the source for the table behind readerOf and describe, so a new command is entered once and both
 * follow.
 */
#pragma once
#include <cstdint>
#include <string>

// Declared without its values, which a fixed underlying type permits, so that readerOf can return
// it without another include here.
enum class MessageReader : uint8_t;

// The numbers of the protocol. A source that names one includes this; headers do not, since each new command
// compiles all that reaches them.
class Cmd_Message {
 public:
// The list has no meaning of its own: whoever includes it defines COMMAND first and undefines it
// afterwards. The reader is dropped here.
#define COMMAND(name, number, reader) static constexpr int8_t name = number;
#include "client/net/commands.inc"
#undef COMMAND

  // Takes any int8_t; a number that is not in the list gives MessageReader::Place.
  static MessageReader readerOf(int8_t command);
  // A number that is not in the list comes out as "command 55".
  static std::string describe(int8_t command);  // for the log: "CHAT_PARK 55"

  // --- After SUB_FARM: what of the home is meant, then what happens to it
  static constexpr int8_t CHECK_FARM_VERSION = 0, GET_FARM_DATA = 2, TREE_MSG = 3, ITEM_OUTSIDE_MSG = 4,
                          STORE_OUTSIDE_MSG = 5, ITEM_INSIDE_MSG = 6, STORE_INSIDE_MSG = 7, STABLE = 8;
  // The groups reuse the same numbers: 3 is TREE_MSG, PLANT_TREE and SUB_TREE_MOVE. A value has a
  // meaning only within its own group.
  static constexpr int8_t PLANT_TREE = 3, HARVEST_TREE = 4;
  static constexpr int8_t SUB_TREE_PLANT = 1, SUB_TREE_HARVEST = 2, SUB_TREE_MOVE = 3, SUB_TREE_BUY = 5,
                          SUB_TREE_HEAL = 6, SUB_TREE_PLUS = 7;
  static constexpr int8_t SUB_ITEM_BUY = 1, SUB_ITEM_SELL = 2, SUB_ITEM_MOVE = 3, SUB_ITEM_BUY_GIFT = 4,
                          SUB_WALL_BUY = 5, SUB_WALL_GIFT = 6;
  static constexpr int8_t SUB_GET_STORE_PRODUCT = 1, SUB_GET_STORE_ITEM = 2, SUB_SELL_PRODUCT = 3,
                          SUB_PUT_ITEM_TO_STORE = 4, SUB_GET_ITEM_IN_STORE = 5, SUB_FARM_CAPACITY = 6,
                          SUB_FARM_STORE_INFO_SPACE = 7;

  // --- Kinds of tables and assets
  static constexpr int8_t DATA_TYPE_MODEL = 0, DATA_TYPE_DEFAULT_ACTION = 1, DATA_TYPE_MUSIC = 2,
                          DATA_TYPE_PARTICLE = 3, DATA_TYPE_MIREL_PART = 4, DATA_TYPE_PART_IMAGE = 5,
                          DATA_TYPE_FARM_TREE = 6, DATA_TYPE_FARM_PRODUCT = 7, DATA_TYPE_FARM_DECORATE = 8,
                          DATA_TYPE_FARM_IMAGE = 9, DATA_TYPE_FARM_MODEL = 10, DATA_TYPE_ANIM_NEW = 11,
                          DATA_TYPE_ACTION_AND_IMG = 12, DATA_TYPE_TEXTURE_EMO = 13,
                          DATA_TYPE_TEXTURE_PARTICLE = 14, DATA_TYPE_MUSIC_INFO_ONLY = 15,
                          DATA_TYPE_QUEST_ITEM = 16, DATA_TYPE_ANIM_FOR_MUSIC = 17,
                          DATA_TYPE_SMILEY_AND_STICKER = 18, DATA_TYPE_CUSTOM_SHOP = 19,
                          DATA_TYPE_PLAYER_TITLE = 20, DATA_TYPE_CLAN_LOGO = 21,
                          DATA_TYPE_CUSTOM_SHOP_MULTI = 22, DATA_TYPE_MATERIAL_OLD = 23,
                          DATA_TYPE_TIME_GIFT_BOX = 24, DATA_TYPE_PET_INFO = 25, DATA_TYPE_MATERIAL = 26,
                          DATA_TYPE_MODCAR = 27, DATA_TYPE_LIST_MUSIC_INFO = 28, DATA_TYPE_MAP = 29,
                          DATA_TYPE_RACE_CAR = 30, DATA_TYPE_HASHTAG = 33;
};
