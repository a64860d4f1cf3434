// Packs: when each is offered, what it contains, and buying it by touch.
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/animal_source.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_definition_kinds.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/shop/ui/popups/popup_purchase_successful.h"
#include "game/shop/ui/products/widget_product_pack.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/shop/ui/toasts/toast_product_pack.h"
#include "game/text/number_texts.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_generic_message.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/game/events/festival_fixture.h"
#include "tests/game/shop/offers_fixture.h"
#include "tests/support/touch.h"

#include <algorithm>
#include <cmath>
#include <map>

using namespace shop;
using enum ProductTypeIAP;

namespace {

ProductPack& pack(ProductTypeIAP type) { return *ProductManager::get<ProductPack>(type); }

// Returns the type of the pack on offer. Steps frames first, in which a due change of packs happens.
ProductTypeIAP offered()
{
	ProductManager::get_active_product_pack();
	Player::step(2);
	const ProductPack* const active = ProductManager::get_active_product_pack();
	return active ? active->ProductTypeIAP() : Invalid;
}

void reach_the_desert()
{
	HabitatManager::acquire_habitat(HabitatType::DesertCactus);
	reach_level(15);
}

// Presses the buy button of the open pack popup and returns the success popup once it takes input.
PopupPurchaseSuccessful* buy_pack()
{
	tap(wait_for<PopupProductPack>()->object().in_children<WidgetProductPack>().get(), "on_purchase_click");
	auto* const success = wait_for<PopupPurchaseSuccessful>();
	CHECK(success->IsInputDisabled());
	run_until([&] { return !success->IsInputDisabled(); }, 6);
	return success;
}

double gem_price(const std::string& product)
{
	return dynamic_cast<ProductStandard&>(*ProductManager::get_product(product + "::"))
	    .PriceDefault()
	    .Amount();
}

// Returns what a reward costs in the shop, in gems. Treats are not sold there: the silver draw, which gives
// Epic animals, sets their price by the 110 treats that the shop asks for one.
double price_in_gems(const RewardDefinition& reward)
{
	const double bronze_draw = gem_price("ProductAnimalGachaBronzePremium");
	const double silver_draw = gem_price("ProductAnimalGachaSilverPremium");
	const double treat = silver_draw / 110;
	const double spin = 630.0 / 15; // The same price buys 630 gems or 15 spins.
	if (const auto* const animal = dynamic_cast<const RewardDefinitionAnimal*>(&reward))
		return ProductManager::get_product(animal->AnimalType())->PriceDefault().Amount() * treat;
	const auto* const money = dynamic_cast<const RewardDefinitionCurrency*>(&reward);
	if (!money) return gem_price("ProductFestivalRewardBundleGold"); // The packs' crates are Gold or better.
	switch (money->CurrencyType()) {
	case CurrencyType::Treat: return money->MinValue() * treat;
	case CurrencyType::TokenGachaBronze: return money->MinValue() * bronze_draw;
	case CurrencyType::TokenGachaSilver: return money->MinValue() * silver_draw;
	case CurrencyType::TokenFortuneWheel: return money->MinValue() * spin;
	case CurrencyType::Festival:
		return money->MinValue() / FestivalManager::get_currency_festival_per_currency_premium(1.0);
	default: return 0;
	}
}

} // namespace

TEST_CASE("packs: a pack ends when bought or by time, and the next follows later, also while closed")
{
	GameFolder folder;
	play_at(folder, 12, [] {
		CHECK(offered() == Invalid);
		CHECK(ProductManager::IsPackPendingStart());
		reach_the_desert();
		CHECK(offered() == PackStarter);
		CHECK(std::round(pack(PackStarter).SecondsRemaining() / HOUR) == 72);
		CHECK(ProductManager::IsPremiumPackAvailable());
		validate(pack(PackStarter));
		CHECK(offered() == Invalid);
		CHECK(std::round(ProductManager::PackCooldownSecondsRemaining() / HOUR) == 72);
		CHECK_FALSE(pack(PackStarter).IsAvailable()); // sold once
		CHECK_FALSE(ProductManager::IsPremiumPackAvailable());
	});
	play_at(folder, 12 + 71, [] { CHECK(offered() == Invalid); });
	play_at(folder, 12 + 73, [] { CHECK(offered() == PackDesertCactus); });
	play_at(folder, 12 + 73 + 47, [] {
		CHECK(ProductManager::get_products(ShopCategory::Pack).at(0) == &pack(PackDesertCactus));
		HabitatManager::acquire_habitat(HabitatType::IceBlue);
		CHECK(offered() == PackDesertCactus); // A new habitat does not end the current pack.
		pass(2 * HOUR);
		CHECK(offered() == Invalid);
		HabitatManager::on_habitat_socket_acquired_event(HabitatType::IceBlue, 1);
		CHECK(offered() == PackIceBlue);
		CHECK_FALSE(ProductManager::IsPackOnCooldown());
	});
}

