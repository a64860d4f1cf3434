// Buttons that lead from one piece of the interface to another, touched in the sample game.
#include "app/samples.h"
#include "app/shots.h"
#include "engine/content/templates.h"
#include "engine/content/texts.h"
#include "engine/core/loop.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "game/ui/widgets/widget_system_info.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/touch.h"

using namespace hud_test;

namespace {

struct Case {
	std::string piece;
	std::string action;
	std::string outcome;    // the screen or popup that follows, or part of the text that flies up
	bool is_offered = true; // false if no shipped template has a button for the action
};

// Touches the visible button that calls the action, in that piece or in one of its widgets.
void touch(const Case& c)
{
	for (const auto* const piece :
	     engine::Loop::current().root().all_in_children<InterfacePiece>(/*with_inactive=*/false)) {
		if (!piece->is_a(c.piece)) continue;
		for (InterfacePiece* const part :
		     piece->object().all_in_children<InterfacePiece>(/*with_inactive=*/false)) {
			const engine::Action* const action = part->find_action(c.action);
			if (action && !c.is_offered) return action->call(*part, {});
			for (const engine::UIButton* const button : part->get_buttons(c.action))
				if (button->object().active_in_hierarchy()) return Player::click(button->object());
		}
	}
	FAIL_CHECK("nothing visible has the action");
}

bool has_followed(const std::string& outcome)
{
	return PopupManager::is_active(outcome) || ScreenManager::is_idle(outcome) ||
	       flying_texts().find(outcome) != std::string::npos;
}

} // namespace

TEST_CASE("each button opens its screen or popup or shows its text, and the back key leads home")
{
	const Case cases[] = {
	    {"ToastProductPackShop", "on_click", "ScreenShop"},
	    {"PopupTournamentLogin", "on_facebook_click", "PopupFacebookInfo"},
	    {"PopupTournamentState", "on_rewards_click", "ScreenTournamentRewards"},
	    {"ScreenTournamentLauncher", "on_animals_click", "PopupAnimalTournament"},
	    {"ScreenTournamentLeaderboard", "on_animals_click", "PopupAnimalTournament"},
	    {"ScreenTournamentLeaderboard", "on_rewards_click", "ScreenTournamentRewards"},
	    {"PopupProductCoupon", "on_get_click", "ScreenShop"},

	    {"PopupOfferwall", "on_support_click", "PopupNoInternet", false}, // instead of the page, offline
	    {"PopupProfitBoost", "on_upgrades_click", "PopupProfitBoostUpgrades", false},
	    {"HUDBottom", "on_settings_click", "ScreenSettings", false},
	    {"ScreenAnimalGacha", "on_currency_premium_click", "ScreenShop", false},
	    {"ScreenAnimalInventory", "on_info_click", "ScreenAnimalInfo", false},
	    {"ScreenFestivalLauncher", "on_reward_bundles_click", "ScreenShop", false},
	    {"ScreenFestivalLauncher", "on_rewards_click", "ScreenHabitat", false}, // there is no crate to open
	    {"ScreenSettings", "on_cloud_save_unavailable_click", "update", false},
	    {"ScreenShop", "on_vip_click", "ScreenVIP", false},
	    {"WidgetProductCurrencySoft", "on_coming_soon_click", "soon", false},
	    {"WidgetProductCurrencySoft", "on_unavailable_click", "ready", false},
	};
	GameFolder().play([&] {
		Sample::write_save();
		run_to_habitat();
		Sample::prepare_state();
		for (const Case& c : cases) {
			CAPTURE(c.piece);
			CAPTURE(c.action);
			UITemplateManager::register_dormant(c.outcome);
			Shots::show(c.piece, [&](const std::string&) {
				touch(c);
				for (int tick = 0; tick < 30 && !has_followed(c.outcome); ++tick) run_for(0.1);
				CHECK(has_followed(c.outcome));
			});
			for (int press = 0; press < 5 && !ScreenManager::is_home_idle(); ++press) {
				Player::tap(engine::Key::Escape);
				run_for(1);
			}
			CHECK(ScreenManager::is_home_idle());
			run_until([] { return flying_texts().empty(); }); // The next text starts only then.
		}
	});
}

TEST_CASE("a touch on the dimmed board acts as the back key, and an information button shows its text")
{
	play_at_habitat([] {
		HUD::toggle_board_overlay(true);
		run_for(0.1);
		tap(HUD::Bottom(), "on_board_overlay_click", 1);
		CHECK(PopupManager::is_active<PopupQuitGame>());
		Player::tap(engine::Key::Escape);
		run_for(0.5);
		HUD::toggle_board_overlay(false);

		auto& object = engine::Templates::instantiate("WidgetSystemInfo", HUD::Top()->object());
		WidgetSystemInfo& info = *object.get<WidgetSystemInfo>();
		engine::find_field(info, "localization_key").as<std::string>() = "PHRASE_SPIN_READY";
		object.set_active(true);
		run_for(0.1);
		tap(&info, "on_click", 0.2);
		CHECK(flying_texts() == engine::Texts::get("PHRASE_SPIN_READY"));
	});
}
