#pragma once
#include <array>
#include <string>
#include <vector>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class Task;
}

// A quiz question with lettered answers and a countdown. The answer goes to the server with a tap beside the
// panel, or when the time is up.
class QuestionPopup : public Popup {
 public:
  static QuestionPopup& gI() { return engine::single<QuestionPopup>(); }
  QuestionPopup() { SetNewUI(); }

  void setInfo(int32_t idQuestion, const std::string& question, int idAnswer,
               const std::vector<std::string>& answer, int32_t time, int32_t point);

  void SetNewUI() override;
  bool comesLate() const override { return true; }

 private:
  void click(int index);
  void submit();
  engine::Task countDown(int64_t end);

  int32_t idQuestion_ = 0;
  int idAnswer_ = 0;         // goes back with the answer
  int indexButSelect_ = -1;  // none yet
  int asked_ = 0;            // a newer question has its own time

 public:  // bound from the template
  engine::Ref<engine::Label> txtQuestion, txtTime, txtPoint;
  std::array<MyButton, 4> buttonAnswer;
};
