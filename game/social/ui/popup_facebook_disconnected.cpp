/*
 * Writes the error text, taken from the first argument, into the label before the base popup
 * shows, and passes the full argument list on to the base.
 */
#include "game/social/ui/popup_facebook_disconnected.h"

#include "engine/ui/label.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

void PopupFacebookDisconnected::show(const Arguments& arguments)
{
	if (arguments.size() > 1) invoke_show(QuibHelper::get_string(arguments, 0), arguments);
}

void PopupFacebookDisconnected::invoke_show(const std::string& error_message, const Arguments& arguments)
{
	UIHelper::set_value(m_label_error, error_message);
	PopupBase::show(arguments);
}

} // namespace game
