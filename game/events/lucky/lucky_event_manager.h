// Runs lucky events: instant rewards and short timed bonuses that arrive as boxes on the board.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/base/saved_time.h"
#include "game/enums/boost_source.h"
#include "game/enums/lucky_event_source.h"
#include "game/enums/lucky_event_type.h"
#include "game/events/lucky/lucky_event_definition.h"
#include "game/save/saved.h"
#include "game/util/ptr.h"

#include <optional>
#include <vector>

namespace game {

class LuckyEvent;
class LuckyEventBox;
class LuckyEventTimedEffect;
class ProductCandy;

// When the timer runs out, a definition becomes Pending(). The board places its box, the player opens it, and
// PopupLuckyEvent claims or declines the event, which schedules the next one. At most one timed event runs;
// popups and tutorials pause it.
class LuckyEventManager : public ManagerSingleton<LuckyEventManager> {
	COMPONENT(LuckyEventManager, ManagerSingleton<LuckyEventManager>)
	FIELDS(m_definitions, m_cooldown_min_coefficient, m_cooldown_min_limit, m_cooldown_max_coefficient,
	       m_cooldown_max_limit)

	using Definition = Ptr<LuckyEventDefinition>;
	using Box = Ptr<LuckyEventBox>;
	static constexpr float POLL_RATE = 0.5f; // seconds

	static void setup();
	static void refresh();
	static bool IsUnlocked();
	static int32_t PlayerLevelRequirement() { return s_player_level_requirement; } // the lowest of any kind
	static Definition get_definition(LuckyEventType type, bool is_deluxe);         // null if there is none

	// ---- Scheduling. Times are seconds on the game clock.
	static double TimeNextEvent() { return s_time_next_event; } // 0: never scheduled
	static double SecondsUntilNextEvent();
	static double get_random_cooldown(); // seconds; grows with the length of the session
	static void schedule_next_event();
	static void trigger_lucky_event(LuckyEventSource source); // sets Pending(), or else reschedules
	static const Definition& Pending() { return s_pending; }  // waits for the board to place its box
	static LuckyEventSource PendingSource() { return s_pending_source; }

	// ---- Choosing
	static Definition select_lucky_event(); // null while a timed event runs or a box is on the board
	static Definition get_definition_random();
	static bool is_available(const Definition& definition);
	static const Definition& DebugLuckyEvent() { return s_debug_lucky_event; } // taken by the next selection
	static void set_DebugLuckyEvent(Definition definition) { s_debug_lucky_event = std::move(definition); }

	// ---- Boxes. BoardManager calls these and assigns the sockets.
	static Box create_lucky_event_box(const Definition& definition, LuckyEventSource source);
	static Box get_lucky_event_box_at_socket(int32_t index);
	static Ptr<LuckyEvent> consume(const Box& box); // returns the box's event and destroys the box
	static void destroy(const Box& box);            // takes effect in the next frame
	static int32_t NumHexValuesLuckyEventBox();

	// ---- Events. A null event is ignored.
	static Ptr<LuckyEvent> create_lucky_event(const Box& box);
	static Ptr<LuckyEvent> create_lucky_event(const Definition& definition, LuckyEventSource source);
	static Ptr<LuckyEvent> create_lucky_event_random(LuckyEventSource source);
	static void claim(const Ptr<LuckyEvent>& lucky_event); // grants an instant event, starts a timed one
	static void decline(const Ptr<LuckyEvent>& lucky_event);
	static void drop(const Ptr<LuckyEvent>& lucky_event); // like decline(), but schedules no other event
	static void incent_video_successful(const Ptr<LuckyEvent>& lucky_event);

	// ---- Boosts on offer. A video is offered only where no product is.
	static BoostSource get_boost_source(const Ptr<LuckyEvent>& lucky_event);
	static bool is_available_product(LuckyEventType type, bool is_deluxe);
	static bool is_available_video(LuckyEventType type, bool is_deluxe);
	// T is LuckyEvent or LuckyEventDefinition.
	template<class T> static bool is_available_product(const Ptr<T>& of)
	{
		return of && is_available_product(of->LuckyEventType(), of->IsDeluxe());
	}
	template<class T> static bool is_available_video(const Ptr<T>& of)
	{
		return of && is_available_video(of->LuckyEventType(), of->IsDeluxe());
	}

