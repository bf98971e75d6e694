#pragma once
#include <string>
#include <utility>

#include "engine/ui/RecycledList.h"

// A friendly line that says what one can do about it that the list has no rows. With some, it goes.
void sayIfEmpty(engine::RecycledList& list, const std::string& line);

// Shows the rows, or that line.
template <class Rows, class Id, class Look>
void showList(engine::RecycledList& list, Rows rows, Id id, Look look, const std::string& ifEmpty) {
  list.show(std::move(rows), std::move(id), std::move(look));
  sayIfEmpty(list, ifEmpty);
}
