#pragma once
#include "client/base/MyVector.h"
#include "client/characters/MyActionInfo.h"

class Mirel;

// Which of these actions the player can do with somebody now: it depends on how both stand, sit or lie.
MyVector<MyActionInfo> actionsWith(const Mirel& own, const Mirel& who, const MyVector<MyActionInfo>& owned);
