/*
 * Shows a list of players in a popup and keeps track of which row is highlighted. start() stores
 * the players and sets the choice back to the first row before it shows the popup, since the rows
 * are drawn from both. A tap only changes indexSelect and refreshes the list, so whatever depends
 * on the choice has to be set in the row callback.
 */
#include "client/social/InfoTopPlayer.h"

#include "client/social/MirelPicture.h"
#include "client/texts/social.h"
#include "client/ui/Showcase.h"
#include "client/ui/longest.h"
#include "engine/resources/Library.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<InfoTopPlayer> window("/Popups/InfoTopPlayer",
                                          {part("Bg/ScrollView", &InfoTopPlayer::list)});

void InfoTopPlayer::SetNewUI() { build(window); }

void InfoTopPlayer::start(std::vector<Friend> players) {
  listPlayer_ = std::move(players);
  indexSelect = 0;
  show();
}

void InfoTopPlayer::InitUI() {
  setTitle(MyTT::topPlayers);
  list->show(listPlayer_, &Friend::id, [this](Object& cell, const Friend& player, int row) {
    cell.need<Picture>().setStyle(row == indexSelect ? "cell.selected" : "cell");
    cell.find("FriendName")->need<Label>().setText(oneLine(player.name));
    cell.find("Picture")->need<MirelPicture>().SetMirel(player.id);
    constexpr int kMedals = 3;
    auto& rank = cell.find("Rank")->need<Picture>();
    rank.object().setActive(row < kMedals);
    // Rows 0 to 2 load Crown_1 to Crown_3. From row 3 on the crown is hidden and no texture is
    // asked for.
    if (row < kMedals)
      rank.setTexture(resources().load<Texture>("NewUI/VX2/image/TOP_sv/Crown_" + std::to_string(row + 1)));
    cell.need<Button>().setOnClick([this, row] {
      indexSelect = row;
      list->refresh();
    });
  });
}

static const Showcase showcase("InfoTopPlayer", [] {
  InfoTopPlayer::gI().start({{1014, "Thảo Vy"}, {1015, longestName("Minh Khôi")}, {1016, "Kate"}});
});
