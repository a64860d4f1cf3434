// Short notices on the screen for developers and testers.
#pragma once

#include "engine/core/component.h"
#include "framework/runtime/diagnostics/immediate_gui_helper.h"

#include <deque>
#include <optional>
#include <string>

namespace hadrix {

// Shows them one after another at the top of the screen: on a debug build, or with the testers' program.
class TextAlertDisplay : public engine::Component {
	COMPONENT(TextAlertDisplay, engine::Component)
	static constexpr float SECONDS = 3, FLASH_SECONDS = 0.25f;
	static constexpr engine::Color DEFAULT_COLOR{0.1f, 0.1f, 0.1f, 0.8f}; // behind the text

	static TextAlertDisplay& Instance(); // found or made; survives scene changes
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
	std::deque<Alert> m_alerts; // the first is shown
	float m_time = 0;           // how long
	ImmediateGuiHelper m_gui;
	static inline engine::Ref<TextAlertDisplay> s_instance;
};

} // namespace hadrix
