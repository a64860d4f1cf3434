#include "game/hud/toasts/toast_message.h"

#include "engine/ui/label.h"
#include "game/enums/ui_source.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_looks.h"

namespace game {

bool ToastMessage::is_relevant() { return m_message && !m_message->text().empty(); }

void ToastMessage::request(const std::string& message, float wait_duration, const std::string& sprite_name)
{
	UIHelper::set_value(m_message, message);
	if (!sprite_name.empty()) UIHelper::set_sprite({m_icon}, sprite_name);
	show();
	if (IsDismissInProgress() || !object().active_in_hierarchy()) return;
	m_remaining_wait = wait_duration > 0 ? wait_duration : SecondsActive();
}

void ToastMessage::send_events_on_dismiss()
{
	if (DismissSource() == UISource::ToastBaseTap || DismissSource() == UISource::ToastBaseTimeOut)
		UIHelper::set_value(m_message, std::string());
	ToastBase::send_events_on_dismiss();
}

} // namespace game
