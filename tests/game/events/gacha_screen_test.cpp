#include "engine/core/loop.h"
#include "engine/ui/touch/button.h"
#include "engine/ui/widget.h"
#include "engine/values/format.h"
#include "game/animals/animal.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/ui/widget_board.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/ui_source.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/events/gacha/ui/toast_animal_gacha.h"
#include "game/events/gacha/ui/widget_animal_gacha_polaroid.h"
#include "game/events/gacha/ui/widget_product_animal_gacha.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/screens/screen_menu.h"
#include "game/hud/toasts/toaster.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/shop/ui/popups/popup_confirmation_product.h"
#include "game/ui/downloads/popup_asset_bundle.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "tests/game/events/gacha_fixture.h"
#include "tests/support/touch.h"

#include <cmath>
#include <set>

using namespace gacha_fixture;
using State = ScreenAnimalGacha::State;

static ScreenAnimalGacha& screen() { return *ScreenManager::get<ScreenAnimalGacha>(); }
static void run_to(State state)
{
	run_until([=] { return screen().CurrentState() == state; }, 15);
}
static void wait_for_screen()
{
	run_until(
	    [] { return ScreenManager::is_idle<ScreenAnimalGacha>() && !ScreenManager::IsInstantiating(); });
	run_for(1);
}

static void open_screen(double bronze_tickets)
{
	give(CurrencyType::TokenGachaBronze, bronze_tickets);
	ScreenManager::show<ScreenAnimalGacha>({UISource::DebugMenu});
	wait_for_screen();
}

// `tier` is "bronze", "silver" or "again".
static WidgetProductAnimalGacha& spin_widget(const std::string& tier)
{
	using Widget = engine::Ref<WidgetProductAnimalGacha>;
	return *shop::field<Widget>(screen(), ("widget_product_gacha_" + tier).c_str());
}

static void tap_spin(const std::string& tier) { Player::click(*spin_widget(tier).TransformButtonPurchase()); }

static void run_to_buttons()
{
	run_to(State::Revealed);
	run_until([] { return !screen().IsInputDisabled(); }, 2);
}

TEST_CASE("gacha screen: a player opens it from the menu, spins twice by touch, and returns to the showcase")
{
	GameFolder().play([] {
		run_to_habitat();
		give(CurrencyType::TokenGachaBronze, 2);
		ScreenManager::show<ScreenMenu>({UISource::DebugMenu});
		run_for(1);
		tap(*ScreenManager::get<ScreenMenu>(), "on_animal_gacha_click");
		wait_for_screen();

		tap_spin("bronze");
		CHECK(screen().CurrentState() == State::ZoomIn);
		CHECK(AnimalManager::is_acquired(AnimalType::Tiger));
		Player::tap(engine::Key::Escape);
		run_to(State::Spin);
		CHECK_FALSE(screen().IsIdle());
		CHECK_FALSE(HUD::is_active<HUDBottom>());
		tap_spin("bronze"); // the faded button only skips the spin
		CHECK(screen().CurrentState() == State::TapToReveal);
		CHECK(balance(CurrencyType::TokenGachaBronze) == 1);
		CHECK(screen().PolaroidCenter()->PortraitName() == WidgetAnimalInfo::PORTRAIT_NAME_QUESTION_MARK);
		Player::click({0, 0});
		CHECK(screen().CurrentState() == State::Reveal);
		run_to_buttons();
		CHECK(screen().PolaroidCenter()->PortraitName() == "SpriteAnimal_Tiger");

		tap_spin("again");
		CHECK(screen().CurrentState() == State::Collect);
		run_to_buttons();
		CHECK(screen().PolaroidCenter()->AnimalType() == AnimalType::WolfGrey);
		tap(screen(), "on_spin_again_cancel_click");
		run_to(State::Showcase);
		run_for(0.5);
		CHECK(Statistics::get_num_gacha_spins() == 2);
		CHECK(HUD::is_active<HUDBottom>());
		CHECK_FALSE(HUD::Top()->IsInputDisabled());
		CHECK(screen().WidgetProductBronze()->get_price().IsCurrencyPremium()); // the tickets are used up
		tap(screen(), "on_dismiss_click", 1);
		CHECK_FALSE(ScreenManager::is_active<ScreenAnimalGacha>());
	});
}

TEST_CASE("gacha screen: fast cards are faint, and clear again when the spin ends, is skipped or is left")
{
	GameFolder().play([] {
		run_to_habitat();
		open_screen(3);
		const auto alpha = [] {
			return screen().object().find("showcase")->get<engine::UIWidget>()->alpha();
		};
		const auto spin = [&](const char* button) {
			tap_spin(button);
			run_to(State::Spin);
			run_for(1);
			CHECK(alpha() < 0.2f);
		};
		spin("bronze");
		run_to(State::TapToReveal);
		CHECK(alpha() == 1);
		run_to_buttons();
		spin("again");
		Player::click({0, 0});
		CHECK(alpha() == 1);
		run_to_buttons();
		spin("again");
		ScreenManager::go_back_to<ScreenHabitat>({UISource::DebugMenu});
		run_for(2);
		open_screen(0);
		CHECK(alpha() == 1);
	});
}

