// A popup with a title and a message or two.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

// Takes its texts as arguments in this order: title, first message, second message. An empty message takes up
// no space.
class PopupGenericMessage : public PopupBase {
	COMPONENT(PopupGenericMessage, PopupBase)
	FIELDS(m_label_title, m_label_message_00, m_label_message_01)

	UISource UISourceDismiss() const override { return UISource::PopupGenericMessageButtonDismiss; }
	void show(const Arguments& arguments) override;

protected:
	void invoke_show(const std::string& title, const std::string& message_00, const std::string& message_01,
	                 const Arguments& arguments);

private:
	Label m_label_title;
	Labels m_label_message_00;
	Labels m_label_message_01;
};

} // namespace game
