// Payload of on_candy_merged_event.
#pragma once

#include "game/util/ptr.h"
#include <cstdint>
#include <memory>

namespace game {

class BoardSocket;
class Candy;

struct CandyMergeData {
	Ptr<Candy> CandyNew;
	Ptr<Candy> Candy_00;     // the dragged candy
	Ptr<Candy> Candy_01;     // the candy it was dropped on
	int32_t ComboLength = 0; // includes this merge; 0 while combos are locked
	int32_t LevelNew = 0;
	int32_t LevelPrevious = 0;
	BoardSocket* SocketSource = nullptr;
	BoardSocket* SocketTarget = nullptr; // holds the new candy
};

} // namespace game
