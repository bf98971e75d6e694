#pragma once

struct CastType;

// Whether the player wants to buy that pet, or how many of that thing for pets or babies.
void startRequestBuyItemPet(const CastType& entry);
