// Shortcuts through the interface, and touches on the layers that block it.
#include "engine/core/loop.h"
#include "engine/ui/panel.h"
#include "game/enums/ui_source.h"
#include "game/fx/animation/tween_controller.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/screens/screen_menu.h"
#include "game/tutorials/tutorial_interaction.h"
#include "game/ui/base/popup_stub.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "tests/support/game_run.h"
#include "tests/support/touch.h"

#include <doctest/doctest.h>

using namespace game;

TEST_CASE("each currency leads to the screen or popup where it is earned or spent")
{
	GameFolder().play([] {
		run_to_habitat();
		const struct {
			CurrencyType type;
			std::string place;
		} cases[] = {{CurrencyType::Premium, "ScreenShop"},
		             {CurrencyType::TokenGachaGold, "ScreenAnimalGacha"},
		             {CurrencyType::TokenProductCurrencySoft, "ScreenShop"},
		             {CurrencyType::TokenQuestSkip, "ScreenHabitat"},
		             {CurrencyType::TokenProfitBoost, "PopupProfitBoost"},
		             {CurrencyType::VIP, "ScreenVIP"},
		             {CurrencyType::Soft, "ScreenHabitat"}}; // shows nothing
		for (const auto& c : cases) {
			CAPTURE(c.place);
			UITemplateManager::register_dormant(c.place);
			UIManager::force_navigation(c.type, UISource::DebugMenu);
			run_for(2);
			CHECK(UIManager::is_active(c.place));
			PopupManager::dismiss_all();
			ScreenManager::go_back_to("ScreenHabitat", {UISource::DebugMenu});
			run_for(2);
		}
	});
}

TEST_CASE("a page that was closed with the back key opens again at the next tap")
{
	GameFolder().play([] {
		run_to_habitat();
		tap(HUD::Bottom(), "on_menu_click", 1.5);
		REQUIRE(ScreenManager::is_active<ScreenMenu>());
		Player::tap(engine::Key::Escape);
		run_for(0.3);
		REQUIRE_FALSE(ScreenManager::is_active<ScreenMenu>());
		tap(HUD::Bottom(), "on_menu_click", 1);
		CHECK(ScreenManager::is_active<ScreenMenu>());
	});
}

TEST_CASE("a touch on the locked interface removes a lock whose requester is inactive")
{
	GameFolder().play([] {
		run_to_habitat();
		const auto click_menu = [] {
			tap(HUD::Bottom(), "on_menu_click", 1);
			return ScreenManager::is_active<ScreenMenu>();
		};
		engine::SceneObject& requester = engine::Loop::current().root().add_child("requester");
		UIManager::disable_input(&requester.add<TweenController>());
		CHECK_FALSE(click_menu());
		requester.set_active(false);
		CHECK_FALSE(click_menu());
		CHECK(click_menu());
	});
}

TEST_CASE("the dimmer is as deep as the frontmost piece that needs it, and stays for a second after a lesson")
{
	GameFolder().play([] {
		run_to_habitat();
		const auto dimmer =
		    engine::find_field(*UIManager::Data(), "panel_backdrop_2D").as<engine::Ref<engine::UIPanel>>();
		UIManager::enable_backdrop<PopupStub>(BackdropType::Popup, /*is_instant=*/true);
		CHECK(dimmer->depth() == UIManager::get_depth(BackdropType::Popup));
		UIManager::enable_backdrop<TutorialInteractionStub>(BackdropType::Tutorial, /*is_instant=*/true);
		CHECK(dimmer->depth() == UIManager::get_depth(BackdropType::Tutorial));
		UIManager::disable_backdrop<TutorialInteractionStub>(BackdropType::Tutorial);
		run_for(0.9);
		CHECK(dimmer->depth() == UIManager::get_depth(BackdropType::Tutorial));
		run_for(0.2);
		CHECK(dimmer->depth() == UIManager::get_depth(BackdropType::Popup));
		CHECK(dimmer->alpha() == UIManager::get_alpha(BackdropType::Popup));
		UIManager::disable_backdrop<PopupStub>(BackdropType::Popup);
		run_for(0.4);
		CHECK(dimmer->alpha() == 0);
	});
}
