/*
 * Turns the attributes and elements of a template into C++ values. Reader::get finds a name as an
 * attribute or inner element and hands its text to the Value parser of the wanted type. Parsers
 * throw std::invalid_argument for bad text, and get passes that on through fail, which adds the
 * place in the file. A missing resource is only noted, and reading goes on. The WiredCall and
 * Copies functions at the end serve links between components, which must point into the copy once
 * a tree is copied.
 */
#include "engine/templates/Reader.h"

#include <charconv>
#include <cmath>
#include <sstream>

#include "engine/core/log.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/TemplateFile.h"

namespace engine {

// --- Reader

static std::string trimmed(const std::string& text) {
  const char* kSpace = " \t\r\n";
  size_t from = text.find_first_not_of(kSpace);
  return from == text.npos ? std::string() : text.substr(from, text.find_last_not_of(kSpace) - from + 1);
}

bool Reader::has(std::string_view name) const {
  pugi::xml_node element(element_);
  std::string wanted(name);
  return element.attribute(wanted.c_str()) || element.child(wanted.c_str());
}

// An attribute that is there but empty gives an empty string, not nullopt, so get takes it as a
// given value.
std::optional<std::string> Reader::attribute(std::string_view name) const {
  auto found = pugi::xml_node(element_).attribute(std::string(name).c_str());
  return found ? std::optional<std::string>(found.value()) : std::nullopt;
}

std::vector<Reader> Reader::inside(std::string_view name) const {
  std::vector<Reader> found;
  std::string wanted(name);  // the range below keeps a pointer to it
  for (auto& each : pugi::xml_node(element_).children(wanted.c_str()))
    found.emplace_back(file_, each.internal_object(), object_);
  return found;
}

std::string Reader::text() const { return trimmed(pugi::xml_node(element_).text().get()); }

Object* Reader::find(std::string_view path) const { return path == "." ? file_.top : file_.top->find(path); }

// Matches by the component's exact class, since kindOf uses typeid: a component of a derived class
// does not count.
Component* Reader::nearest(const ComponentKind& kind) const {
  auto on = [&](const Object& object) -> Component* {
    for (auto& each : object.components())
      if (kindOf(*each) == &kind) return each.get();
    return nullptr;
  };
  for (const Object* each = &object_; each; each = each->parent())
    if (Component* found = on(*each)) return found;
  auto [first, isNew] = file_.firstOfKind.try_emplace(&kind);  // a template may ask for it very often
  if (isNew) {
    Object* object = file_.top->findDeep([&](const Object& each) { return on(each) != nullptr; });
    if (object) first->second = on(*object);
  }
  // A failed search leaves null under this kind, so it is not repeated either.
  return first->second;
}

Library& Reader::library() const { return file_.library; }

void Reader::missing(const std::string& path) const {
  file_.problems.push_back(file_.placeOf(pugi::xml_node(element_)) + ": there is no " + path);
  log(file_.problems.back());
}

void Reader::fail(const std::string& why) const { file_.fail(pugi::xml_node(element_), why); }

// --- Values

std::vector<std::string> splitList(const std::string& text) {
  std::vector<std::string> parts;
  std::istringstream rest(text);
  // "a,,b" gives an empty part in the middle, but "a," gives only "a", and an empty text gives no
  // parts.
  for (std::string part; std::getline(rest, part, ',');) parts.push_back(trimmed(part));
  return parts;
}

bool Value<bool>::parse(const Reader&, const std::string& text) {
  if (text != "true" && text != "false")
    throw std::invalid_argument("'" + text + "' is neither true nor false");
  return text == "true";
}

template <class V>
static V parseAll(const std::string& text) {
  V value{};
  // from_chars skips no leading space and stops at the first character that does not fit, so the
  // end must be checked too: "2x" would otherwise read as 2.
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size())
    throw std::invalid_argument("'" + text + "' is no such number");
  return value;
}

int64_t parseWhole(const std::string& text, int64_t least, int64_t most) {
  auto value = parseAll<int64_t>(text);
  if (value < least || value > most) throw std::invalid_argument(text + " is too large");
  return value;
}

float parseNumber(const std::string& text) {
  auto value = parseAll<float>(text);
  // from_chars also accepts "inf" and "nan" for a float.
  if (!std::isfinite(value)) throw std::invalid_argument(text + " is no number to work with");
  return value;
}

static std::vector<float> parseNumbers(const std::string& text) {
  std::vector<float> numbers;
  std::istringstream rest(text);
  for (std::string word; rest >> word;) numbers.push_back(parseNumber(word));
  return numbers;
}

template <class V>
static V parseVector(const std::string& text) {
  auto numbers = parseNumbers(text);
  if (numbers.size() == 1) return V(numbers[0]);
  if (numbers.size() != size_t(V::length()))
    throw std::invalid_argument("'" + text + "' are not " + std::to_string(V::length()) + " numbers");
  V value;
  for (int i = 0; i < V::length(); ++i) value[i] = numbers[size_t(i)];
  return value;
}

