#include "game/hud/toasts/toast_base.h"

#include "engine/motion/tween.h"
#include "engine/ui/touch/late_taps.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/enums/ui_source.h"
#include "game/fx/sound/sound_manager.h"
#include "game/ui/helpers/ui_helper_places.h"
#include "game/ui/managers/ui_manager.h"

#include <algorithm>

namespace game {

double ToastBase::TimeDismissed() const { return SavedTime{SaveKeyTimeDismissed(), in_past}; }
void ToastBase::set_TimeDismissed(double time) { SavedTime{SaveKeyTimeDismissed(), in_past} = time; }

bool ToastBase::IsOnCooldown() const
{
	const double dismissed = TimeDismissed();
	if (m_seconds_cooldown <= 0 || dismissed == 0) return false;
	if (m_time_shown > 0 && dismissed - m_time_shown < COOLDOWN_THRESHOLD) return false;
	return Main::CurrentTime() - dismissed < m_seconds_cooldown;
}

void ToastBase::on_click()
{
	if ((IsIdle() && m_dismiss_on_click) || !is_relevant()) dismiss(UISource::ToastBaseTap);
	on_toast_click_event(this);
}

void ToastBase::dismiss(UISource source)
{
	m_dismiss_source = source;
	WidgetBase::dismiss();
}

void ToastBase::set_show_tween_delay(float delay)
{
	for (const auto& tween : m_tweens_show)
		if (tween) tween->set_delay(delay);
}

void ToastBase::disable_tweens()
{
	for (const auto& tweens : {m_tweens_dismiss, m_tweens_show})
		for (const auto& tween : tweens)
			if (tween) tween->stop();
}

// ---- Coming and going -----------------------------------------------------------

void ToastBase::on_wake()
{
	WidgetBase::on_wake();
	if (m_current_priority != PRIORITY_ULTRA) m_current_priority = get_priority();
}

void ToastBase::on_enable()
{
	WidgetBase::on_enable();
	disable_tweens();
}

void ToastBase::on_disable()
{
	WidgetBase::on_disable();
	disable_tweens();
	m_remaining_wait = 0;
}

void ToastBase::on_show_start()
{
	WidgetBase::on_show_start();
	m_dismiss_source = UISource::Invalid;
	m_time_shown = Main::CurrentTime();
	start_waiting();
}

float ToastBase::play_tweens_show(bool is_skipped)
{
	SoundManager::play_sound(SoundType::UIToastShow, 0, 1);
	return WidgetBase::play_tweens_show(is_skipped);
}

void ToastBase::on_dismiss_start()
{
	const engine::Bounds place = UIHelper::get_bounds_2D(object().get<engine::Collider>().get());
	m_place = {place.min().x, place.min().y, place.size.x, place.size.y};
	WidgetBase::on_dismiss_start();
	m_current_priority = get_priority();
	set_TimeDismissed(Main::CurrentTime());
	m_remaining_wait = 0;
}

void ToastBase::send_events_on_show()
{
	WidgetBase::send_events_on_show();
	on_toast_tweens_show_event(this);
}

void ToastBase::send_events_on_dismiss()
{
	WidgetBase::send_events_on_dismiss();
	if (m_dismiss_source == UISource::ToastBaseTimeOut) engine::ignore_late_taps(m_place);
	on_toast_tweens_dismiss_event(this);
}

// ---- Waiting --------------------------------------------------------------------

void ToastBase::start_waiting()
{
	m_remaining_wait = SecondsActive();
	start_coroutine(wait(), m_coroutine_wait);
}

engine::Routine ToastBase::wait()
{
	while (m_remaining_wait > 0) {
		co_await UIManager::WAIT_FOR_TIMER;
		m_remaining_wait = is_relevant() ? std::max(0.f, m_remaining_wait - 0.5f) : 0;
		on_wait();
	}
	dismiss(UISource::ToastBaseTimeOut);
}

} // namespace game
