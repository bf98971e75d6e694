/*
 * Puts a title's picture into its cell and reports a tap by the cell's index. SetInfo stores the
 * title, and frame then asks it for the picture on each frame until a texture is there.
 */
#include "client/ui/parts/ObjTitleCs.h"

#include "client/data/tables/NickNameTable.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Picture.h"

static const engine::Registered<ObjTitleCs> registered("ObjTitleCs", {operation("Click", &ObjTitleCs::Click)},
                                                       {"Rect"});

void ObjTitleCs::SetInfo(int index, std::shared_ptr<NickNameInfo> nni, std::function<void(int)> chosen) {
  index_ = index;
  nni_ = std::move(nni);
  chosen_ = std::move(chosen);
  // The next title needs its own picture, so asking starts anew; until that comes, the earlier
  // texture stays.
  hasImg_ = false;
}

void ObjTitleCs::Click() {
  if (chosen_) chosen_(index_);
}

void ObjTitleCs::frame() {
  if (hasImg_ || !nni_) return;
  nni_->loadImageProfile();
  const ImagePtr image = nni_->GetNickNameImg();
  if (!image || !image->texture) return;
  object().need<engine::Picture>().setTexture(image->texture);
  hasImg_ = true;
}