TEST_CASE("gacha screen: the card that stops in the middle has the drawn rarity")
{
	GameFolder().play([] {
		run_to_habitat();
		adopt_initial_animals();
		open_all_habitats();
		ScreenManager::show<ScreenAnimalGacha>({UISource::DebugMenu});
		wait_for_screen();
		for (int spin = 0; spin < 24; ++spin) {
			CAPTURE(spin);
			// The animal is drawn without a purchase, so that no new level interrupts the spin.
			const TierType tier = spin % 4 ? TierType::Bronze : TierType::Silver;
			Gacha::ActiveTierType = tier;
			Gacha::select_animal();
			screen().CurrentState() == State::Showcase ? screen().begin_spin(tier) : screen().collect(tier);
			run_to(State::Spin);
			const float delta = spin % 5 == 4 ? 0.25f : 1 / 60.f; // slow frames leave cards to be recycled
			if (spin % 2) {
				Player::step(int(0.13f * float(spin) / delta), delta);
				Player::click({0, 0});
			}
			while (screen().CurrentState() == State::Spin) Player::step(1, delta);
			REQUIRE(screen().CurrentState() == State::TapToReveal);
			CHECK(screen().PolaroidCenter()->Rarity() == Gacha::SelectedDefinition()->Rarity());
			CHECK(std::abs(Player::place_of(screen().PolaroidCenter()->object()).x) < 110);
			CHECK(screen().PolaroidCenter()->object().sibling_index() == 8); // in front of the other eight
			Player::click({0, 0});
			run_to(State::Revealed);
			if (spin % 3) continue;
			screen().collect(TierType::Invalid);
			run_to(State::Showcase);
			run_for(0.17 * spin);
		}
	});
}

TEST_CASE("gacha screen: the draws bring every rarity of the range that their buttons show, and no other")
{
	GameFolder().play([] {
		run_to_habitat();
		adopt_initial_animals();
		open_all_habitats();
		open_screen(0);
		for (const auto& [tier, name] :
		     {std::pair{TierType::Bronze, "bronze"}, {TierType::Silver, "silver"}}) {
			std::set<int32_t> drawn;
			while (Gacha::can_award_new(tier)) {
				REQUIRE(Gacha::award_animal(LineageType::Earth, tier));
				drawn.insert(int32_t(Gacha::SelectedDefinition()->Rarity()));
			}
			REQUIRE(drawn.size() == 2);
			CHECK(shows(spin_widget(name).object(),
			            engine::format("{0}-{1}", *drawn.begin(), *drawn.rbegin())));
		}
	});
}

TEST_CASE("gacha screen: an empty showcase hides the cards, and a spin still runs to its end")
{
	GameFolder().play([] {
		run_to_habitat();
		hadrix::ABVariables::GACHA_SILVER_RARITY_MIN->var_value_changed_listener("Mythic");
		hadrix::ABVariables::GACHA_BRONZE_RARITY_MIN->var_value_changed_listener("Mythic");
		Gacha::setup();
		open_screen(1);
		run_for(4);
		CHECK(screen().object().all_in_children<WidgetAnimalGachaPolaroid>(/*with_inactive=*/false).empty());
		tap_spin("bronze");
		run_to_buttons();
		CHECK(screen().PolaroidCenter()->AnimalType() == AnimalType::Tiger);
		tap(screen(), "on_spin_again_cancel_click");
		run_to(State::Showcase);
	});
}

TEST_CASE(
    "gacha screen: the revealed card is still there after the info screen, and leaving restores the board")
{
	GameFolder().play([] {
		run_to_habitat();
		open_screen(3);
		for (const char* const button : {"bronze", "again", "again"}) {
			tap_spin(button);
			run_to(State::Spin);
			run_to_buttons();
			const bool is_third = Statistics::get_num_gacha_spins() == 3;
			CHECK(screen().get_button("on_info_click")->object().active_in_hierarchy() == is_third);
		}
		tap(screen(), "on_info_click");
		run_until([] { return ScreenManager::is_idle<ScreenAnimalInfo>(); });
		run_for(1);
		Player::tap(engine::Key::Escape);
		wait_for_screen();
		CHECK(screen().CurrentState() == State::Revealed);
		CHECK_FALSE(HUD::is_active<HUDBottom>());

		tap(screen(), "on_info_click", 1);
		ScreenManager::go_back_to<ScreenHabitat>({UISource::DebugMenu});
		run_for(2);
		CHECK(ScreenHabitat::IsScreenIdle());
		CHECK(HUD::Bottom()->is_idle<WidgetBoard>());
		open_screen(0);
		CHECK(screen().CurrentState() == State::Showcase);
	});
}

