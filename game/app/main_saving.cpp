#include "engine/core/guarded.h"
#include "engine/core/loop.h"
#include "engine/system/preferences.h"
#include "framework/accounts/qv_cloud_data_handler.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/device/qv_device_permissions.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/lifecycle/unit_test_mode.h"
#include "framework/services/session/session_manager.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/animals/animal.h"
#include "game/app/main.h"
#include "game/app/save_notice.h"
#include "game/board/board_manager.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/economy/wallet/currency.h"
#include "game/enums/currency_source.h"
#include "game/rewards/paid_rewards.h"
#include "game/rewards/reward_base.h"
#include "game/rewards/reward_bundle.h"
#include "game/save/save_writer.h"
#include "game/save/saved.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/products/real_money/product_token_fortune_wheel.h"
#include "game/social/leaderboard_manager.h"
#include "game/tutorials/tutorial_manager.h"

namespace game {

using hadrix::CoroutineHelper;
using hadrix::QVFacebookManager;

// Seconds until the next auto-save, and until a save is also posted to the cloud.
static float s_save_delay_local = Main::SAVE_INTERVAL, s_save_delay_cloud = 60;
static double s_time_cloud_save = 0; // seconds since the start
static bool s_is_saving_locally = false;

static Saved<float> s_version{"Main::Version"};
static Saved<int32_t> s_revision{"Main::Revision"};

// ---- When

static void request_permissions()
{
	using hadrix::QVDevicePermissions;
	const auto permission = hadrix::DevicePermissions::WRITE_EXTERNAL_STORAGE; // for the developers' copy
	if (hadrix::DebugManager::IsDeveloperDevice() && !QVDevicePermissions::is_permission_granted(permission))
		QVDevicePermissions::request_permission(permission);
}

engine::Routine Main::save_routine()
{
	request_permissions();
	float flush_delay = SAVE_INTERVAL; // seconds until changed preferences are written without a save
	while (true) {
		co_await CoroutineHelper::WAIT_FOR_HALF_SECOND;
		s_save_delay_cloud -= 0.5f;
		s_save_delay_local -= 0.5f;
		flush_delay -= 0.5f;
		SaveNotice::update();
		if (s_save_delay_local > 0 || IsPaused()) continue;
		co_await CoroutineHelper::WAIT_FOR_END_OF_FRAME;
		if (SaveSystem::IsDataModified()) engine::guarded(Data(), [] { save(); });
		const bool has_saved = s_save_delay_local > 0;
		if (!has_saved && flush_delay > 0) continue;
		flush_delay = SAVE_INTERVAL;
		hadrix::SessionManager::save();
		engine::Preferences::flush_in_background(); // Every analytics event changes a preference.
	}
}

void Main::accelerate_auto_save() { s_save_delay_local = s_save_delay_cloud = 0; }

static void save_at_once() { Main::save(); }

static void on_currency_premium_changed_listener(Currency&, double, CurrencySource source)
{
	if (source != CurrencySource::CloudSaveResolution) s_save_delay_local = 0;
}

static void on_facebook_login_complete_listener() { s_save_delay_cloud = 0; }

void Main::add_save_listeners()
{
	listen<&accelerate_auto_save>(Animal::on_animal_acquired_event);
	listen<&accelerate_auto_save>(Animal::on_animal_evolved_event);
	listen<&accelerate_auto_save>(BoardManager::on_egg_box_created_event);
	listen<&accelerate_auto_save>(BoardManager::on_egg_created_event);
	listen<&on_currency_premium_changed_listener>(Currency::on_currency_premium_changed_event);
	listen<&on_facebook_login_complete_listener>(QVFacebookManager::on_login_complete_event);
	listen<&accelerate_auto_save>(RewardBase::on_reward_claimed_event);
	listen<&accelerate_auto_save>(RewardBundle::on_reward_bundle_claimed_event);
	listen<&save_at_once>(TutorialManager::on_tutorial_chain_start_event);
	listen<&accelerate_auto_save>(TutorialManager::on_tutorial_complete_event);
	listen<&accelerate_auto_save>(ProductCurrencyPremium::on_product_currency_premium_purchased_event);
	listen<&accelerate_auto_save>(ProductSubscription::on_product_subscription_purchased_event);
	listen<&accelerate_auto_save>(ProductTokenFortuneWheel::on_product_token_fortune_wheel_purchased_event);
}

// A chain of tutorial steps starts from its first step after a restart, so the state between later steps must
// not be saved.
bool Main::is_saving_available()
{
	if (s_is_saving_locally || hadrix::UnitTestManager::IsSuiteRunning()) return false;
	if (CloudPatchHandler::IsGranting()) return false;
	if (const TutorialBase* const step = TutorialManager::get_active()) return step->IsFirstInChain();
	return !TutorialManager::is_any_recent();
}

bool Main::IsWaitingForSave()
{
	if (s_is_saving_locally || s_save_delay_local <= 0) return true;
	if (!CloudSaveHandler::IsAvailable()) return false;
	if (s_save_delay_cloud <= 0) return true;
	const double since_post = engine::Loop::current().time().unscaled_now - s_time_cloud_save;
	return s_time_cloud_save > 0 && hadrix::QVCloudDataHandler::IsPostProcessBusy() &&
	       since_post < CLOUD_SAVE_TIMEOUT;
}

// ---- How

static void save_to_cloud(const std::string& bytes)
{
	LeaderboardManager::post_scores();
	const bool is_logged_in = QVFacebookManager::IsInitialized() && QVFacebookManager::IsLoggedIn();
	if (is_logged_in && !hadrix::UserIDs::get_user_id(hadrix::UserIDType::PlayerID).empty()) {
		CloudSaveHandler::post(bytes, /*force=*/true);
		s_time_cloud_save = engine::Loop::current().time().unscaled_now;
	}
	s_save_delay_cloud = Main::CLOUD_SAVE_HEARTBEAT;
}

void Main::save()
{
	if (!is_saving_available()) return;
	const struct Saving {
		Saving() { s_is_saving_locally = true; }
		~Saving() { s_is_saving_locally = false; }
	} saving;
	PaidRewards::claim_all();
	s_save_delay_local = SAVE_INTERVAL;
	if (const hadrix::AppInfo* const app = hadrix::AppInfo::Instance()) {
		// A newer game's save may hold things that this game does not know, and so has dropped.
		if (s_revision > app->ReleaseNumber()) SaveWriter::current().keep_old("newer");
		s_version = app->Version();
		s_revision = app->ReleaseNumber();
	}
	save_logout_date();
	const std::optional<std::string_view> bytes = SaveSystem::save_game_state();
	if (s_save_delay_cloud <= 0 && bytes) save_to_cloud(std::string(*bytes));
}

void Main::save(bool post_to_cloud, bool force_cloud)
{
	if (post_to_cloud) s_save_delay_cloud = 0;
	if (force_cloud) accelerate_auto_save();
}

float Main::SaveSystemDataAppVersion() { return s_version; }
int32_t Main::SaveSystemDataAppRevision() { return s_revision; }

// For pause and quit, after which the program may be killed: waits for the disk, and retries a failed write
// once.
static void save_for_good()
{
	Main::save();
	if (SaveSystem::finish_writing()) return;
	Main::save();
	SaveSystem::finish_writing();
}

// These are subscribed after all other listeners, so that the listeners' changes are saved too.
void Main::on_application_pause_listener_final(bool) { save_for_good(); }
void Main::on_application_quit_listener_final() { save_for_good(); }

void Main::on_cloud_save_load_complete_listener()
{
	load_play_time();
	set_time();
	save();
}

} // namespace game
