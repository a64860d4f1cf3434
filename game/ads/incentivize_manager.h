// Offerwalls and rewarded videos.
#pragma once

#include "engine/core/event.h"
#include "game/enums/candy_box_type.h"
#include "game/enums/incent_type.h"

namespace game {

class IncentivizeManager {
public:
	static inline engine::Event<IncentType, int32_t /*points*/> on_incent_complete_event;
	static CandyBoxType get_candy_box_type() { return CandyBoxType::Default; } // of the next random box
};

} // namespace game
