#include "game/ui/managers/pending_popups.h"

#include "game/ads/ui/popup_offerwall.h"
#include "game/ads/ui/popup_video_event_state.h"
#include "game/ads/ui/popup_video_incent.h"
#include "game/ads/ui/popup_video_not_ready.h"
#include "game/cloud/ui/popup_cloud_patch.h"
#include "game/cloud/ui/popup_cloud_save_restore.h"
#include "game/economy/ui/popup_currency_premium_refund.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/events/festival/ui/popup_festival_state.h"
#include "game/events/lucky/ui/popup_lucky_event.h"
#include "game/events/tournament/ui/popup_tournament_state.h"
#include "game/hud/screens/popup_new_content.h"
#include "game/hud/screens/popup_version_available.h"
#include "game/hud/screens/popup_version_updated.h"
#include "game/rewards/daily/popup_daily_reward.h"
#include "game/rewards/ui/popup_reward.h"
#include "game/shop/ui/popups/popup_currency_premium_sale.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_collect.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/shop/ui/popups/popup_product_coupon.h"
#include "game/tutorials/notifications/popup_notification_reward_currency_premium.h"
#include "game/tutorials/notifications/popup_notifications_reminder.h"
#include "game/ui/downloads/popup_asset_bundle.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"

#include <span>
#include <stdexcept>
#include <string>

namespace game {

namespace {

struct Row {
	PendingPopups::Group group;
	std::string_view class_name;
	PendingPopups::ShowIfPending show_if_pending = nullptr;
	bool is_pending = false;
};

// In order of priority.
std::span<Row> rows()
{
	using enum PendingPopups::Group;
	static Row s_rows[] = {
	    {Anytime, PopupAssetBundle::CLASS_NAME},
	    {Anytime, PopupVersionUpdated::CLASS_NAME},
	    {Anytime, PopupReward::CLASS_NAME},
	    {Anytime, PopupNotEnoughCurrencyPremium::CLASS_NAME},
	    {Anytime, PopupVideoNotReady::CLASS_NAME},
	    {Anytime, PopupOfferwall::CLASS_NAME},
	    {HomeScreen, PopupWelcomeBack::CLASS_NAME},
	    {HomeScreen, PopupNewContent::CLASS_NAME},
	    {HomeScreen, PopupDailyReward::CLASS_NAME},
	    {HomeScreen, PopupCloudPatch::CLASS_NAME},
	    {HomeScreen, PopupCloudSaveRestore::CLASS_NAME},
	    {HomeScreen, PopupCurrencyPremiumRefund::CLASS_NAME},
	    {HomeScreen, PopupCurrencyPremiumSubscriptionCollect::CLASS_NAME},
	    {HomeScreen, PopupVersionAvailable::CLASS_NAME},
	    {HomeScreen, PopupFestivalState::CLASS_NAME},
	    {HomeScreen, PopupTournamentState::CLASS_NAME},
	    {HomeScreen, PopupVideoEventState::CLASS_NAME},
	    {HomeScreen, PopupNotificationRewardCurrencyPremium::CLASS_NAME},
	    {HomeScreen, PopupNotificationsReminder::CLASS_NAME},
	    {HomeScreen, PopupLuckyEvent::CLASS_NAME},
	    {HomeScreen, PopupProfitBoost::CLASS_NAME},
	    {CalmBoard, PopupCurrencyPremiumSale::CLASS_NAME},
	    {CalmBoard, PopupVideoIncent::CLASS_NAME},
	    {CalmBoard, PopupVideoVIP::CLASS_NAME},
	    {CalmBoard, PopupProductCoupon::CLASS_NAME},
	};
	return s_rows;
}

Row& row(std::string_view class_name)
{
	for (Row& row : rows())
		if (row.class_name == class_name) return row;
	throw std::out_of_range(std::string(class_name) + " is not a pending popup");
}

bool show(Row& row, UISource source)
{
	if (row.show_if_pending) return row.show_if_pending(source);
	if (!row.is_pending || !UITemplateManager::has_template(row.class_name)) return false;
	row.is_pending = false;
	PopupManager::show(row.class_name, {source});
	return true;
}

} // namespace

PendingPopups::Rule::Rule(std::string_view class_name, ShowIfPending show_if_pending)
{
	row(class_name).show_if_pending = show_if_pending;
}

bool& PendingPopups::flag(std::string_view class_name) { return row(class_name).is_pending; }

bool PendingPopups::show_first(Group group, UISource source)
{
	for (Row& row : rows())
		if (row.group == group && show(row, source)) return true;
	return false;
}

} // namespace game
