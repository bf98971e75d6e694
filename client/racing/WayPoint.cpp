#include "client/racing/WayPoint.h"

#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<WayPoint> registered("WayPoint", {field("next", &WayPoint::next),
                                                          field("next2", &WayPoint::next2)});
