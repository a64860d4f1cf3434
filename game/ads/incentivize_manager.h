// Videos and offers that pay out.
#pragma once

#include "engine/core/event.h"
#include "game/app/manager_singleton.h"
#include "game/enums/candy_box_type.h"
#include "game/enums/incent_type.h"

namespace game {

class IncentivizeManager : public ManagerSingleton<IncentivizeManager> {
	COMPONENT(IncentivizeManager, ManagerSingleton<IncentivizeManager>)
	static void setup() {}
	static void show_offerwall(IncentType) {}
	static void show_incent_video(IncentType) {}
	static bool has_points(IncentType) { return false; }
	static inline engine::Event<IncentType, int32_t /*points*/> on_incent_complete_event;
	static inline engine::Event<IncentType> on_incent_displayed_event, on_incent_failed_event,
	    on_points_changed_event;
	static CandyBoxType get_candy_box_type() { return CandyBoxType::Default; } // of the next random box
};

} // namespace game
