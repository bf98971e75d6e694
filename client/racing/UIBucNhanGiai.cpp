#include "client/racing/UIBucNhanGiai.h"

void UIBucNhanGiai::setTop(RaceCarObj&, int) {}
void UIBucNhanGiai::showBucNhanGiai(bool) {}
