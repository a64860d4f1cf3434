#include "game/habitat_ui/habitat/widget_animal_feed_boost.h"

#include "engine/motion/tween.h"
#include "game/animals/animal.h"
#include "game/ui/helpers/ui_helper_motion.h"

#include <algorithm>

namespace game {

double WidgetAnimalFeedBoost::SecondsRemaining() const
{
	return m_animal ? m_animal->SecondsRemainingFeedBoost() + m_seconds_preview : 0;
}

void WidgetAnimalFeedBoost::populate(Ptr<game::Animal> animal)
{
	m_animal = std::move(animal);
	if (SecondsRemaining() <= 0 && !m_is_persistent) return dismiss();
	set_preview(0);
	show();
}

void WidgetAnimalFeedBoost::set_preview(double seconds)
{
	m_seconds_preview = std::max(0.0, seconds);
	if (is_enabled() && !IsDismissInProgress()) start_coroutines();
}

void WidgetAnimalFeedBoost::start_coroutines()
{
	WidgetBase::start_coroutines();
	start_timer(m_lable_timer);
	start_coroutine(blink_routine(), m_coroutine_blink);
}

void WidgetAnimalFeedBoost::on_disable()
{
	WidgetBase::on_disable();
	m_seconds_preview = 0;
}

void WidgetAnimalFeedBoost::reset_blinking()
{
	for (const auto& tween : {m_tween_fast, m_tween_slow}) {
		UIHelper::reset(tween, /*is_relative=*/false);
		UIHelper::stop(tween);
	}
}

engine::Routine WidgetAnimalFeedBoost::blink_routine()
{
	reset_blinking();
	co_await engine::after(SecondsRemaining() - m_threshold_slow);
	while (SecondsRemaining() > 0) {
		if (SecondsRemaining() > m_threshold_slow) {
			co_await engine::after(1);
			continue;
		}
		const bool is_slow = SecondsRemaining() > m_threshold_fast;
		const engine::Ref<engine::Tween> tween = is_slow ? m_tween_slow : m_tween_fast;
		UIHelper::stop(is_slow ? m_tween_fast : m_tween_slow);
		if (tween && !tween->is_playing()) UIHelper::play(tween);
		do co_await engine::next_frame;
		while (tween && tween->is_playing());
	}
	reset_blinking();
	if (!m_is_persistent) dismiss();
}

void WidgetAnimalFeedBoost::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetAnimalFeedBoost::on_animal_feed_listener>(game::Animal::on_animal_feed_event);
}

void WidgetAnimalFeedBoost::on_animal_feed_listener(const Ptr<game::Animal>& animal, const Ptr<Candy>&)
{
	if (animal == m_animal && is_enabled()) start_coroutine(blink_routine(), m_coroutine_blink);
}

} // namespace game
