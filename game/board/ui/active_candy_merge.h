// State of a merge animation. BoardManager has already merged the candies.
#pragma once

#include "engine/objects/living.h"
#include "engine/values/math.h"
#include "game/board/candy_merge_data.h"
#include "game/enums/candy_merge_state.h"
#include "game/util/ptr.h"

namespace game {

class WidgetBoardSocket;
class WidgetCandy;

struct ActiveCandyMerge {
	ActiveCandyMerge(const CandyMergeData& data, WidgetCandy* source, WidgetCandy* target,
	                 WidgetBoardSocket* socket);

	// Returns false if either widget is destroyed or shows another candy, leaving nothing to animate.
	bool is_alive() const;
	static bool is_merging(const engine::Ref<WidgetCandy>& widget, const Ptr<Candy>& candy);

	CandyMergeData Data;
	engine::Ref<WidgetCandy> WidgetSource; // the dragged candy
	engine::Ref<WidgetCandy> WidgetTarget; // the candy it was dropped on
	engine::Ref<WidgetBoardSocket> SocketTarget;
	engine::Vec3 PositionStartSource;
	engine::Vec3 PositionStartTarget;
	engine::Vec3 ScaleStartSource;
	engine::Vec3 ScaleStartTarget;
	CandyMergeState State = CandyMergeState::Split;
	float TimeElapsed = 0; // seconds in this state, including the previous state's overshoot
};

} // namespace game