TEST_CASE(
    "packs: a pack is sold only while the player can use its animal, its treats and each of its tickets")
{
	play_at_noon([] {
		for (const HabitatType habitat : {HabitatType::DesertCactus, HabitatType::MountainPurple,
		                                  HabitatManager::get_habitat_type(AnimalType::WolfDire)})
			HabitatManager::acquire_habitat(habitat);
		reach_level(15);
		ProductManager::set_active_product_pack(&pack(PackWolf));
		CHECK(offered() == PackWolf);
		AnimalManager::create_animal(AnimalType::WolfDire, AnimalSource::EggHatch);
		CHECK(offered() != PackWolf);

		// These habitats have two Epic species and a Legendary one left for silver draws.
		CurrencyManager::add_amount(CurrencyType::TokenGachaSilver, 2, CurrencySource::Debug);
		CHECK(pack(PackTokenGacha).IsAvailable()); // contains one silver ticket
		CurrencyManager::add_amount(CurrencyType::TokenGachaSilver, 1, CurrencySource::Debug);
		CHECK_FALSE(pack(PackTokenGacha).IsAvailable());

		// Treats buy animals of the furthest habitat and evolutions.
		for (const HabitatType habitat : LineageManager::ActiveHabitatTypes())
			HabitatManager::acquire_habitat(habitat);
		for (const Ptr<AnimalDefinition>& species : AnimalManager::get_definitions())
			if (species->AnimalType() != AnimalType::WolfGrey && species->AnimalType() != AnimalType::Ibex)
				AnimalManager::create_animal(species, AnimalSource::UnitTest);
		AnimalManager::set_IsEvolutionUnlocked(true);
		CHECK(pack(PackStarter).IsAvailable()); // Treats can still evolve an animal into the missing Ibex.
		AnimalManager::create_animal(AnimalType::Ibex, AnimalSource::UnitTest);
		CHECK_FALSE(pack(PackStarter).IsAvailable()); // The missing grey wolf comes only from eggs.
		pack(PackStarter).setup("0|4|259200|Platinum");
		CHECK_FALSE(pack(PackStarter).IsAvailable()); // Crates hold treats, tickets and eggs.
	});
}