TEST_CASE(
    "gacha screen: a free spin costs nothing, an expensive one asks first, and missing content prevents both")
{
	GameFolder().play([] {
		run_to_habitat();
		open_all_habitats();
		shop::set_gems(550);
		open_screen(1);
		AssetBundleManager::delete_asset_bundle(AssetBundleType::Animals_00);
		tap_spin("bronze");
		run_for(1);
		CHECK(PopupManager::is_active<PopupAssetBundle>());
		CHECK(Statistics::get_num_gacha_spins() == 0);
		AssetBundleManager::force_download_asset_bundle(AssetBundleType::Animals_00);
		run_for(1);

		screen().WidgetProductBronze()->toggle_free(true);
		tap_spin("bronze");
		run_to_buttons();
		CHECK(balance(CurrencyType::TokenGachaBronze) == 1);
		tap(screen(), "on_spin_again_cancel_click");
		run_to(State::Showcase);
		CHECK_FALSE(screen().WidgetProductBronze()->IsPurchaseFree());

		tap_spin("silver");
		run_for(1);
		REQUIRE(PopupManager::is_active<PopupConfirmationProduct>());
		tap(*PopupManager::get<PopupConfirmationProduct>(), "on_confirm_click");
		run_to_buttons();
		CHECK(shop::gems() == 50);
		CHECK(screen().PolaroidCenter()->Rarity() >= Rarity::Epic);
	});
}

TEST_CASE("gacha screen: a draw that could only bring duplicates takes neither gems nor a ticket")
{
	GameFolder().play([] {
		run_to_habitat();
		adopt_initial_animals();
		shop::set_gems(550);
		open_screen(0);
		const auto try_spin = [] {
			tap_spin("bronze");
			run_for(1);
			return PopupManager::is_any_active() || screen().CurrentState() != State::Showcase;
		};
		CHECK(try_spin()); // asks whether to pay the gems
		PopupManager::dismiss_all();
		run_for(1);
		AnimalManager::create_animals(HabitatManager::get_animal_types(HabitatManager::FurthestAcquired()),
		                              AnimalSource::UnitTest);
		CHECK_FALSE(try_spin());
		CHECK(shows(engine::Loop::current().root(), "This draw has no new animals until the next habitat"));
		give(CurrencyType::TokenGachaBronze, 1);
		run_for(1);
		CHECK_FALSE(try_spin());
		CHECK(balance(CurrencyType::TokenGachaBronze) == 1);
		CHECK(shop::gems() == 550);
		const auto is_spin_offered = [] {
			return shop::field<engine::Ref<WidgetButton>>(*screen().WidgetProductBronze(),
			                                              "widget_button_tokens")
			    ->IsAvailable();
		};
		CHECK_FALSE(is_spin_offered()); // it is grey

		open_all_habitats();
		for (const HabitatType habitat : LineageManager::ActiveHabitatTypes())
			AnimalManager::create_animals(HabitatManager::get_animal_types(habitat), AnimalSource::UnitTest);
		run_for(2);
		CHECK_FALSE(try_spin());
		CHECK(shows(engine::Loop::current().root(), "No new animals here for now"));

		screen().WidgetProductBronze()->toggle_free(true); // as the tutorial does
		CHECK(try_spin());
	});
}

TEST_CASE(
    "gacha screen: after a duplicate, declining another spin returns to the showcase, and confirming spins")
{
	GameFolder().play([] {
		run_to_habitat();
		adopt_initial_animals();
		open_all_habitats();
		shop::set_gems(550);
		open_screen(0);
		for (const bool is_confirmed : {false, true}) {
			Gacha::SelectedEntry = Gacha::ShowcaseSilver().front();
			Gacha::AwardedAnimal = nullptr;
			screen().begin_spin(TierType::Silver);
			run_to_buttons();
			tap_spin("again");
			run_for(1);
			REQUIRE(PopupManager::is_active<PopupConfirmationProduct>());
			tap(*PopupManager::get<PopupConfirmationProduct>(),
			    is_confirmed ? "on_confirm_click" : "on_decline_click");
			run_to(is_confirmed ? State::Spin : State::Showcase);
			CHECK(shop::gems() == (is_confirmed ? 50 : 550));
		}
	});
}

TEST_CASE("gacha screen: the toast appears when the player has a ticket, and opens the screen")
{
	GameFolder().play([] {
		run_to_habitat();
		ToastBase& toast = *HUD::Toaster()->get(ToastAnimalGacha::CLASS_NAME);
		CHECK_FALSE(toast.is_relevant());
		HabitatManager::acquire_habitat(HabitatType::DesertCactus); // where an Epic species lives
		give(CurrencyType::TokenGachaSilver, 1);
		run_until([&] { return toast.is_relevant(); }, 5);
		give(CurrencyType::TokenGachaBronze, 1);
		HUD::Toaster()->request_toast(ToastAnimalGacha::CLASS_NAME);
		run_until([&] { return toast.IsIdle(); });
		Player::click(toast.object());
		wait_for_screen();
		CHECK(screen().ShowSource() == UISource::ToastAnimalGacha);

		// The toast can also appear over the gacha screen, where a tap on it must not end a paid spin.
		tap_spin("bronze");
		REQUIRE(screen().CurrentState() == State::ZoomIn);
		run_to(State::Spin);
		toast.on_click();
		run_to(State::Revealed);
	});
}
