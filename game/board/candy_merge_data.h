// What on_candy_merged_event tells.
#pragma once

#include <cstdint>
#include <memory>

namespace game {

class BoardSocket;
class Candy;

struct CandyMergeData {
	std::shared_ptr<Candy> CandyNew;
	std::shared_ptr<Candy> Candy_00; // was dragged
	std::shared_ptr<Candy> Candy_01; // onto this one
	int32_t ComboLength = 0;         // with this merge; 0 while combos are locked
	int32_t LevelNew = 0, LevelPrevious = 0;
	BoardSocket* SocketSource = nullptr;
	BoardSocket* SocketTarget = nullptr; // of the new candy
};

} // namespace game
