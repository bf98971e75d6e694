#pragma once
struct ItemInventory;

// A box is opened by its owner, takes its time, and is then unpacked. The server answers each step.
void doClickTypeGift(const ItemInventory& box);
