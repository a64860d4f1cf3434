// Runs lucky events: instant rewards and short timed bonuses.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/lucky_event_source.h"
#include "game/enums/lucky_event_type.h"

namespace game {

class LuckyEvent;
class LuckyEventBox;
class LuckyEventDefinition;
class LuckyEventTimedEffect;

// Placeholder: spawning, claiming and timing lucky events are not implemented.
class LuckyEventManager : public ManagerSingleton<LuckyEventManager> {
	COMPONENT(LuckyEventManager, ManagerSingleton<LuckyEventManager>)
	static void setup() {}
	static void refresh() {}
	static bool IsActive() { return false; } // true while a timed event is running or paused
	static bool IsPaused() { return false; }
	static void pause_active_time_event() {}
	static void unpause_active_time_event() {}
	static inline engine::Event<const std::shared_ptr<LuckyEventTimedEffect>&> on_lucky_event_complete_event;
	static inline engine::Event<const std::shared_ptr<LuckyEventTimedEffect>&> on_lucky_event_paused_event;
	static inline engine::Event<const std::shared_ptr<LuckyEventTimedEffect>&> on_lucky_event_unpaused_event;
	static inline engine::Event<const std::shared_ptr<LuckyEvent>&> on_lucky_event_claimed_event;

	static bool is_active(LuckyEventType) { return false; }
	static LuckyEventType ActiveLuckyEventType() { return LuckyEventType::Invalid; }
	static float ActiveInteractionCooldownMin() { return 0; } // seconds
	static float ActiveInteractionCooldownRandom() { return 0; }
	static std::shared_ptr<LuckyEventDefinition> Pending() { return {}; }
	static LuckyEventSource PendingSource() { return LuckyEventSource::Invalid; }

	using Box = std::shared_ptr<LuckyEventBox>;
	static Box create_lucky_event_box(const std::shared_ptr<LuckyEventDefinition>&, LuckyEventSource)
	{
		return {};
	}
	static Box get_lucky_event_box_at_socket(int32_t /*index*/) { return {}; }
	static std::shared_ptr<LuckyEvent> consume(const Box&) { return {}; }
	static void destroy(const Box&) {}
	static std::shared_ptr<LuckyEventTimedEffect> ActiveTimedEvent() { return {}; }
	static int32_t PlayerLevelRequirement() { return INT32_MAX; } // Placeholder: no level unlocks it.
	static double get_coefficient(LuckyEventType) { return 1; }
};

} // namespace game
