// Short notices on the screen for developers and testers.
#pragma once

#include "engine/objects/component.h"
#include "framework/runtime/diagnostics/immediate_gui_helper.h"

#include <deque>
#include <optional>
#include <string>

namespace hadrix {

// Shows alerts one at a time at the top of the screen, in debug builds or when the QA toolkit is available.
class TextAlertDisplay : public engine::Component {
	COMPONENT(TextAlertDisplay, engine::Component)
	static constexpr float SECONDS = 3;
	static constexpr float FLASH_SECONDS = 0.25f;
	static constexpr engine::Color DEFAULT_COLOR{0.1f, 0.1f, 0.1f, 0.8f}; // background colour

	static TextAlertDisplay& Instance(); // created on first use; survives scene changes
	static void initialize() { Instance(); }
	static bool IsEnabled();

	void display_debug_alert(const std::string& text, bool flashing = false,
	                         std::optional<engine::Color> color = {});

protected:
	void on_late_frame(float delta) override;

private:
	struct Alert {
		std::string text;
		bool flashing;
		engine::Color color;
	};
	std::deque<Alert> m_alerts; // the front alert is on screen
	float m_time = 0;           // seconds that the front alert has been shown
	ImmediateGuiHelper m_gui;
	static inline engine::Ref<TextAlertDisplay> s_instance;
};

} // namespace hadrix
