// Offers to log in to Facebook, or to log out.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupFacebookInfo : public PopupBase {
	COMPONENT(PopupFacebookInfo, PopupBase)
	FIELDS(m_display_login, m_display_logout)
	ACTIONS(on_login_click, on_logout_click)

	void on_login_click();
	void on_logout_click();

protected:
	void on_show_start() override;

private:
	engine::Ref<engine::SceneObject> m_display_login;
	engine::Ref<engine::SceneObject> m_display_logout;
};

} // namespace game
