/*
 * Times the way of a chat bubble's text from string and style to finished quads, at a width of
 * 300. All three benchmarks send their texts through build and differ in what is left from the
 * round before. One makes a new block while the fonts stay open, one starts after endSingles has
 * dropped them, and one gives the same block the same text again.
 */
#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/text/TextBlock.h"

using namespace engine;

static std::vector<std::string> bubbles() {
  std::vector<std::string> texts;
  for (int i = 0; i < 50; ++i)
    texts.push_back("<color=#2C2752>Người chơi " + std::to_string(i) +
                    ": </color><color=#6D4DF2>Chào các bạn, tối nay mình nhảy ở quảng trường nhé! "
                    "😀❤️</color>");
  return texts;
}

static size_t build(TextBlock& block, const std::string& text) {
  TextStyle style;
  style.size = 28;
  style.rich = true;
  block.setStyle(style);
  block.setText(text);
  TextBox box;
  box.width = 300;
  // Asked for after style and text are set, and at the box's own width, so that the lines break
  // alike in both.
  box.height = block.preferredHeight(300);
  block.setBox(box);
  return block.quads(1).size();
}

static void fiftyNewTextBubbles(benchmark::State& state) {
  const auto texts = bubbles();
  for (auto _ : state)
    for (auto& text : texts) {
      TextBlock block;
      benchmark::DoNotOptimize(build(block, text));
    }
  endSingles();
}
BENCHMARK(fiftyNewTextBubbles)->Unit(benchmark::kMillisecond);

// With no font open and no letter drawn yet.
static void fiftyFirstTextBubbles(benchmark::State& state) {
  const auto texts = bubbles();
  for (auto _ : state) {
    std::vector<TextBlock> blocks(texts.size());
    for (size_t i = 0; i < texts.size(); ++i) build(blocks[i], texts[i]);
    // Dropping the fonts for the next round isn't counted.
    state.PauseTiming();
    endSingles();
    state.ResumeTiming();
  }
}
BENCHMARK(fiftyFirstTextBubbles)->Unit(benchmark::kMillisecond);

static void anUnchangedText(benchmark::State& state) {
  TextBlock block;
  const std::string text = bubbles()[0];
  for (auto _ : state) benchmark::DoNotOptimize(build(block, text));
  endSingles();
}
BENCHMARK(anUnchangedText);
