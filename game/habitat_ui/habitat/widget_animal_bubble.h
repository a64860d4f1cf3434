// The bubble in which an animal asks for a candy.
#pragma once

#include "game/base/saved_time.h"
#include "game/habitat_ui/habitat/widget_animal_overlay.h"

namespace game {

class Candy;
class CandyDefinition;
class TweenController;
class WidgetCandyInfo;

// Names one candy, optionally after a roll of random ones like a slot machine's. When the last bubble goes, a
// cooldown starts during which the habitat screen offers no feed hint.
class WidgetAnimalBubble : public WidgetAnimalOverlay {
	COMPONENT(WidgetAnimalBubble, WidgetAnimalOverlay)
	FIELDS(m_widgets_candy_info, m_random_min, m_random_max, m_tween_delay, m_tween_controller_compelte)

	static constexpr double COOLDOWN = 3; // seconds
	static constexpr const char* SAVE_KEY_TIME_AVAILABLE = "WidgetMapAnimalBubble::TimeAvailable";

	static inline engine::Event<WidgetAnimalBubble*> on_widget_animal_bubble_show_event;
	static inline engine::Event<WidgetAnimalBubble*> on_widget_animal_bubble_dismiss_event;

	// True if a shown bubble asks for this kind of candy.
	static bool is_active(const Ptr<Candy>& candy);
	static bool is_active(const Ptr<game::CandyDefinition>& definition);
	static double TimeAvailable() { return s_time_available; } // On the game clock.
	static double SecondsRemaining();
	static bool IsOnCooldown() { return SecondsRemaining() > 0; }

	using WidgetAnimalOverlay::populate;
	void populate(Ptr<game::CandyDefinition> definition); // Shows it; null dismisses it.
	const Ptr<game::CandyDefinition>& CandyDefinition() const { return m_candy_definition; }
	void show_random_candy(); // The bubble dismisses itself after the roll.
	bool IsPlayingRandom() const { return bool(m_coroutine_random); }
	void return_to_pool(bool send_to_recycling) override;

protected:
	void add_listeners() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	void send_events_on_show() override { on_widget_animal_bubble_show_event(this); }
	void send_events_on_dismiss() override { on_widget_animal_bubble_dismiss_event(this); }

private:
	std::vector<Ptr<game::CandyDefinition>> draw_candies() const;
	engine::Routine random_routine();
	void on_dismiss_listener() { dismiss(); }

	static inline std::vector<engine::Ref<WidgetAnimalBubble>> s_widgets; // Those that are shown.
	static inline SavedTime s_time_available{SAVE_KEY_TIME_AVAILABLE, within(COOLDOWN)};

	List<WidgetCandyInfo> m_widgets_candy_info; // Two, so that a roll ends on card 0.
	int32_t m_random_min = 0;                   // Random candies in a roll.
	int32_t m_random_max = 0;
	float m_tween_delay = 0; // Seconds that each of them stays.
	engine::Ref<TweenController> m_tween_controller_compelte;

	Ptr<game::CandyDefinition> m_candy_definition;
	engine::RoutineSlot m_coroutine_random;
};

} // namespace game
