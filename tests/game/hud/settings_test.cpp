// The menu, the settings and the announcement popups.
#include "engine/content/texts.h"
#include "engine/ui/touch/popup_list.h"
#include "framework/runtime/device/app_info.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/screens/popup_new_content.h"
#include "game/hud/screens/popup_version_available.h"
#include "game/hud/screens/popup_version_updated.h"
#include "game/hud/screens/screen_menu.h"
#include "game/hud/screens/screen_settings.h"
#include "game/social/game_social_manager.h"
#include "game/text/languages.h"
#include "game/ui/popups/popup_quit_game.h"
#include "game/ui/widgets/widget_button.h"
#include "platform/device_utilities/web_pages.h"
#include "tests/framework/services/session/fake_time_servers.h"
#include "tests/framework/social/social_fixture.h"
#include "tests/game/events/festival_fixture.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/touch.h"

using namespace hud_test;
using hadrix::ABVariables;

static ScreenSettings* open_settings()
{
	wait_for_map();
	tap(HUD::Bottom(), "on_menu_click", 1);
	tap(ScreenManager::get<ScreenMenu>(), "on_settings_click", 1);
	return engine::Ref(ScreenManager::get<ScreenSettings>()).operator->();
}

static std::string top_popup()
{
	return PopupManager::get_active() ? PopupManager::get_active()->ClassName() : "";
}

static void wait_until_online()
{
	run_until([] { return hadrix::NetworkStateManager::isConnected(); });
}

TEST_CASE("every switch of the settings takes effect and survives a restart")
{
	static constexpr const char* SWITCHES[] = {"on_music_click", "on_sfx_click", "on_scientific_click"};
	const auto check_flipped = [](ScreenSettings* settings) {
		CHECK((SoundManager::MuteMusic() && SoundManager::MuteSFX() && !Main::NotificationsOn()));
		CHECK(UIManager::NumberFormat() == NumberFormat::Scientific);
		std::string shown;
		for (const char* const action : SWITCHES)
			shown += settings->get_widget_button(action)->IsAvailable() ? "1" : "0";
		CHECK(shown == "001");
	};
	GameFolder folder;
	folder.play([&] {
		ScreenSettings* const settings = open_settings();
		for (const char* const action : SWITCHES) tap(settings, action, 0.2);
		settings->on_notifications_click(); // has no button on a desktop
		check_flipped(settings);
		const bool was_vibrating = Main::VibrationOn();
		settings->on_vibration_click();
		CHECK(Main::VibrationOn() != was_vibrating);
	});
	folder.play([&] {
		ScreenSettings* const settings = open_settings();
		check_flipped(settings);
		tap(settings, "on_music_click", 1);
		CHECK((SaveSystem::get_bool("SoundManager::MuteMusic") &&
		       !SaveSystem::get_bool("SoundManager::MuteSFX")));
	});
}

TEST_CASE(
    "choosing a language changes the settings at once, and the quit button leaves its popup above the map")
{
	GameFolder().play([] {
		ScreenSettings* const settings = open_settings();
		engine::UIPopupList& list = *settings->object().in_children<engine::UIPopupList>();
		CHECK(list.items().size() == std::size(LANGUAGES));
		Player::click(list.object());
		run_for(0.5);
		REQUIRE(list.is_open());
		Player::tap(engine::Key::Escape);
		run_for(1);
		CHECK((!list.is_open() && ScreenManager::is_active<ScreenSettings>()));

		Player::click(list.object());
		run_for(0.5);
		REQUIRE(list.is_open());
		// Touches "Deutsch". A world unit is 640 view units.
		Player::click(list.get_label_position(0).xy() * 640);
		run_for(2.5);
		CHECK((!list.is_open() && list.value() == "Deutsch" && UIManager::Language() == "German"));
		CHECK(!UIManager::IsLoading());
		CHECK(texts_of(settings).find("Einstellungen") != std::string::npos);

		tap(settings, "on_quit_click", 1);
		CHECK(top_popup() == "PopupQuitGame");
		CHECK(ScreenManager::is_active<ScreenMap>());
	});
}

TEST_CASE("the menu's quit button asks above the page that returns from beneath the menu, and quits")
{
	festival::play_initial([] {
		tap(HUD::Bottom(), "on_festival_click", 1); // hides the habitat, and gives way to the menu
		tap(HUD::Bottom(), "on_menu_click", 1);
		tap(ScreenManager::get<ScreenMenu>(), "on_quit_click", 1);
		CHECK(ScreenManager::is_active<ScreenHabitat>());
		tap(wait_for<PopupQuitGame>(), "on_quit_game_click", 0.5);
		CHECK(engine::Loop::current().is_quitting());
	});
}

