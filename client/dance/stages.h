#pragma once

namespace engine {
class Picture;
}

int countOfWaitingRooms();
void showWaitingRoom(engine::Picture& picture, int type);

// The stages that one can dance on, at the beach or in town.
int countOfStages();
void showStage(engine::Picture& picture, int stage);  // it has a LatePicture
