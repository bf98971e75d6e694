#pragma once
#include "client/chat/ChatPopups.h"
#include "engine/ui/Area.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// A small speech bubble, which grows over its speaker, follows and shrinks. It is free while it is inactive.
class ChatPopup2 : public engine::Behaviour {
 public:
  void created() override;
  void SetInfo(const ChatPopups::Line& line);
  void frame() override;
  bool wouldCover(const ChatPopups::Line& line);  // another one, if this free one showed it

  float time = 0;  // seconds left, also while a screen hides it

  engine::Ref<engine::Object> rtText, ObjVoice, tail, bubble;
  engine::Ref<engine::Label> text, Voice_Content;
  engine::Ref<engine::Button> btnVoice;

 private:
  void prepare(const ChatPopups::Line& line);          // all but its showing
  engine::Vec3 overSpeaker() const;                    // where it begins, in pixels
  engine::Area place() const;                          // empty: it can't be seen there
  bool followSpeaker();                                // false: it is gone or far away
  engine::Area placeOver(engine::Vec2 speaker) const;  // in pixels
  void makeRoom(engine::Vec2 speaker);
  void grow(float to);

  engine::Ref<engine::Object> follow_;
  int32_t IDvoice_ = -1;  // -1: a text
  double countedAt_ = 0;
  float offset_ = 0, scale_ = 0;
  int number_ = 0;     // a newer one has a higher one
  engine::Area area_;  // in pixels, where it is to stand
  float above_ = 0;    // its speaker, because of newer ones: in pixels
};

// The large one, low on the screen.
class ChatPopup3D : public engine::Behaviour {
 public:
  void created() override;
  void SetInfo(const ChatPopups::Line& line);
  void frame() override;

  engine::Ref<engine::Label> textGUI;

 private:
  engine::Ref<engine::Object> follow_;
  float time_ = 0;
};
