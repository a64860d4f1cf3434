// Saves pictures of the HUD for people to look at, only on request:
//	FILM=/tmp/film tests --no-skip -tc="pictures of the HUD"
#include "engine/ui/touch/popup_list.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/ui/toast_egg_hybrid.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/widget_merge_combo.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/screen_player_level_up.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/candy_source.h"
#include "game/enums/currency_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/hud/toasts/toast_message.h"
#include "game/hud/toasts/toaster.h"
#include "game/shop/product_manager.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/film.h"
#include "tests/support/touch.h"

using namespace hud_test;

template<class T> static T& field(engine::Component& owner, const char* name)
{
	return engine::find_field(owner, name).as<T>();
}

// Switches on every display, also those that no state of the game shows together.
static void show_everything()
{
	using Label = InterfacePiece::Label;
	for (const char* const name :
	     {"display_currency_premium_sale", "display_lucky_event", "display_profit_boost_active",
	      "display_video_event", "display_tournament"})
		field<engine::Ref<engine::SceneObject>>(*HUD::Top(), name)->set_active(true);
	field<Label>(*HUD::Top(), "label_timer_currency_premium_sale")->set_text("23h 59m");
	field<Label>(*HUD::Bottom(), "label_timer_festival")->set_text("2d 4h");
	field<Label>(*HUD::Bottom(), "label_timer_festival")->object().set_active(true);
	HUD::Bottom()->WidgetCurrencyFestival()->show();
	HUD::Bottom()->WidgetMergeCombo()->object().set_active(true);
	for (const AlertType type : {AlertType::HabitatAcquired, AlertType::AnimalGacha})
		AlertManager::set_active(type, 2);
	field<Toaster::Toasts>(*HUD::Toaster(), "toasts_right").back()->show();
	HUD::Toaster()->get<ToastMessage>()->request("A message that needs two lines of text", 2, {});
	FlyoffManager::show_flyoff_text("x2", HUD::Bottom()->Board()->sockets().front());
}

TEST_CASE("pictures of the HUD" * doctest::skip())
{
	play_at_habitat([] {
		const char* const folder = std::getenv("FILM");
		Film film(folder ? folder : "/tmp/film", 720, 1280);
		run_for(1);
		film.shoot("level_1");
		tap(HUD::Top(), "on_currency_soft_unavailable_click", 1);
		film.shoot("locked_shop");
		Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
		run_for(0.35);
		film.shoot("candy_in_flight");

		PlayerManager::set_Level(FestivalManager::PlayerLevelRequirement() - 1); // the tab is still locked
		PlayerManager::refresh();
		ProductManager::set_IsShopUnlocked(true);
		for (const AnimalType type : HabitatManager::ActiveAnimalTypes())
			if (!AnimalManager::is_acquired(type)) AnimalManager::create_animal(type, AnimalSource::Debug);
		while (!PlayerManager::IsPendingLevelUp())
			CurrencyManager::add_amount(CurrencyType::XP, 1000, CurrencySource::Debug);
		run_for(6);
		HUD::Bottom()->Board()->pause(Main::Data());
		QueueManager::enqueue(CandyManager::get_definition(4), 3, CandySource::Reward);
		HUD::refresh();
		run_for(1);
		show_everything();
		run_for(0.45);
		film.shoot("everything");

		FlyoffManager::show_flyoffs(Main::Data(), CurrencyType::Premium, 30,
		                            HUD::Bottom()->TransformWidgetQuickBuy(),
		                            /*show_text=*/true, /*add_duration_text=*/false);
		run_for(0.8);
		film.shoot("icons");
		tap(HUD::Bottom(), "on_festival_unavailable_click", 0.9);
		film.shoot("texts");

		tap(HUD::Top(), "on_profit_per_second__click", 1);
		film.shoot("income");
		Player::click(engine::Vec2{-300, 400}); // the sky; closes the income panel
		HUD::Bottom()->WidgetCurrencyFestival()->dismiss();
		HUD::Toaster()->get<ToastEggHybrid>()->show();
		run_for(0.4);
		film.shoot("hybrid_egg");
		HabitatManager::acquire_habitat(HabitatType::DesertCactus);
		tap(HUD::Bottom(), "on_map_click", 2);
		film.shoot("map");
		ScreenManager::get<ScreenMap>()->snap_to_habitat(HabitatType::TundraLegends);
		run_for(0.2);
		film.shoot("aperture");
		run_for(2);
		film.shoot("map_end");
		tap(HUD::Bottom(), "on_menu_click", 1);
		film.shoot("menu");
		tap(ScreenManager::get_active(), "on_settings_click", 1);
		Player::click(ScreenManager::get_active()->object().in_children<engine::UIPopupList>()->object());
		run_for(0.5);
		film.shoot("languages");

		ScreenManager::show<ScreenHabitat>({});
		run_for(3);
		film.shoot("before_stage");
		ScreenManager::show<ScreenPlayerLevelUp>({});
		run_until([] { return ScreenManager::is_active<ScreenPlayerLevelUp>(); });
		run_for(0.04);
		film.shoot("stage_arrives");
	});
}