TEST_CASE("the settings' links and accounts need a connection")
{
	GameFolder().play([] {
		ScriptedAdapter::install({"GooglePlayGames"}); // never answers
		ScreenSettings* const settings = open_settings();
		using Handler = void (ScreenSettings::*)();
		const auto call = [&](Handler handler) {
			PopupManager::dismiss_all();
			run_for(0.3);
			(settings->*handler)();
			run_for(0.3);
		};
		for (const Handler handler :
		     {&ScreenSettings::on_feedback_click, &ScreenSettings::on_cloud_save_click,
		      &ScreenSettings::on_cloud_load_click, &ScreenSettings::on_privacy_click}) {
			call(handler);
			CHECK(top_popup() == "PopupNoInternet");
		}
		call(&ScreenSettings::on_game_social_click);
		CHECK(top_popup() == "PopupGenericMessage");
		call(&ScreenSettings::on_admin_click);
		call(&ScreenSettings::on_cloud_load_unavailable_click);
		CHECK(flying_texts() == engine::Texts::get("DESCRIPTION_TOURNAMENT_CLOUD_LOAD_RESTRICTED"));

		FakeTimeServers servers;
		wait_until_online();
		const std::pair<Handler, const char*> LINKS[] = {
		    {&ScreenSettings::on_privacy_click, ScreenSettings::URL_PRIVACY},
		    {&ScreenSettings::on_terms_of_service_click, ScreenSettings::URL_TERMS_OF_SERVICE},
		    {&ScreenSettings::on_tips_hints_click, ScreenSettings::URL_TIPS_HINTS}};
		for (const auto& [handler, url] : LINKS) {
			call(handler);
			CHECK(platform::s_last_web_page == url);
		}

		call(&ScreenSettings::on_game_social_click); // a login that never answers
		run_for(4);
		CHECK(settings->IsInputDisabled());
		run_for(1);
		CHECK_FALSE(settings->IsInputDisabled());
		call(&ScreenSettings::on_game_social_click);
		GameSocialManager::on_game_social_login_failed_event();
		CHECK((top_popup() == "PopupGenericMessage" && !settings->IsInputDisabled()));

		call(&ScreenSettings::on_facebook_click);
		CHECK(settings->DismissSource() == UISource::ScreenSettingsButtonFacebook);
	});
}

// ---- Announcements

template<class T> static bool offer()
{
	T::IsPending() = true;
	const bool is_shown = T::show_if_pending(UISource::DebugMenu);
	run_for(0.5);
	CHECK_FALSE(T::IsPending());
	return is_shown;
}

TEST_CASE("the update's reward is offered once, and only after an update")
{
	const auto announce = [](const char* reward) {
		wait_for_map();
		PopupManager::dismiss_all();
		ABVariables::POPUP_VERSION_UPDATED_VERSION->var_value_changed_listener(
		    hadrix::AppInfo::Instance()->Version());
		ABVariables::POPUP_VERSION_UPDATED_REWARD->var_value_changed_listener(std::string(reward));
		return offer<PopupVersionUpdated>();
	};
	GameFolder folder;
	folder.play([&] {
		CHECK_FALSE(announce("Premium,7"));
		SaveSystem::set_float("Main::InstallVersion", 1);
		CHECK(announce(""));
		CHECK((top_popup() == "" && PopupVersionUpdated::VersionViewed() == 0));

		REQUIRE(announce("Premium,7"));
		const double gems = CurrencyManager::get_amount(CurrencyType::Premium);
		tap(PopupManager::get_active(), "on_confirm_click", 4);
		CHECK(CurrencyManager::get_amount(CurrencyType::Premium) == gems + 7);
		CHECK(top_popup() == "");
	});
	folder.play([&] { CHECK_FALSE(announce("Premium,7")); });
}

TEST_CASE("announcements without a template are not shown; with one they follow their rules")
{
	GameFolder().play([] {
		wait_for_map();
		Main::set_Session(2);
		ABVariables::SYSTEM_IS_UPDATE_AVAILABLE->var_value_changed_listener(true);
		CHECK_FALSE(offer<PopupNewContent>());
		UITemplateManager::register_dormant<PopupNewContent>();
		UITemplateManager::register_dormant<PopupVersionAvailable>();
		REQUIRE(offer<PopupNewContent>());
		tap(PopupManager::get_active(), "on_dismiss_click", 1);
		CHECK_FALSE(offer<PopupNewContent>());

		PlayerManager::set_Level(8);
		CHECK_FALSE(offer<PopupVersionAvailable>());
		PlayerManager::set_Level(9);
		FakeTimeServers servers;
		wait_until_online();
		REQUIRE(offer<PopupVersionAvailable>());
		tap(PopupManager::get_active(), "on_confirm_click", 1);
		CHECK(platform::s_last_web_page == Main::AppStoreURL());
	});
}
