#pragma once

namespace server {

struct Place;
class Reply;
class World;

void writeStalls(World& world, Reply& reply, const Place& place);  // who sells there, and calls out what

}  // namespace server
