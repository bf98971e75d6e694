#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/resources/Texture.h"

class myReader;

// A panel that the server has made.
struct CustomInfo {
  enum Type : int8_t {
    INFO = 1,   // lines of text and pictures
    LIST = 2,   // a table
    IMAGE = 3,  // asks for a picture of the player's
    ITEM = 4    // offers something
  };
  struct Cell {
    std::string text;
    int16_t idImage = -1;  // of the catalogue
    engine::TexturePtr image;
    bool isOfHome = false;  // that is one of a home's things
  };
  using Row = std::vector<Cell>;

  // What follows the kind in the message. Throws when it is cut short.
  static CustomInfo read(int8_t type, myReader& in);

  int8_t type = INFO;
  int16_t idTab = 0;  // goes back with every answer
  std::string title, textInfo;
  std::vector<Row> rows;
  std::vector<std::string> buttons;

  bool isAbleClick = false;  // a table answers at once when a row is tapped
  int16_t wImageLoad = 0, hImageLoad = 0;
  int32_t timeLeft = 0;  // seconds that an offer stands

 private:
  void readLines(myReader& in);
  void readTable(myReader& in);
  void readPicture(myReader& in);
  void readOffer(myReader& in);
  void readButtons(myReader& in);
};
