// Says why connecting to Facebook failed.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

// Shown with the text and the source; with fewer arguments it does not show.
class PopupFacebookDisconnected : public PopupBase {
	COMPONENT(PopupFacebookDisconnected, PopupBase)
	FIELDS(m_label_error)

	void show(const Arguments& arguments) override;

private:
	void invoke_show(const std::string& error_message, const Arguments& arguments);

	Label m_label_error;
};

} // namespace game
