// Explains that the cloud save needs a Facebook login, and offers one.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupFacebookInfoCloudSave : public PopupBase {
	COMPONENT(PopupFacebookInfoCloudSave, PopupBase)
	ACTIONS(on_login_click)

	void on_login_click();

protected:
	void on_show_start() override;
};

} // namespace game
