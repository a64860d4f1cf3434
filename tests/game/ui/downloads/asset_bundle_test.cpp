// The popup, buttons and toast that offer to download missing content.
#include "engine/content/templates.h"
#include "engine/ui/basic_sprite.h"
#include "framework/net/downloads/download_manager.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/hud/screens/screen_settings.h"
#include "game/ui/downloads/popup_asset_bundle.h"
#include "game/ui/downloads/toast_asset_bundle.h"
#include "game/ui/downloads/widget_asset_bundle.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/managers/pending_popups.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/game_run.h"
#include "tests/support/servers.h"
#include "tests/support/touch.h"

#include <doctest/doctest.h>

using namespace hud_test;
using hadrix::DownloadManager;

TEST_CASE("missing content is offered, downloaded, and offered again after a failure")
{
	GameFolder folder;
	folder.play([] {
		go_online();
		run_to_habitat();
		run_for(12); // until the network's type is known, which would start downloads
		PopupAssetBundle::IsPending() = true;
		CHECK_FALSE(PopupAssetBundle::show_if_pending(UISource::DebugMenu)); // nothing is missing
		CHECK_FALSE(PopupAssetBundle::IsPending());

		constexpr AssetBundleType TYPE = AssetBundleType::Festivals_00;
		AssetBundleManager::delete_asset_bundle(TYPE);
		AssetBundleManager::set_player_level_requirement(TYPE, 0);
		AssetBundleManager::force_download_asset_bundle(AssetBundleType::Animals_01);
		PopupAssetBundle::IsPending() = true;
		CHECK_FALSE(PopupAssetBundle::show_if_pending(UISource::DebugMenu)); // something is being fetched
		run_until([] { return !DownloadManager::Instance().IsBusy(); });
		CHECK(PopupAssetBundle::show_if_pending(UISource::DebugMenu));
		run_for(1);

		const auto* const popup = PopupManager::get<PopupAssetBundle>();
		REQUIRE(popup);
		WidgetAssetBundle& widget = *popup->object().in_children<WidgetAssetBundle>();
		// Returns the index of the visible display.
		const auto face = [&] {
			for (const auto& child : widget.object().children())
				if (child->active_self()) return int(child->sibling_index());
			return -1;
		};
		enum { MISSING, DECLINED, NO_INTERNET, PROGRESS };
		CHECK(face() == MISSING);
		tap(&widget, "on_decline_click", 1);
		CHECK(face() == DECLINED);

		intercept_servers([](const engine::HttpRequest& request) {
			engine::HttpReply reply = serve_normally(request);
			if (request.url.ends_with("-part0")) reply.body += "damage";
			return reply;
		});
		tap(&widget, "on_confirm_click", 1);
		CHECK(face() == PROGRESS);
		const auto& bar = engine::find_field(widget, "progress_bar").as<engine::Ref<engine::UIBasicSprite>>();
		CHECK(UIHelper::get_fill(bar) == doctest::Approx(AssetBundleManager::get_download_progress(TYPE)));
		run_until([&] { return face() == MISSING; });
		CHECK(PopupAssetBundle::IsPending());

		restore_servers();
		tap(&widget, "on_confirm_click", 0.3);
		CHECK(AssetBundleManager::is_available_on_disk(TYPE));
		CHECK(popup->DismissSource() == UISource::PopupAssetBundleDownloadComplete);
	});
}

TEST_CASE("the download button works again after a check for new content has failed")
{
	for (const std::string unanswered : {"/downloads", ".json"}) // the manifest's address, and the manifest
		GameFolder().play([&] {
			CAPTURE(unanswered);
			go_online();
			run_to_habitat();
			run_for(12); // until the network's type is known, which would start downloads
			constexpr AssetBundleType TYPE = AssetBundleType::Festivals_00;
			AssetBundleManager::delete_asset_bundle(TYPE);
			DownloadManager::set_IsForceManifest(true); // as after a failed download
			PopupAssetBundle::show_for({TYPE}, UISource::DebugMenu);
			run_for(1);
			WidgetAssetBundle& widget =
			    *PopupManager::get<PopupAssetBundle>()->object().in_children<WidgetAssetBundle>();

			intercept_servers([&](const engine::HttpRequest& request) {
				for (const std::string& part : {unanswered, std::string("habitats_02")})
					if (request.url.find(part) != std::string::npos)
						return engine::HttpReply{.error = "Connection refused"};
				return serve_normally(request);
			});
			AssetBundleManager::delete_asset_bundle(AssetBundleType::Habitats_02);
			DownloadManager::Instance().download_bundle(
			    "habitats_02", /*wifi_only=*/false, /*auto_resume=*/true,
			    /*auto_load=*/false, /*num_retries=*/0); // keeps trying
			tap(&widget, "on_confirm_click", 1);
			run_until([&] {
				return std::ranges::any_of(widget.get_buttons("on_confirm_click"), [](const auto* button) {
					return button->object().active_in_hierarchy();
				});
			});
			REQUIRE_FALSE(AssetBundleManager::is_available_on_disk(TYPE));
			restore_servers();
			tap(&widget, "on_confirm_click", 2);
			CHECK(AssetBundleManager::is_available_on_disk(TYPE));
			CHECK_FALSE(PopupManager::is_active<PopupAssetBundle>());
		});
}

