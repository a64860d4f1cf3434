#include "game/ui/base/screen_base.h"

#include "engine/ui/particle_system.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/ui_manager.h"

#include <utility>

namespace game {

void ScreenBase::on_show_start()
{
	UIBase::on_show_start();
	s_on_show_start_callback(*this);
}

void ScreenBase::pause_input(float seconds)
{
	constexpr float MOMENT = 0.6f; // seconds
	disable_input(this);
	enable_input(this, seconds + MOMENT);
}

void ScreenBase::add_listeners()
{
	UIBase::add_listeners();
	listen<&ScreenBase::on_logout_complete_listener>(hadrix::QVFacebookManager::on_logout_complete_event);
	listen<&ScreenBase::on_popup_dismiss_listener>(PopupBase::on_popup_dismiss_event);
}

void ScreenBase::on_main_unpause_listener()
{
	if (!IsInputDisabled() && !UIManager::IsPurchasePending()) wait_to_refresh_end_of_frame();
}

void ScreenBase::on_popup_dismiss_listener(PopupBase*)
{
	UIHelper::play(std::exchange(m_particles_playing, {}));
}

} // namespace game
