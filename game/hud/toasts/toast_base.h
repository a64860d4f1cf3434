// Base of the short notices at the edge of the screen.
#pragma once

#include "game/enums/invalid_member.h"
#include "game/enums/toast_side.h"
#include "game/ui/base/widget_base.h"

#include <string>

namespace game {

enum class UISource : int32_t;

// Slides in, stays for SecondsActive() while it is relevant, then slides out. The time of dismissal is saved,
// because some toasts have a cooldown before they may be shown again.
class ToastBase : public WidgetBase {
	COMPONENT(ToastBase, WidgetBase)
	FIELDS(m_priority, m_side, m_dismiss_by_popup, m_dismiss_on_click, m_ignore_cooldown,
	       m_flyoff_destination, m_flyoff_origin, m_seconds_active, m_seconds_cooldown)
	ACTIONS(on_click, on_pause_tweens_finished)

	// A toast shown for less than this many seconds gets no cooldown.
	static constexpr double COOLDOWN_THRESHOLD = 2;
	static constexpr int32_t PRIORITY_ULTRA = INT32_MAX;
	static inline engine::Event<ToastBase*> on_toast_click_event;
	static inline engine::Event<ToastBase*> on_toast_tweens_show_event;
	static inline engine::Event<ToastBase*> on_toast_tweens_dismiss_event;

	bool IsCustomNamed() const override { return true; }
	virtual std::string SaveKeyTimeDismissed() const = 0; // toasts with the same key share a cooldown
	virtual bool is_relevant() = 0;                       // whether the toast has anything to show
	virtual int32_t get_priority() const { return m_priority; }
	virtual float SecondsActive() const { return m_seconds_active; }
	virtual void on_click();
	virtual void setup() { m_current_priority = get_priority(); } // called when the toaster registers it
	virtual void on_pause_tweens_finished() { object().set_active(false); } // for authored tweens

	ToastSide Side() const { return m_side; }
	int32_t Priority() const { return m_current_priority; }
	// Lasts until the toast is dismissed.
	void set_Priority(int32_t priority) { m_current_priority = priority; }
	void set_to_ultra_priority() { m_current_priority = PRIORITY_ULTRA; }
	UISource DismissSource() const { return m_dismiss_source; }
	void set_DismissSource(UISource source) { m_dismiss_source = source; }
	double TimeShown() const { return m_time_shown; }
	void set_TimeShown(double time) { m_time_shown = time; }
	double TimeDismissed() const;
	void set_TimeDismissed(double time);
	bool DismissByPopup() const { return m_dismiss_by_popup; }
	bool IgnoreCooldown() const { return m_ignore_cooldown; }
	bool IsOnCooldown() const;
	float RemainingWait() const { return m_remaining_wait; } // seconds; 0 when not counting down
	engine::Ref<engine::SceneObject> FlyoffDestination() const { return m_flyoff_destination; }
	engine::Ref<engine::SceneObject> FlyoffOrigin() const { return m_flyoff_origin; }

	using WidgetBase::dismiss;
	void dismiss(UISource source);
	void set_show_tween_delay(float delay);
	void disable_tweens();
	void start_waiting();

protected:
	void on_wake() override;
	void on_enable() override;
	void on_disable() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	float play_tweens_show(bool is_skipped) override;
	void send_events_on_show() override;
	void send_events_on_dismiss() override;
	virtual void on_wait() {} // called every half second of the countdown

	float m_remaining_wait = 0;

private:
	engine::Routine wait();

	int32_t m_priority = 0;
	int32_t m_current_priority = 0;
	ToastSide m_side = ToastSide::Invalid;
	bool m_dismiss_by_popup = true;
	bool m_dismiss_on_click = true;
	bool m_ignore_cooldown = false;
	engine::Ref<engine::SceneObject> m_flyoff_destination;
	engine::Ref<engine::SceneObject> m_flyoff_origin;
	float m_seconds_active = 0;
	float m_seconds_cooldown = 0;
	UISource m_dismiss_source = INVALID_MEMBER<game::UISource>;
	double m_time_shown = 0;
	engine::Rect m_place; // where it stood when its dismissal began, in screen points
	engine::RoutineSlot m_coroutine_wait;
};

} // namespace game