TEST_CASE("the settings have a download button only while content is missing")
{
	for (const bool is_missing : {false, true})
		GameFolder().play([&] {
			run_to_habitat();
			constexpr AssetBundleType TYPE = AssetBundleType::Festivals_00;
			AssetBundleManager::set_player_level_requirement(TYPE, 0);
			if (is_missing) AssetBundleManager::delete_asset_bundle(TYPE);
			ScreenManager::show<ScreenSettings>({UISource::DebugMenu});
			run_for(1);
			const auto widget = ScreenManager::get<ScreenSettings>()->object().in_children<WidgetAssetBundle>(
			    /*with_inactive=*/false);
			REQUIRE(bool(widget) == is_missing);
			if (!is_missing) return;
			tap(widget.get(), "on_download_popup_click", 2);
			CHECK(AssetBundleManager::is_available_on_disk(TYPE));
			CHECK_FALSE(widget->object().active_self());
			// The popup has closed by itself, even though the download ended before the popup could listen.
			CHECK_FALSE(PopupManager::get<PopupAssetBundle>());
		});
}

TEST_CASE("the card of an animal whose pictures are missing opens the offer to fetch them")
{
	GameFolder().play([] {
		go_online();
		run_to_habitat();
		run_for(12); // until the network's type is known, which would start downloads
		const Ptr<Animal> wolf = AnimalManager::create_animal(AnimalType::WolfArctic, AnimalSource::UnitTest);
		AssetBundleManager::delete_asset_bundle(wolf->AssetBundleType());
		ScreenManager::show<ScreenAnimalInventory>({UISource::DebugMenu});
		run_for(1);
		const auto get_button = [] {
			return ScreenManager::get_active()->object().in_children<WidgetAssetBundle>(
			    /*with_inactive=*/false);
		};
		REQUIRE(get_button());
		tap(get_button().get(), "on_show_popup_click", 1);
		REQUIRE(PopupManager::is_active<PopupAssetBundle>());
		CHECK(get_button()); // nothing is fetched before the player agrees
		tap(PopupManager::get_active()->object().in_children<WidgetAssetBundle>().get(), "on_confirm_click",
		    2);
		CHECK_FALSE(PopupManager::is_active<PopupAssetBundle>());
		CHECK_FALSE(get_button());
	});
}

TEST_CASE("the toast about missing content shows while some is missing, and disappears by itself")
{
	GameFolder folder;
	folder.play([] {
		run_to_habitat();
		run_for(2);
		static bool s_is_waiting = false;
		AssetBundleManager::s_users[AssetBundleManager::Animals] = {[] { return s_is_waiting; }, [] {}};
		engine::SceneObject& top = UIManager::Data()->object();
		auto& toast = *engine::Templates::instantiate("ToastAssetBundle", top).get<ToastAssetBundle>();
		CHECK_FALSE(toast.is_relevant());
		s_is_waiting = true;
		CHECK(toast.is_relevant());

		toast.set_to_ultra_priority();
		toast.show();
		run_for(1);
		CHECK(toast.IsIdle());
		CHECK(toast.Priority() == ToastBase::PRIORITY_ULTRA); // until the toast disappears
		run_for(8);
		CHECK(toast.Priority() == toast.get_priority());
		CHECK(toast.DismissSource() == UISource::ToastBaseTimeOut);
		CHECK_FALSE(toast.object().active_self());
		CHECK(toast.IsOnCooldown());

		toast.show();
		run_for(0.1);
		toast.on_click(); // ignored, because the toast is still sliding in
		CHECK(toast.DismissSource() == UISource::Invalid);
		run_for(1);
		toast.on_click();
		CHECK(toast.DismissSource() == UISource::ToastBaseTap);
		run_for(1);
		CHECK_FALSE(toast.IsOnCooldown()); // The toast was shown too briefly.
	});
}
