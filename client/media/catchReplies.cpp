// A wild pet, and how a throw ended.
#include "client/base/myReader.h"
#include "client/media/WebcamScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/pets/PetManager.h"
#include "client/pets/kinds.h"

namespace {

struct Offered {
  // Each read moves the reader on, so these lines must stay in the order of the message.
  explicit Offered(myReader& in) {
    constexpr float kSizes = 20;  // are told in twentieths
    offer.IDpet = in.ReadInt();
    offer.IDinfo = in.ReadShort();
    offer.name = in.ReadUTF();
    offer.IDtexture = in.ReadShort();
    offer.IDParticle = in.ReadShort();
    // Turned into a float before the division, which keeps the fraction: a byte of 30 gives a size
    // of 1.5.
    offer.size = float(in.ReadSByte()) / kSizes;
    offer.standAction = in.ReadShort();
    offer.distance = in.ReadShort();
    offer.angle = in.ReadShort();
  }
  void apply() const { WebcamScr::gI().loadWebcamPet(offer); }
  WebcamScr::Offer offer;
};

struct Thrown {
  explicit Thrown(myReader& in) {
    result.typeCatch = in.ReadSByte();
    result.action = in.ReadShort();
    result.effect = in.ReadShort();
    result.message = in.ReadUTF();
    result.IDitem = in.ReadShort();
    // Only a catch goes on with a pet and its texts; for other results those fields keep their
    // defaults.
    if (result.typeCatch != WebcamScr::Result::CAUGHT) return;
    result.IDpet = in.ReadShort();
    // The count comes first, and zero or a negative one leaves the list empty.
    for (int left = in.ReadSByte(); left > 0; --left) result.infoPet.push_back(in.ReadUTF());
  }
  void apply() const {
    // The result is shown only where the throw was made, while the screen is still the current
    // one.
    if (WebcamScr::gI().IsCurrent()) WebcamScr::gI().onCatchPet(result);
    PetManager::gI().addRemoveItemMainChar(result.IDitem, -1);  // also for who has gone back meanwhile
  }
  WebcamScr::Result result;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::PET, petKinds::WildOne, reads<Offered>},
                                      {Cmd_Message::PET, petKinds::Throw, reads<Thrown>}};

}  // namespace
