// A toast that shows a text and an icon given by the caller.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace engine {
class UISprite;
}

namespace game {

// Relevant while its label has a text, so the template must leave the label empty. The text goes once it was
// shown to the end or tapped; a message that the toaster interrupts returns.
class ToastMessage : public ToastBase {
	COMPONENT(ToastMessage, ToastBase)
	FIELDS(m_icon, m_message)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastMessage::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	// Shows the message for `wait_duration` seconds, or for the authored time if that is 0 or less. An empty
	// `sprite_name` keeps the current icon.
	void request(const std::string& message, float wait_duration, const std::string& sprite_name);

protected:
	void send_events_on_dismiss() override;

private:
	engine::Ref<engine::UISprite> m_icon;
	Label m_message;
};

} // namespace game
