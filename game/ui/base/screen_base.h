// Base of all full screens.
#pragma once

#include "game/ui/base/ui_base.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class PopupBase;

class ScreenBase : public UIBase {
	COMPONENT(ScreenBase, UIBase)
	FIELDS(m_dismiss_all_popups, m_widget_board_overlay)

	static inline engine::Event<ScreenBase*> on_screen_show_event;    // when complete
	static inline engine::Event<ScreenBase*> on_screen_dismiss_event; // when complete
	// Sets the callback run at the start of every show; ScreenManager uses it to stack the screen.
	static void register_on_show(std::function<void(ScreenBase&)> callback)
	{
		s_on_show_start_callback = std::move(callback);
	}

	bool DismissAllPopups() const { return m_dismiss_all_popups; } // whether showing it closes all popups
	bool IsWidgetBoardOverlaid() const { return m_widget_board_overlay; } // whether it dims the board

protected:
	// Takes no input until a way out, such as "Tap to go on", has stood for a moment; call it when that
	// begins to appear, which takes `seconds`. A player who still taps quickly would otherwise leave at once.
	void pause_input(float seconds = 0);

	void on_show_start() override;
	void send_events_on_show() override { on_screen_show_event(this); }
	void send_events_on_dismiss() override { on_screen_dismiss_event(this); }
	void add_listeners() override;
	void on_main_unpause_listener() override;
	virtual void on_popup_dismiss_listener(PopupBase* popup);

	std::vector<engine::Ref<engine::ParticleSystem>> m_particles_playing; // restarted when a popup closes

private:
	void on_logout_complete_listener() { wait_to_refresh_end_of_frame(); }

	static inline std::function<void(ScreenBase&)> s_on_show_start_callback; // must be set before a show
	bool m_dismiss_all_popups = true;
	bool m_widget_board_overlay = false;
};

} // namespace game