	// ---- Limits on deluxe events
	static int32_t NumDeluxe() { return s_num_deluxe; } // claimed since the last daily reset
	static int32_t NumDeluxeRemaining();                // performs the daily reset if it is due
	static double TimeResetDeluxe() { return s_time_reset_deluxe; }
	static int32_t CooldownDeluxe() { return s_cooldown_deluxe; } // ordinary claims before the next one
	static bool IsOnCooldownDeluxe() { return CooldownDeluxe() > 0; }

	// ---- The timed event. Without one these return null, Invalid, 0 or false.
	static const Ptr<LuckyEventTimedEffect>& ActiveTimedEvent() { return s_active_timed_event; }
	static void set_ActiveTimedEvent(Ptr<LuckyEventTimedEffect> effect); // refuses an instant kind
	static LuckyEventType ActiveLuckyEventType();
	static double ActiveSecondsRemaining();
	static double ActiveInteractionCoefficient();
	static double ActiveInteractionCooldownMin();
	static double ActiveInteractionCooldownMax();
	static double ActiveInteractionCooldownRandom();
	static bool IsActive() { return bool(s_active_timed_event); } // running or paused
	static bool IsPaused();
	static bool is_active(LuckyEventType type);
	static double get_coefficient(LuckyEventType type); // 1 unless an event of that type is active
	static void pause_active_time_event();
	static void unpause_active_time_event();
	static void complete_lucky_event();

	static inline engine::Event<const Ptr<LuckyEvent>&> on_lucky_event_claimed_event;
	static inline engine::Event<const Ptr<LuckyEventTimedEffect>&> on_lucky_event_complete_event;
	static inline engine::Event<const Ptr<LuckyEventTimedEffect>&> on_lucky_event_paused_event;
	static inline engine::Event<const Ptr<LuckyEventTimedEffect>&> on_lucky_event_unpaused_event;

private:
	static void add_listeners();
	static void setup_definitions();
	static void cache_cooldown_values();
	static engine::Routine timer_routine();
	static bool return_opened_box();
	static void note_opened_event();
	static void on_lucky_event_box_created_listener();
	static void on_lineage_changed_listener();
	static void on_player_level_changed_listener(int32_t previous, int32_t level);
	static void on_candy_purchased(const ProductCandy& product);

	static inline std::vector<Definition> s_definitions; // copies of the authored ones, with remote values
	static inline std::optional<std::vector<LuckyEventType>> s_initial_lucky_events;
	static inline int32_t s_player_level_requirement = 0;
	static inline float s_cooldown_min = 0; // seconds
	static inline float s_cooldown_max = 0;
	static inline Definition s_pending;
	static inline LuckyEventSource s_pending_source = LuckyEventSource::Invalid;
	static inline Definition s_debug_lucky_event;
	static inline Ptr<LuckyEventTimedEffect> s_active_timed_event;
	static inline engine::RoutineSlot s_coroutine_timer;
	static inline engine::RoutineSlot s_wait_to_destroy_lucky_event_boxes;

	static constexpr double LONGEST_WAIT = 600; // seconds; two timed events and the cooldown take less
	static inline SavedTime s_time_next_event{"LuckyEventManager::TimeNextEvent", within(LONGEST_WAIT)};
	static inline Saved<int32_t> s_num_deluxe{"LuckyEventManager::NumDeluxe", 0, {.min = 0}};
	static inline SavedTime s_time_reset_deluxe{"LuckyEventManager::TimeResetDeluxe", by_next_reset};
	static inline Saved<int32_t> s_cooldown_deluxe{"LuckyEventManager::CooldownDeluxe", 0, {.min = 0}};

	// Opening a box uses it up, and its event is not saved. Every save therefore notes the kind and the paid
	// boost of an event that the player has not answered yet, and the next start brings its box back.
	static inline Ptr<LuckyEvent> s_opened_event;
	static inline Saved<LuckyEventType> s_opened_type{"LuckyEventManager::OpenedType",
	                                                  LuckyEventType::Invalid};
	static inline Saved<bool> s_is_opened_deluxe{"LuckyEventManager::IsOpenedDeluxe"};
	static inline Saved<BoostSource> s_paid_boost{"LuckyEventManager::PaidBoost", BoostSource::Invalid};

	std::vector<Definition> m_definitions;
	float m_cooldown_min_coefficient = 0; // seconds added for each whole minute of the session
	float m_cooldown_min_limit = 0;       // seconds
	float m_cooldown_max_coefficient = 0;
	float m_cooldown_max_limit = 0;
};

} // namespace game
