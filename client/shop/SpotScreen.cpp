/*
 * Opens a screen over the place where the player stands, with a copied figure before the camera.
 * What was borrowed is tied to the figure and the owner's grid, so giving it back removes both.
 */
#include "client/shop/SpotScreen.h"

#include "client/characters/Mirel.h"
#include "client/characters/PetOnShow.h"
#include "client/shop/StoreScreen.h"
#include "client/social/onSite.h"
#include "client/world/Figure.h"

SpotScreen::SpotScreen() = default;
SpotScreen::~SpotScreen() = default;

bool SpotScreen::showOnSpot(const StoreOwner* owner, const Mirel* who) {
  if (!rememberLast()) return false;
  // An earlier opening is wound up first, so that its return can't remove the figure made below.
  borrowed.giveBack();
  showNoResetMirel();
  borrowed.onReturn([this, owner] {
    figure_.reset();
    if (owner) StoreScreen::closeOf(*owner);
  });
  borrowSite(borrowed);
  if (who) figure_ = standBeforeCamera(Figure::copyOf(*who), who->GetPosition(), {});
  return true;
}

bool SpotScreen::showOnSpot(const StoreOwner* owner) { return showOnSpot(owner, Mirel::own()); }

void SpotScreen::update() {
  MyScreen::update();
  if (figure_) figure_->update();
}

void SpotScreen::updateKey() {
  if (figure_) figure_->updateKey();
}

bool SpotScreen::goBack() {
  backToLast();
  return true;
}
