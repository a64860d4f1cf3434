// Base of all popups.
#pragma once

#include "game/ui/base/ui_base.h"

namespace game {

class WidgetButton;

// Lies on the popup manager's stack above the current screen, with a dimmer behind it.
class PopupBase : public UIBase {
	COMPONENT(PopupBase, UIBase)
	FIELDS(m_widgets_button_dismiss)

	static inline engine::Event<PopupBase*> on_popup_show_event;    // when complete
	static inline engine::Event<PopupBase*> on_popup_dismiss_event; // when complete
	// Sets the callback run at the start of every show; PopupManager uses it to stack the popup.
	static void register_on_show(std::function<void(PopupBase&)> callback)
	{
		s_on_show_start_callback = std::move(callback);
	}

	engine::SceneObject* TransformButtonDismiss() const; // the active dismiss button's object
	virtual bool IsDisssButtonRequired() const { return true; }
	virtual void purchase() {} // buys the product that the popup offers

	// These also dismiss the popup, so that it does not cover the video or offer.
	void on_offerwall_click() override;
	void on_watch_video_click() override;

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_tombstone() override;
	void on_disable() override;
	void send_events_on_show() override { on_popup_show_event(this); }
	void send_events_on_dismiss() override { on_popup_dismiss_event(this); }

	std::vector<engine::Ref<WidgetButton>> m_widgets_button_dismiss;

private:
	engine::Routine wait_for_calm_routine();

	static inline std::function<void(PopupBase&)> s_on_show_start_callback; // must be set before a show
	engine::RoutineSlot m_coroutine_calm;
};

} // namespace game
