// Two candies that are merging on the screen. On the board it has happened already.
#pragma once

#include "engine/core/living.h"
#include "engine/core/math.h"
#include "game/board/candy_merge_data.h"
#include "game/enums/candy_merge_state.h"

namespace game {

class WidgetBoardSocket;
class WidgetCandy;

struct ActiveCandyMerge {
	ActiveCandyMerge(const CandyMergeData& data, WidgetCandy* source, WidgetCandy* target,
	                 WidgetBoardSocket* socket);

	// False when a widget is gone or shows something else: then there is nothing left to animate.
	bool is_alive() const;
	static bool is_merging(const engine::Ref<WidgetCandy>& widget, const std::shared_ptr<Candy>& candy);

	CandyMergeData Data;
	engine::Ref<WidgetCandy> WidgetSource, WidgetTarget; // was dragged; onto this one
	engine::Ref<WidgetBoardSocket> SocketTarget;
	engine::Vec3 PositionStartSource, PositionStartTarget, ScaleStartSource, ScaleStartTarget;
	CandyMergeState State = CandyMergeState::Split;
	float TimeElapsed = 0; // in this state, with what the one before had too much
};

} // namespace game
