#pragma once
#include <memory>

class Borrowed;
class Figure;
class Mirel;

// The room that shops have of their own; `shop` is the kind, some have another one. Nobody else is there.
void borrowShopRoom(Borrowed& by, int shop);
std::unique_ptr<Figure> standOnStage(std::unique_ptr<Mirel> who);
