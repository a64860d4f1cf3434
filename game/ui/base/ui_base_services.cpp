// Services of UIBase: tweens, occlusion, and the buttons that many pieces share.
#include "engine/content/texts.h"
#include "engine/motion/tween.h"
#include "engine/ui/panel.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/enums/ui_source.h"
#include "game/qa/gameplay_automation.h"
#include "game/social/facebook_reward_manager.h"
#include "game/social/ui/popup_facebook_connecting.h"
#include "game/social/ui/popup_facebook_info.h"
#include "game/social/ui/popup_facebook_limit_reached.h"
#include "game/social/ui/screen_facebook_inbox.h"
#include "game/social/ui/screen_facebook_request.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_no_internet.h"
#include "game/util/class_tests.h"

#include <algorithm>

namespace game {

using hadrix::NetworkStateManager;
using hadrix::QVFacebookManager;

bool UIBase::is_requested(CurrencyType type) const
{
	switch (type) {
	case CurrencyType::Premium: return m_pull_currency_premium;
	case CurrencyType::Soft: return m_pull_currency_soft;
	case CurrencyType::Treat: return m_pull_currency_treat;
	case CurrencyType::XP: return m_pull_currency_xp;
	default: return false;
	}
}

UIBase::Tweens UIBase::get_tweens(TweenType type)
{
	if (type == TweenType::Show) return m_tweens_show;
	Tweens found;
	for (engine::Tween* const tween : object().all_in_children<engine::Tween>())
		if (type != TweenType::Misc || std::ranges::find(m_tweens_show, tween) == m_tweens_show.end())
			found.emplace_back(tween);
	return found;
}

// ---- Who covers whom

const std::vector<engine::Ref<engine::UIPanel>>& UIBase::panels()
{
	if (m_panels.empty())
		for (engine::UIPanel* const panel : object().all_in_children<engine::UIPanel>())
			m_panels.emplace_back(panel);
	return m_panels;
}

int32_t UIBase::get_panel_depth_max() { return UIHelper::get_depth_max(panels()); }
int32_t UIBase::get_panel_depth_min() { return UIHelper::get_depth_min(panels()); }

bool UIBase::is_occluded(UIBase* other)
{
	if (!other || other == this || other->IsDismissInProgress() || !IsIdle()) return false;
	return get_panel_depth_max() < other->get_panel_depth_max();
}

bool UIBase::is_occluded_by_popup() { return is_occluded(PopupManager::get_active()); }
bool UIBase::is_occluded_by_screen() { return is_occluded(ScreenManager::get_active()); }
bool UIBase::is_occluded_by_tutorial() { return is_occluded(TutorialManager::get_active()); }
bool UIBase::is_occluded_by_any()
{
	return is_occluded_by_popup() || is_occluded_by_screen() || is_occluded_by_tutorial();
}

// Tests against the active popup, screen or tutorial step, depending on which of them the class is.
bool UIBase::is_occluded_by_class(std::string_view class_name)
{
	if (QuibHelper::is_assignable(class_name, CLASS_NAME_POPUP)) return is_occluded_by_popup();
	if (QuibHelper::is_assignable(class_name, CLASS_NAME_SCREEN)) return is_occluded_by_screen();
	if (QuibHelper::is_assignable(class_name, CLASS_NAME_TUTORIAL)) return is_occluded_by_tutorial();
	return false;
}

// ---- Videos, offers and purchases

void UIBase::on_offerwall_click_incent(game::IncentType type)
{
	UIManager::show_incent(this, type);
	on_offerwall_click_event(this, type);
}

// The button is grey while videos load, or until the next ones are due. Without a connection it is not: a tap
// on it then says what is missing.
void UIBase::on_watch_video_unavailable_click()
{
	show_flyoff_text(engine::Texts::get("ERROR_LOCKED"),
	                 get_widget_button("on_watch_video_unavailable_click"));
}

void UIBase::on_watch_video_click_incent(game::IncentType type)
{
	UIManager::show_incent(this, type);
	on_watch_video_click_event(this, type);
}

void UIBase::on_purchase_complete(ProductBase* /*product*/, bool /*is_success*/)
{
	if (object().active_in_hierarchy()) wait_to_refresh(0.1f);
}

// ---- Friends

static bool show_no_internet(UISource source)
{
	if (NetworkStateManager::isConnected()) return false;
	PopupManager::show<PopupNoInternet>({source});
	return true;
}

void UIBase::on_facebook_connect_click()
{
	constexpr UISource SOURCE = UISource::UIBaseButtonFacebookConnect;
	if (GameplayAutomation::IsActive() || show_no_internet(SOURCE)) return;
	if (QVFacebookManager::IsInitialized()) PopupManager::show<PopupFacebookConnecting>({SOURCE});
}

void UIBase::on_facebook_inbox_click()
{
	constexpr UISource SOURCE = UISource::UIBaseButtonFacebookInbox;
	if (show_no_internet(SOURCE)) return;
	if (QVFacebookManager::IsLoggedIn())
		ScreenManager::show<ScreenFacebookInbox>({SOURCE});
	else
		PopupManager::show<PopupFacebookInfo>({SOURCE});
}

void UIBase::show_facebook_request(CurrencyType type)
{
	constexpr UISource SOURCE = UISource::UIBaseButtonFacebookRequest;
	if (show_no_internet(SOURCE)) return;
	if (!QVFacebookManager::IsLoggedIn())
		PopupManager::show<PopupFacebookInfo>({SOURCE});
	else if (FacebookRewardManager::can_send_requests(std::string(engine::name_of(type))))
		ScreenManager::show<ScreenFacebookRequest>({type, SOURCE});
	else
		PopupManager::show<PopupFacebookLimitReached>({false, SOURCE});
}

} // namespace game
