/*
 * Gives the picture the size of whichever texture it shows, the loading one included: 100 by 50 at
 * scale 2 becomes 200 by 100.
 */
#include "client/ui/SetTextureUI.h"

#include "client/data/ResGame.h"
#include "engine/ui/Picture.h"

using namespace engine;

bool SetTextureUI(Picture& ui, const ImagePtr& img, float scale) {
  const bool isReady = img && img->texture;
  const TexturePtr texture = isReady ? img->texture : ResGame::gI().texLoading;
  if (!texture) return isReady;
  ui.rect().setSize(Vec2(texture->width(), texture->height()) * scale);
  ui.setTexture(texture);
  return isReady;
}
