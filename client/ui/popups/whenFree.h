#pragma once
#include <functional>
#include <string>

// What others tell or ask waits until the player has answered what shows, closed his menu and finished his
// line and his game: nobody can change what he is about to tap, or take away his view of the road. It shows
// until he has answered it, or it is over: whatever covers it only interrupts it. The same text waits once. A
// question says when it is over, and of these only some wait. News always come. What waits for more, until it
// `mayCome`, holds up nothing behind it.
void whenFree(
    const std::string& text, std::function<void()> show, std::function<bool()> isOver = nullptr,
    std::function<bool()> mayCome = [] { return true; });
void isAnswered(const std::string& text);

std::function<bool()> overIn(float seconds);
