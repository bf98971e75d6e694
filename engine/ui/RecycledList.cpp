/*
 * Shows any number of rows with a small set of cell objects, which are moved and refilled as the
 * list scrolls. show() keeps the callbacks and calls refresh(), which forgets what each cell
 * shows, gives the content its full height and lets fillSight() deal out the rows in sight.
 * Scrolling calls fillSight() alone. All of this counts on lines of one height, measured on the
 * first cell.
 */
#include "engine/ui/RecycledList.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/core/log.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"

namespace engine {

void RecycledList::created() {
  view_ = object().need<ScrollView>();
  view_->created();  // it may stand behind this one
  // The view keeps this callback and may outlive the list, hence the Ref that is tested first.
  view_->addOnScroll([self = Ref<RecycledList>(*this)] {
    if (self) self->fillSight();
  });
  // The child is switched off and serves as the pattern for copies. Without it, refresh() does
  // nothing until setCell() has given a way to make cells.
  Object* original = view_->content().object().find("Cell");
  if (!original) return;
  original->setActive(false);
  make_ = [original = Ref<Object>(original)](Object& content) -> Object& {
    Object& made = copy(*original, &content);
    made.setActive(true);
    return made;
  };
}

// Only marks the list, so several changes in a row cost one refresh, in late().
void RecycledList::setSpacing(float spacing) {
  spacing_ = spacing;
  resized();
}

void RecycledList::setColumns(int columns) {
  columns_ = std::max(columns, 0);
  resized();
}

// The measured size goes too, so that the first of the new cells is measured again.
void RecycledList::setCell(Make make) {
  for (Cell& cell : cells_)
    if (cell.object) cell.object->destroy();
  cells_.clear();
  cellSize_ = Vec2(0);
  make_ = std::move(make);
}

void RecycledList::setRoomBelow(int row, float room) {
  open_ = row;
  roomBelow_ = row < 0 ? 0 : room;
  for (const Cell& cell : cells_)
    if (cell.row >= 0 && cell.object) place(*cell.object, cell.row);
  fitContent();
  fillSight();
}

// n cells need n - 1 gaps, so one gap is added to both sides: a width of 500 with cells of 150 and
// a spacing of 16 gives 516 / 166, thus 3. It is at least 1, as others divide by it.
int RecycledList::perLine() const {
  if (columns_ > 0 || cellSize_.x <= 0) return std::max(columns_, 1);
  return std::max(int((view_->content().width() + spacing_) / (cellSize_.x + spacing_)), 1);
}

Object& RecycledList::makeCell() {
  Object& made = make_(view_->content().object());
  if (cellSize_.y <= 0) cellSize_ = made.rect()->size();
  shareSizes(made);
  return made;
}

void RecycledList::show(int count, Id id, Fill fill) {
  if (count != count_) input().moved(object());
  count_ = std::max(count, 0);
  id_ = std::move(id);
  fill_ = std::move(fill);
  // Shared letter sizes begin anew with the new rows, and the cells that exist are tied to the
  // fresh ones.
  textSizes_.clear();
  for (const Cell& cell : cells_)
    if (cell.object) shareSizes(*cell.object);
  refresh();
}

// --- Texts below each other have letters of one size

static bool isOneLine(const Label& label) {
  // A wrapping label counts as one line while it is too low for two: with letters of 30, a height
  // of 50 does and 70 doesn't.
  return label.shrink() && (!label.wrap() || label.rect().height() < 2 * label.textSize());
}

// The i-th label of every cell shares the i-th size, so the cells need the same labels in the same
// order.
void RecycledList::shareSizes(Object& cell) {
  const auto labels = cell.getBelow<Label>();
  while (textSizes_.size() < labels.size())
    textSizes_.push_back(std::make_shared<float>(std::numeric_limits<float>::max()));
  for (size_t i = 0; i < labels.size(); ++i)
    if (isOneLine(*labels[i])) labels[i]->shrinkWith(textSizes_[i]);
}

// Runs once all new rows are filled, since a later row can still change the size that an earlier
// label shares.
void RecycledList::levelTexts() {
  for (const Cell& cell : cells_)
    if (cell.object && cell.object->activeSelf())
      for (const Label* const label : cell.object->getBelow<Label>(false)) label->placed();
}

// --- Its cells

void RecycledList::resized() { resized_ = true; }

void RecycledList::late() {
  if (resized_) refresh();
}

void RecycledList::refresh() {
  resized_ = false;
  if (!make_ || !fill_) return;
  for (Cell& cell : cells_) cell.row = -1;
  // One cell is needed before fitContent(), which takes the line height from it.
  if (cells_.empty() && count_ > 0) cells_.push_back({makeCell(), -1});
  fitContent();
  fillSight();
}

void RecycledList::fitContent() {
  // Rounds up: 7 rows with 3 per line take 3 lines. Below the last line there is no spacing, so
  // lines of 100 + 16 make 332; with no rows the maximum keeps the height from falling to -16.
  const int lines = (count_ + perLine() - 1) / perLine();
  view_->content().setHeight(std::max(float(lines) * lineHeight() - spacing_, 0.f) + roomBelow_);
  if (follow_) fitCard();
  if (view_->scrolled().y > view_->range().y) view_->scrollTo(view_->scrolled());
}

Rect* RecycledList::card() const {
  Object* card = object().parent();
  while (card && !(card->get<Picture>() && card->get<Picture>()->solid())) card = card->parent();
  return card ? card->rect() : nullptr;
}

void RecycledList::setFollow(bool follow) {
  follow_ = follow;
  resized();
  // The height is known only once fitCard() has found a card; before that there is nothing to give
  // back.
  if (!follow && highestCard_ > 0) card()->setHeight(highestCard_);
}

// Without rows there is room for what is said instead.
void RecycledList::fitCard() {
  constexpr float kEmpty = 420, kShadow = 12;  // of the last row
  Rect* const card = this->card();
  if (!card) return;
  Rect& rect = *card;
  if (highestCard_ <= 0) highestCard_ = rect.height();
  // What the card holds besides the window: for a card of 900 and a window of 700 it is 200.
  // Content of 332 then makes the card 544 high, and content of 2000 leaves it at 900.
  const float around = rect.height() - view_->window().height();
  rect.setHeight(
      std::min((count_ > 0 ? view_->content().height() + kShadow : kEmpty) + around, highestCard_));
}

void RecycledList::place(Object& cell, int row) {
  cell.name = "Row " + std::to_string(row);
  Rect& rect = *cell.rect();
  const int perLine = this->perLine();
  float top = -float(row / perLine) * lineHeight();
  if (open_ >= 0 && row / perLine > openLine()) top -= roomBelow_;
  rect.setAnchoredY(top - (1 - rect.pivot().y) * cellSize_.y);
  if (perLine == 1 && columns_ == 1) return;
  float width = view_->content().width() / float(perLine);
  if (columns_ == 0) rect.setWidth(width - spacing_);  // they fill the line, however many fit into it
  rect.setAnchoredX((float(row % perLine) + 0.5f) * width + (rect.pivot().x - 0.5f) * rect.width());
}

void RecycledList::fillSight() {
  if (!fill_ || cells_.empty()) return;
  // Row n always uses cell n modulo their number, so that each cell moves only when its row has left.
  const auto lineAt = [this](float depth) { return std::max(int(std::floor(depth / lineHeight())), 0); };
  int line = lineAt(view_->scrolled().y);
  if (open_ >= 0 && line > openLine()) line = std::max(lineAt(view_->scrolled().y - roomBelow_), openLine());
  int first = line * perLine();
  // One line more than fits, because a scrolled window cuts a line at both ends: 300 high with
  // lines of 100 can show 4.
  int needed = (int(std::ceil(view_->window().height() / lineHeight())) + 1) * perLine();
  while (int(cells_.size()) < std::min(needed, count_)) {
    cells_.push_back({makeCell(), -1});
    for (Cell& cell : cells_) cell.row = -1;  // their numbers have changed
  }
  int size = int(cells_.size());
  bool isNew = false;
  for (int row = first; row < first + size; ++row) {
    // With 5 cells, rows 7 to 11 use the cells 2, 3, 4, 0, 1. One row further only cell 2 changes,
    // from row 7 to row 12.
    Cell& cell = cells_[size_t(row % size)];
    if (!cell.object) continue;
    cell.object->setActive(row < count_);
    if (row >= count_ || cell.row == row) continue;
    cell.row = row;
    isNew = true;
    place(*cell.object, row);
    guarded("a list", [&] {
      const size_t id = id_(row);
      // Input hears of it only when the cell now stands for another id, so filling the same row
      // again doesn't disturb a press.
      if (std::exchange(cell.id, id) != id) input().moved(*cell.object);
      fill_(*cell.object, row);
    });
  }
  if (isNew) levelTexts();
}

void RecycledList::scrollToRow(int row) {
  view_->scrollTo({view_->scrolled().x, float(row / perLine()) * lineHeight()});
  fillSight();
}

// A cell hidden past the end keeps its old row number, so it also has to be active to count.
Object* RecycledList::cellOf(int row) const {
  for (const Cell& cell : cells_)
    if (cell.row == row && cell.object && cell.object->activeSelf()) return cell.object.get();
  return nullptr;
}

// Templates set the layout alone. Until show() has given the rows, a refresh returns early.
static const Registered<RecycledList> registered(
    "RecycledList",
    {
        field("spacing", &RecycledList::spacing, &RecycledList::setSpacing),
        field("columns", &RecycledList::columns, &RecycledList::setColumns),
        field("follow", &RecycledList::follow, &RecycledList::setFollow),
    },
    {"Rect"});

}  // namespace engine
