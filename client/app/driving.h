#pragma once

namespace engine {
class Driver;
}

// What the game adds to the test driver.
void addGameStates(engine::Driver& driver);