TEST_CASE("the shop names the balloons that a purchase earns, and they are paid, also after the last prize")
{
	GameFolder().play([] {
		festival::start_on(0);
		run_to_habitat();
		unlock_festivals();
		set_best_profit(4); // cash is sold once the animals earn
		ProductManager::set_IsShopUnlocked(true);
		ScreenManager::show<ScreenShop>({UISource::DebugMenu});
		const ProductBase* const cash = ProductManager::get<ProductCurrencySoft>().at(1);
		WidgetProductBase* const widget = wait_for<ScreenShop>()->get_widget(cash);
		REQUIRE(widget);
		CHECK(shows(widget, "+1,260"));
		CurrencyManager::set_amount(CurrencyType::Festival, 28'500, CurrencySource::Debug);
		widget->refresh();
		CHECK(shows(widget, "+1,260"));
		CurrencyManager::add_amount(CurrencyType::Premium, 10'000, CurrencySource::Debug);
		widget->purchase({});
		CHECK(CurrencyManager::get_amount(CurrencyType::Festival) == 28'500 + 1260);
	});
}

TEST_CASE(
    "packs: balloons are sold while the finale asks for all, and are paid in treats once they come too late")
{
	GameFolder().play([] {
		festival::start_on(0);
		open_the_store();
		run_to_habitat();
		unlock_festivals();
		ProductPack& balloons = pack(PackFestival);
		const auto show_pack = [&] {
			PopupManager::show<PopupProductPack>({engine::Ref(&balloons), UISource::DebugMenu});
			return wait_for<PopupProductPack>();
		};
		const int32_t finale = int32_t(festival::track(2).Objectives().back()->Goal());
		CurrencyManager::set_amount(CurrencyType::Festival, finale - 2499, CurrencySource::Debug);
		CHECK_FALSE(balloons.IsAvailable()); // The pack contains 2500.
		CurrencyManager::set_amount(CurrencyType::Festival, finale - 2500, CurrencySource::Debug);
		CHECK(balloons.IsAvailable());

		answer_receipts(hadrix::IAPReceiptValidator::Result::NoAnswer);
		tap(show_pack()->object().in_children<WidgetProductPack>().get(), "on_purchase_click");
		tap(wait_for<PopupGenericMessage>(), "on_dismiss_click", 1.5);
		festival::return_on(6.5);
		run_until([] { return !FestivalManager::IsActive(); }, 5);
		PopupManager::dismiss_all();
		const double treats = balance(CurrencyType::Treat);
		answer_receipts(hadrix::IAPReceiptValidator::Result::Valid);
		run_until([&] { return balloons.NumPurchases() == 1; }, IAPManager::VALIDATION_RETRY_INTERVAL);
		const auto paid = balloons.Rewards().at(0)->get_reward<RewardCurrency>();
		REQUIRE(paid);
		CHECK(balance(CurrencyType::Treat) >= treats + paid->Amount());
		CHECK(shows(wait_for<PopupPurchaseSuccessful>(), StringHelper::to_string(paid->Amount())));
		const double worth = balloons.get_amount() +
		                     price_in_gems(RewardDefinitionCurrency(CurrencyType::Treat, paid->Amount())) +
		                     price_in_gems(*balloons.get_reward_definition(1));
		CHECK(worth >= double(balloons.RelativeValue()) * 1400); // The same price buys 1400 gems alone.

		festival::return_on(8);
		run_until(&FestivalManager::IsActive, 5);
		PopupManager::dismiss_all();
		run_for(0.5);
		CHECK(shows(show_pack(), "2,500"));
		for (const int32_t amount : {finale - 1, finale}) {
			CurrencyManager::set_amount(CurrencyType::Festival, amount, CurrencySource::Debug);
			validate(balloons);
			CHECK(balloons.Rewards().at(0)->contains(CurrencyType::Treat) == (amount == finale));
		}
	});
}

TEST_CASE("packs: a pack without an end stays until it is bought, and a single pack is offered again")
{
	play_at_noon([] {
		for (ProductPack* const each : ProductManager::get<ProductPack>()) each->setup("");
		pack(PackCurrencySoft).setup("1|2.5|-1|Treat,5");
		reach_level(8);
		CHECK(offered() == Invalid);
		// This makes level 15 unnecessary, and starts a pack.
		ProductManager::set_not_enough_currency_viewed(CurrencyType::Soft);
		CHECK(pack(PackCurrencySoft).IsActive());
		CHECK(pack(PackCurrencySoft).DisplayRelativeValue() == "x2.5 value");
		UIManager::set_Language("German");
		CHECK(pack(PackCurrencySoft).DisplayRelativeValue() == "Wert x2,5");
		pass(400 * DAY);
		CHECK(offered() == PackCurrencySoft);
		validate(pack(PackFestival));
		CHECK(offered() == PackCurrencySoft);
		validate(pack(PackCurrencySoft));
		CHECK(offered() == Invalid);
		pass(3 * DAY + 1);
		CHECK(offered() == PackCurrencySoft);
	});
}

TEST_CASE("packs: the weekend, first-week and first-month packs are valid on the right days")
{
	play_at_noon([] {
		for (int day = 0; day <= 30; ++day, pass(DAY)) {
			CAPTURE(day);
			CHECK(pack(PackWeekend).is_valid() == (day % 7 >= 5));
			CHECK(pack(PackFirstWeek).is_valid() == (day >= 7));
			CHECK(pack(PackFirstMonth).is_valid() == (day >= 30));
		}
	});
}

TEST_CASE("packs: a pack with a malformed text is not offered, but still grants its gems if paid for")
{
	play_at_noon([] {
		reach_the_desert();
		ProductPack& starter = pack(PackStarter);
		const std::pair<const char*, int32_t> cases[] = {{"7|5|60", 7},
		                                                 {"8|5", 7},
		                                                 {"9|much|60|Treat,5", 9},
		                                                 {"first|5|60|Treat,5", 0},
		                                                 {"3|5|60|Nothing", 3}};
		for (const auto& [text, sort_order] : cases) {
			starter.setup(text);
			CHECK(starter.SortOrder() == sort_order);
			CHECK_FALSE(starter.IsAvailable());
		}
		set_gems(0);
		validate(starter);
		CHECK(gems() == 630);
		CHECK(starter.NumPurchases() == 1);
		CHECK(ProductManager::TotalIAPUSD() == 1.99f);
	});
}

TEST_CASE("packs: the toast leads to the pack, which is bought by touch and gives what it showed")
{
	play_at_noon([] {
		go_online();
		reach_the_desert();
		set_gems(0);
		const double treats = balance(CurrencyType::Treat);
		REQUIRE(offered() == PackStarter);
		tap_toast<ToastProductPack>();
		for (const char* const text : {"Starter pack", "60", "630 gems", "US$\u00a01.99", "x4 value"})
			CHECK_MESSAGE(shows(wait_for<PopupProductPack>(), text), std::string(text));

		PopupPurchaseSuccessful* const success = buy_pack();
		CHECK(shows(success, "630 gems"));
		CHECK(shows(success, "60"));
		CHECK(gems() == 630);
		CHECK(balance(CurrencyType::Treat) == treats + 60);
		tap(success, "on_dismiss_click", 0.5);
		CHECK_FALSE(PopupManager::is_active<PopupPurchaseSuccessful>());
		CHECK_FALSE(ScreenManager::is_active<ScreenRewards>());

		PopupManager::show<PopupProductPack>({engine::Ref(&pack(PackStarter)), UISource::DebugMenu});
		tap(wait_for<PopupProductPack>()->object().in_children<WidgetProductPack>().get(),
		    "on_unavailable_click");
		CHECK(shows(FlyoffManager::Data(), "Already bought"));
	});
}

TEST_CASE("packs: the toast outlasts the popups that greet a player, and returns after a change of screen")
{
	play_at_noon([] {
		reach_the_desert();
		REQUIRE(offered() == PackStarter);
		const ToastProductPack* const toast = HUD::Toaster()->get<ToastProductPack>();
		REQUIRE(HUD::Toaster()->request_toast<ToastProductPack>());
		run_for(3);
		for (int popup = 0; popup < 3; ++popup) {
			open<PopupQuitGame>();
			run_for(15);
			Player::tap(engine::Key::Escape);
			run_for(0.5);
		}
		CHECK(toast->IsIdle());
		CHECK(toast->RemainingWait() > 19);
		run_for(4);
		tap(HUD::Bottom(), "on_map_click", 0.5);
		CHECK_FALSE(toast->IsIdle());
		run_until([&] { return toast->IsIdle(); }, 10);
		run_for(11);
		CHECK(toast->IsOnCooldown()); // It came back for ten seconds.
	});
}

TEST_CASE("packs: quick changes of screen bring the toast back a few times only")
{
	play_at_noon([] {
		reach_the_desert();
		const ToastProductPack* const toast = HUD::Toaster()->get<ToastProductPack>();
		const auto is_shown = [&] {
			if (PopupManager::is_any_active()) Player::tap(engine::Key::Escape); // One announces a candy.
			return toast->IsIdle();
		};
		HUD::Toaster()->request_toast<ToastProductPack>();
		for (int look = 0; look < 9 && !toast->IsOnCooldown(); ++look) {
			run_until(is_shown, 20);
			tap(HUD::Bottom(), "on_menu_click", 1);
			Player::tap(engine::Key::Escape);
		}
		CHECK(toast->IsOnCooldown());
	});
}

TEST_CASE("packs: a pack whose weekend ends while its popup is open says that the offer is over")
{
	play_at_noon([] {
		go_online();
		reach_the_desert();
		pass(6 * DAY);
		REQUIRE(ProductManager::set_active_product_pack(&pack(PackWeekend)));
		CHECK(std::round(pack(PackWeekend).SecondsRemaining() / HOUR) == 12);
		pass(12 * HOUR - 30);
		PopupManager::show<PopupProductPack>({engine::Ref(&pack(PackWeekend)), UISource::DebugMenu});
		PopupProductPack* const popup = wait_for<PopupProductPack>();
		CHECK(pack(PackWeekend).SecondsRemaining() > 0);
		run_until([] { return !pack(PackWeekend).is_valid(); });
		CHECK(pack(PackWeekend).SecondsRemaining() == 0);
		run_for(2); // The button turns grey once the countdown has ended.
		tap(popup->object().in_children<WidgetProductPack>().get(), "on_unavailable_click");
		CHECK(shows(FlyoffManager::Data(), "The offer is over"));
	});
}

TEST_CASE("packs: a pack's crate opens after the thanks, and its popup shows no reward of another pack")
{
	play_at_noon([] {
		go_online();
		reach_the_desert();
		PopupManager::show<PopupProductPack>({engine::Ref(&pack(PackStarter)), UISource::DebugMenu});
		PopupProductPack* const popup = wait_for<PopupProductPack>();
		tap(popup, "on_dismiss_click");
		CHECK(popup->IsDeclined());
		run_for(0.5);

		ProductPack& crate = pack(PackTokenGacha);
		crate.setup("1|5|60|Gold");
		PopupManager::show<PopupProductPack>({engine::Ref(&crate), UISource::DebugMenu});
		CHECK_FALSE(shows(wait_for<PopupProductPack>(), "60"));
		tap(buy_pack(), "on_dismiss_click");
		CHECK(crate.Rewards().at(0)->IsClaimed());
		run_until([] { return ScreenManager::is_active<ScreenRewards>(); }, 2);
	});
}

TEST_CASE(
    "packs: every shipped pack is worth what it promises, fits its popups, and sells through its widget")
{
	GameFolder().play([] {
		start_with_festivals();
		open_the_store();
		ABVariables::DAILY_REWARD_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(99);
		run_to_habitat();
		reach_level(FestivalManager::PlayerLevelRequirement());
		FestivalManager::refresh();
		REQUIRE(FestivalManager::IsActive()); // otherwise its currency is refused
		const std::vector<ProductCurrencyPremium*> gem_products =
		    ProductManager::get<ProductCurrencyPremium>();
		for (ProductPack* const each : ProductManager::get<ProductPack>()) {
			INFO(each->SaveKeyBase(), each->ABVariableData());
			CHECK(each->NumRewards() >= 1);
			CHECK(each->NumRewards() <= 2);
			CHECK((each->Duration() > 0 || each->ProductTypeIAP() == PackFestival));
			CHECK_FALSE(each->Description().empty());
			double worth = each->get_amount();
			for (int32_t index = 0; index < each->NumRewards(); ++index)
				worth += price_in_gems(*each->get_reward_definition(index));
			const auto gems_alone = ProductCurrencyPremium::get_product(gem_products, each->PriceTier());
			CHECK(worth >= double(each->RelativeValue()) * gems_alone->get_amount());

			PopupManager::dismiss_all();
			run_for(0.2);
			PopupManager::show<PopupProductPack>({engine::Ref(each), UISource::DebugMenu});
			auto* const widget =
			    wait_for<PopupProductPack>()->object().in_children<WidgetProductPack>().get();
			set_gems(0);
			std::map<CurrencyType, double> expected; // the balances that the listed currencies lead to
			for (int32_t index = 0; index < each->NumRewards(); ++index)
				if (const auto money = std::dynamic_pointer_cast<RewardDefinitionCurrency>(
				        each->get_reward_definition(index)))
					expected[money->CurrencyType()] = balance(money->CurrencyType()) + money->MaxValue();
			widget->invoke_purchase(); // Its button sells nothing until the pack's occasion has come.
			CHECK(shows(wait_for<PopupPurchaseSuccessful>(), StringHelper::build_string(each->Delta(), 0)));
			const auto is_crate = [](const Ptr<RewardBundle>& bundle) { return bundle->NumRewards() > 1; };
			// A crate may add to any of these currencies.
			const bool has_crate = std::ranges::any_of(each->Rewards(), is_crate);
			expected[CurrencyType::Premium] = each->get_amount();
			for (const auto& [type, amount] : expected) {
				if (has_crate || type == CurrencyType::Soft) // cash is also earned meanwhile
					CHECK(balance(type) >= amount);
				else
					CHECK(balance(type) == amount);
			}
			CHECK(each->NumPurchases() == 1);
			for (const Ptr<RewardBundle>& bundle : each->Rewards()) CHECK((bundle && bundle->IsClaimed()));
		}
	});
}

TEST_CASE("packs: every gem product is bought by touch in the gem popup and gives what it showed")
{
	play_at_noon([] {
		go_online();
		reach_level(4);
		for (ProductCurrencyPremium* const product : ProductManager::get<ProductCurrencyPremium>()) {
			set_gems(0);
			const auto price = std::make_shared<CurrencyDelta>(CurrencyType::Premium, product->get_amount(),
			                                                   CurrencySource::ProductCandy);
			PopupManager::show<PopupNotEnoughCurrencyPremium>({price, UISource::DebugMenu});
			WidgetProductBase* const widget = wait_for<PopupNotEnoughCurrencyPremium>()->get_widget(product);
			REQUIRE(widget);
			const std::string amount = StringHelper::build_string(*price, 0);
			CHECK(shows(widget, amount));
			tap(widget, "on_purchase_click");
			auto* const success = wait_for<PopupPurchaseSuccessful>();
			CHECK(shows(success, amount));
			CHECK(gems() == price->Amount());
			run_until([&] { return !success->IsInputDisabled(); }, 6);
			tap(success, "on_dismiss_click");
			run_until([] { return PopupManager::stack().empty(); }, 2);
		}
	});
}
