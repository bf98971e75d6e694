#pragma once

struct AnimateClip;

// How well something was on the beat. Errors count in percent of half a beat, the edges belong to the better
// grade.
int CalDance(float error);
int CalDanceBubble(float error);

// The key or bubble that closes a measure, pressed at `time`. NORESULT: far too early or too late, as if it
// had not been pressed.
int judgeFinishKey(const AnimateClip& measure, float tempo, float time);
int judgeFinishBubble(const AnimateClip& measure, float tempo, float time);