static Color parseColor(const std::string& text) {
  // Up to five digits count as one per channel, more as two. "#ff8000" has 6 digits, so each is 2
  // and count is 3; "#f00" has each 1 and count 3. Five or seven digits fail the check below.
  size_t digits = text.size() - 1, each = digits < 6 ? 1 : 2, count = digits / each;
  uint32_t bits = 0;
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
  if (error != std::errc() || end != text.data() + text.size() || (count != 3 && count != 4) || digits % each)
    throw std::invalid_argument("'" + text + "' is no colour");
  Color color(1);
  uint32_t most = each == 1 ? 15 : 255;
  // The first channel lies in the highest bits. For "#ff8000" the shifts are 16, 8 and 0, giving
  // 255, 128 and 0 out of 255. Without a fourth channel, alpha keeps the 1 it began with.
  for (size_t i = 0; i < count; ++i)
    color[int(i)] = float((bits >> ((count - 1 - i) * each * 4)) & most) / float(most);
  return color;
}

Vec2 Value<Vec2>::parse(const Reader&, const std::string& text) { return parseVector<Vec2>(text); }
Vec3 Value<Vec3>::parse(const Reader&, const std::string& text) { return parseVector<Vec3>(text); }
Vec4 Value<Vec4>::parse(const Reader&, const std::string& text) {
  return text.starts_with('#') ? parseColor(text) : parseVector<Vec4>(text);
}
Quat Value<Quat>::parse(const Reader&, const std::string& text) { return fromEuler(parseVector<Vec3>(text)); }

Curve Value<Curve>::parse(const Reader&, const std::string& text) {
  Curve curve;
  std::vector<bool> straight;
  for (auto& each : splitList(text)) {
    auto numbers = parseNumbers(each);
    if (numbers.size() != 2 && numbers.size() != 4)
      throw std::invalid_argument("'" + each + "' is no key: time, value and perhaps two slopes");
    // Times must strictly rise, or the slope below would divide by zero.
    if (!curve.keys.empty() && numbers[0] <= curve.keys.back().time)
      throw std::invalid_argument("its keys are not in order");
    straight.push_back(numbers.size() == 2);
    // A key without slopes gets zeros here, and the first key's slopeIn and the last key's
    // slopeOut stay so.
    numbers.resize(4);
    curve.keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
  }
  // Each side of a segment is set only if its own key gave no slopes. For "0 1, 0.5 2, 1 0" the
  // slopes are 2 and -4, so the middle key has slopeIn 2 and slopeOut -4.
  for (size_t i = 1; i < curve.keys.size(); ++i) {
    auto &a = curve.keys[i - 1], &b = curve.keys[i];
    float slope = (b.value - a.value) / (b.time - a.time);
    if (straight[i - 1]) a.slopeOut = slope;
    if (straight[i]) b.slopeIn = slope;
  }
  return curve;
}

Sprite Value<Sprite>::parse(const Reader& reader, const std::string& path) {
  Sprite sprite = path.empty() ? Sprite() : loadSprite(path, reader.library());
  if (!sprite && !path.empty()) reader.missing(path);
  return sprite;
}

// --- Wired calls

void WiredCall::operator()() const {
  if (Component* target = target_.get()) operation_->call(*target, number_);
}

WiredCall Value<WiredCall>::parse(const Reader& reader, const std::string& text) {
  WiredCall call;
  size_t dot = text.find('.'), space = text.find(' ');
  auto* kind = findKind(text.substr(0, dot));
  if (dot == text.npos || !kind) throw std::invalid_argument("'" + text + "' names no component");
  // In "StoreItem.BuyPartClick 1" the dot is at 9 and the space at 22, so 12 characters from 10 on
  // are the operation. Without a space, the rest of the text is.
  auto operation = text.substr(dot + 1, space == text.npos ? space : space - dot - 1);
  call.operation_ = kind->member(operation);
  // A plain field is a member too, but has an empty call.
  if (!call.operation_ || !call.operation_->call)
    throw std::invalid_argument(kind->name + " has no operation " + operation);
  if (space != text.npos) call.number_ = parseNumber(trimmed(text.substr(space)));

  call.target_ = reader.nearest(*kind);
  if (!call.target_) throw std::invalid_argument("no object here has a " + kind->name);
  return call;
}

WiredCall Value<WiredCall>::copy(const WiredCall& original, const Copies& copies) {
  WiredCall call = original;
  call.target_ = copies.of(original.target_);
  return call;
}

// The table is filled from pairs_ on the first lookup and not updated afterwards, so every add
// must come before the first of or find.
Tracked* Copies::find(const Tracked* original) const {
  if (found_.empty()) found_.insert(pairs_.begin(), pairs_.end());
  auto found = found_.find(original);
  return found == found_.end() ? nullptr : found->second;
}

}  // namespace engine
