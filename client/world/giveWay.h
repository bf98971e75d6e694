#pragma once
namespace engine {
class Object;
}

// From now on the thing gives way while it would hide whom the camera looks at.
void giveWay(engine::Object& thing);
void giveWayWithWall(engine::Object& thing, float behind);  // it hangs there: so far behind it is the wall
void stayInTheWay(engine::Object& thing);
