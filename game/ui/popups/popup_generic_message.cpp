#include "game/ui/popups/popup_generic_message.h"

#include "engine/ui/label.h"

namespace game {

void PopupGenericMessage::show(const Arguments& arguments)
{
	if (arguments.size() < 2) return;
	invoke_show(QuibHelper::get_string(arguments, 0), QuibHelper::get_string(arguments, 1),
	            QuibHelper::get_string(arguments, 2), arguments);
}

static void set_message(const std::vector<engine::Ref<engine::UILabel>>& labels, const std::string& message)
{
	for (const auto& label : labels) {
		if (!label) continue;
		label->set_text(message);
		label->object().set_active(!message.empty());
	}
}

void PopupGenericMessage::invoke_show(const std::string& title, const std::string& message_00,
                                      const std::string& message_01, const Arguments& arguments)
{
	if (m_label_title) m_label_title->set_text(title);
	set_message(m_label_message_00, message_00);
	set_message(m_label_message_01, message_01);
	PopupBase::show(arguments);
}

} // namespace game
