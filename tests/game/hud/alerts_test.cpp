// The counts that the badges show.
#include "game/ads/incentivize_manager.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/widget_board.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/candy_source.h"
#include "game/enums/currency_source.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/hud/screens/screen_menu.h"
#include "game/shop/product_manager.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/touch.h"

using namespace hud_test;
using enum AlertType;

static std::vector<int32_t> s_counts;

static void on_alert_active_listener(AlertType type, int32_t count)
{
	if (type == AnimalNew) s_counts.push_back(count);
}

TEST_CASE("a suppressed badge stays at 0: for the session, or across restarts until its cooldown ends")
{
	GameFolder folder;
	folder.play([] {
		wait_for_map();
		AlertManager::on_alert_active_event.add<&on_alert_active_listener>();
		AlertManager::set_active(AnimalNew, 3);
		AlertManager::set_active(AnimalNew, 3);
		AlertManager::suppress(AnimalNew, SuppressionType::Session);
		AlertManager::set_active(AnimalNew, 4);
		CHECK(s_counts == std::vector{3, 0});
		AlertManager::suppress(AnimalEvolve, SuppressionType::Cooldown);
		CHECK(AlertManager::get_suppress_seconds_remaining(AnimalEvolve) == doctest::Approx(31'536'000));
		CHECK(SaveSystem::get_double("AlertManager::TimeEndSuppressAnimalEvolve") > Main::CurrentTime());
	});
	folder.play([] {
		wait_for_map();
		for (const AlertType type : {AnimalEvolve, AnimalNew}) AlertManager::set_active(type, true);
		CHECK(AlertManager::get_active({AnimalEvolve, AnimalNew}) == AnimalNew);
		AlertManager::release(AnimalEvolve, SuppressionType::Cooldown);
		CHECK_FALSE(AlertManager::is_active(AnimalEvolve));
		AlertManager::set_active(AnimalEvolve, true);
		CHECK(AlertManager::get_active({AnimalEvolve, AnimalNew}) == AnimalEvolve);
	});
}

TEST_CASE("a new habitat puts a badge on the shop tab, and a better candy lights the quick-buy badge")
{
	play_at_habitat([] {
		ProductManager::set_IsShopUnlocked(true);
		HUD::refresh();
		CHECK(texts_of(HUD::Bottom()->TransformButtonShop()) == "Shop");
		HabitatManager::acquire_habitat(HabitatType::DesertCactus);
		run_for(0.5);
		CHECK(texts_of(HUD::Bottom()->TransformButtonShop()) == "Shop|!");

		int32_t level = 2;
		while (PlayerManager::get_candy_level_max(level) == PlayerManager::get_candy_level_max(level - 1))
			++level;
		AlertManager::suppress(QuickBuyIncrement, SuppressionType::Session);
		PlayerManager::set_Level(level);
		PlayerManager::on_player_level_changed_event(level - 1, level);
		CHECK(AlertManager::is_active(QuickBuyIncrement) ==
		      (CandyManager::QuickBuy() < PlayerManager::get_candy_level_max()));
	});
}

TEST_CASE("badges are still updated regularly after a pause")
{
	GameFolder().play([] {
		wait_for_map();
		Main::pause_game();
		run_for(30);
		Main::unpause_game();
		run_for(3);
		AlertManager::set_active(TournamentPercentile, 1); // only the regular update counts this type again
		run_for(23);
		CHECK_FALSE(AlertManager::is_active(TournamentPercentile));
	});
}

TEST_CASE("a draw ticket counts once, and not while the draw has nothing new")
{
	play_at_habitat([] {
		PlayerManager::set_Level(AnimalGachaManager::PlayerLevelRequirement());
		CurrencyManager::set_amount(CurrencyType::TokenGachaBronze, 1, CurrencySource::Debug);
		CHECK(AlertManager::get_num_active(AlertType::AnimalGachaBronze) == 1);
		CurrencyManager::add_amount(CurrencyType::Premium, 200, CurrencySource::Debug); // buys another draw
		AlertManager::update_alerts();
		CHECK(AlertManager::get_num_active(AlertType::AnimalGachaBronze) == 2);
		AnimalManager::create_animals(HabitatManager::get_animal_types(HabitatManager::FurthestAcquired()),
		                              AnimalSource::UnitTest);
		AlertManager::update_alerts();
		CHECK(AlertManager::get_num_active(AlertType::AnimalGachaBronze) == 0);
		HabitatManager::acquire_habitat(HabitatType::DesertCactus);
		AlertManager::update_alerts();
		CHECK(AlertManager::get_num_active(AlertType::AnimalGachaBronze) == 2);
	});
}

TEST_CASE("badges count spins, queued candies and offerwall points")
{
	play_at_habitat([] {
		PlayerManager::set_Level(20);
		PlayerManager::refresh();
		HUD::refresh();
		AlertManager::update_alerts();
		const auto count = [](AlertType type) { return AlertManager::get_num_active(type); };

		CHECK(count(FortuneWheel) == 0);
		CurrencyManager::add_amount(CurrencyType::TokenFortuneWheel, 1, CurrencySource::Debug);
		run_for(23); // The regular update reaches every type within this time.
		CHECK(count(FortuneWheel) == 1);
		CurrencyManager::set_amount(CurrencyType::TokenFortuneWheel, 0, CurrencySource::Debug);
		CHECK(count(FortuneWheel) == 0);

		HUD::Bottom()->Board()->pause(Main::Data()); // keeps the queue from emptying onto the board
		run_for(1);
		const int32_t queued = count(QueueCandy);
		QueueManager::enqueue(CandyManager::get_definition(2), CandySource::Reward);
		CHECK(count(QueueCandy) == queued + 1);

		IncentivizeManager::add_points(IncentType::Tapjoy, 5);
		CHECK(count(TapjoyPoints) == 1);
		open<ScreenMenu>();
		CHECK(count(TapjoyPoints) == 0); // shown only on the habitat and the map
	});
}
