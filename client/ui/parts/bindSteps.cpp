/*
 * Gives two buttons a handler that reads the field's number, changes it by one and keeps it from 1
 * to `most`. The handlers hold the field by reference, so it must outlive them.
 */
#include "client/ui/parts/bindSteps.h"

#include <algorithm>
#include <charconv>

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"

using namespace engine;

void bindSteps(const Object& around, InputField& field, int most, std::function<void()> changed) {
  for (const auto& [name, step] : {std::pair("BtnSub", -1), {"BtnAdd", 1}})
    around.find(name)->need<Button>().setOnClick([&field, step = step, most, changed] {
      const std::string text = field.text().empty() ? field.placeholder() : field.text();
      int number = 1;
      // Text that is no number leaves the 1, so "BtnAdd" then gives 2, if `most` allows.
      std::from_chars(text.data(), text.data() + text.size(), number);
      field.setText(std::to_string(std::clamp(number + step, 1, most)));
      if (changed) changed();
    });
}
