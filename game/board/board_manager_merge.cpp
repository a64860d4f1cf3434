/*
 * Handles an object dragged to another socket, the search for two matching candies and the timed
 * merge combo. move_object() tries merge_candy() first and swaps the sockets' contents only if no
 * merge came of it. A merge passes through process_combo(), whose coroutine keeps the combo's
 * length, highest level and time left in static members until the time-out ends it.
 */
#include "engine/core/loop.h"
#include "framework/services/variables/ab_variables.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/candy_merge_data.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/visual_effect_type.h"

namespace game {

static Ptr<Candy> get_candy_in(const BoardSocket* socket)
{
	return socket ? std::dynamic_pointer_cast<Candy>(socket->BoardObject()) : nullptr;
}

// `a != b` stops a candy from merging with itself. The result is one level higher, so with a
// maximum of 10 two level 9 candies merge and two level 10 ones don't.
static bool can_merge(const Ptr<Candy>& a, const Ptr<Candy>& b)
{
	return a && b && a != b && a->Level() == b->Level() && a->CanMerge() && b->CanMerge() &&
	       a->Level() < PlayerManager::get_merge_level_max();
}

bool BoardManager::merge_candy(BoardSocket* source, BoardSocket* target)
{
	const Ptr<Candy> dragged = get_candy_in(source), other = get_candy_in(target);
	if (!can_merge(dragged, other)) return false;
	const int32_t level = dragged->Level();
	// Created before anything is destroyed, so a null result leaves both candies in place.
	const Ptr<Candy> result = CandyManager::create_candy(level + 1, CandySource::Merge);
	if (!result) return false;

	// Called ahead of the event because ComboLength is read from the count that the routine
	// raises.
	process_combo(target, level + 1);
	for (const Ptr<Candy>& candy : {dragged, other}) CandyManager::destroy(candy);
	source->clear();
	target->clear();
	target->assign(result);
	on_candy_merged_event(CandyMergeData{.CandyNew = result,
	                                     .Candy_00 = dragged,
	                                     .Candy_01 = other,
	                                     .ComboLength = s_merge_combo_length,
	                                     .LevelNew = level + 1,
	                                     .LevelPrevious = level,
	                                     .SocketSource = source,
	                                     .SocketTarget = target});
	return true;
}

// Returns true only after a move or swap; a merge also gives false. Merging is tried before
// CanMove() is asked.
bool BoardManager::move_object(const Ptr<BoardObject>& object, BoardSocket* target)
{
	BoardSocket* const source = get_socket(object);
	if (!source || !target || source == target) return false;
	if (merge_candy(source, target) || !object->CanMove()) return false;
	// Copies, because `object` may refer to the socket's own pointer, which clear() resets.
	const Ptr<BoardObject> moved = object, other = target->BoardObject();
	if (other && !other->CanMove()) return false;
	source->clear();
	target->clear();
	target->assign(moved);
	// With an empty target `other` is null, so assign() refuses it and the source stays empty.
	source->assign(other);
	on_board_objects_swapped_event(*source, *target);
	return true;
}

// Levels 2, 5, 3, 5 give the second and fourth candy, if the maximum is above 5. Without a match
// both pointers are null.
std::pair<Ptr<Candy>, Ptr<Candy>> BoardManager::find_merge_pair()
{
	const std::vector<Ptr<Candy>> candies = get_candy();
	for (auto first = candies.begin(); first != candies.end(); ++first) {
		if ((*first)->Level() >= PlayerManager::get_merge_level_max()) continue;
		for (auto second = first + 1; second != candies.end(); ++second)
			if ((*first)->Level() == (*second)->Level()) return {*first, *second};
	}
	return {};
}

// ---- The combo

bool BoardManager::IsMergeComboUnlocked()
{
	return PlayerManager::Level() >= PlayerLevelRequirementMergeCombo();
}

int32_t BoardManager::PlayerLevelRequirementMergeCombo()
{
	return hadrix::ABVariables::CANDY_MERGE_COMBO_PLAYER_LEVEL_REQUIREMENT;
}

void BoardManager::process_combo(BoardSocket* socket, int32_t level)
{
	if (IsMergeComboUnlocked()) start_coroutine(merge_combo_routine(socket, level), s_coroutine_merge_combo);
}

// Each merge restarts this routine, and with it the time-out. The counts belong to the whole combo.
engine::Routine BoardManager::merge_combo_routine(BoardSocket* socket, int32_t level)
{
	++s_merge_combo_length;
	s_merge_combo_candy_level = std::max(s_merge_combo_candy_level, level);
	s_seconds_remaining_merge_combo = MERGE_COMBO_TIMEOUT;
	while (s_seconds_remaining_merge_combo > 0) {
		co_await engine::next_frame;
		s_seconds_remaining_merge_combo -= engine::Loop::current().time().delta;
	}
	s_seconds_remaining_merge_combo = 0;
	// Reset before the event, so listeners find the counts at zero. Merges to levels 3, 5 and 4
	// give length 3 and highest 5.
	const int32_t length = std::exchange(s_merge_combo_length, 0);
	const int32_t highest = std::exchange(s_merge_combo_candy_level, 0);
	if (length >= MERGE_COMBO_MIN) on_merge_combo_ended_event(*socket, length, highest);
}

VisualEffectType BoardManager::get_combo_visual_effect_type_burst(int32_t combo_length)
{
	if (combo_length < MERGE_COMBO_MIN) return VisualEffectType::Invalid;
	// Lengths over 11 share the effect of 11. The offset is added to MergeCombo_02, so the enum's
	// combo values must be consecutive.
	const int32_t offset = std::min(combo_length, 11) - MERGE_COMBO_MIN;
	return VisualEffectType(int32_t(VisualEffectType::MergeCombo_02) + offset);
}

} // namespace game
