#include "engine/content/texts.h"
#include "engine/ui/panel.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/popups/popup_confirmation_product.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/shop/ui/popups/popup_not_enough_currency_soft.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/shop/ui/popups/popup_purchase_successful.h"
#include "game/shop/ui/products/widget_product_coupon.h"
#include "game/shop/ui/products/widget_product_pack.h"
#include "game/shop/ui/screen/shop_row_pool.h"
#include "game/shop/ui/screen/widget_shop_row_offerwall.h"
#include "game/shop/ui/screen/widget_shop_row_pack.h"
#include "game/shop/ui/screen/widget_shop_row_video.h"
#include "game/text/number_texts.h"
#include "game/ui/popups/popup_generic_message.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/game/shop/shop_screen_fixture.h"
#include "tests/support/film.h"
#include "tests/support/store.h"
#include "tests/support/touch.h"

#include <cstdlib>
#include <optional>

using namespace shop;
using economy_test::HOUR;
using hadrix::IAPReceiptValidator;

namespace {

const ScrollViewLayout::Widgets& sections_of(ScreenShop& screen)
{
	return screen.object().get<ScrollViewLayout>()->Rows();
}

std::string titles_of(ScreenShop& screen)
{
	std::string titles;
	for (const auto& section : sections_of(screen))
		if (section->Data()) titles += static_cast<WidgetScrollableShop&>(*section).get_category_text() + "|";
	return titles;
}

WidgetProductBase* bring_into_view(ScreenShop& screen, const ProductBase* product)
{
	screen.snap_to_data(product);
	run_for(0.2);
	WidgetProductBase* const widget = screen.get_widget(product);
	REQUIRE(is_in_view(widget));
	return widget;
}

void wait_for_input()
{
	run_for(0.2);
	run_until([] { return !UIManager::IsInputLocked(); }, 10);
	run_for(0.7);
}

// Set SHOP_PICTURES to a folder to see what these tests see.
void shoot(const std::string& name)
{
	static std::optional<Film> s_film;
	const char* const folder = std::getenv("SHOP_PICTURES");
	if (!folder) return;
	if (!s_film) s_film.emplace(folder, 720, 1280);
	s_film->shoot(name);
}

} // namespace

TEST_CASE("shop screen: the sections follow the level, and each can be dragged into view")
{
	const struct {
		int32_t level;
		int32_t offerwall_level;
		const char* incentives;
	} CASES[] = {
	    {4, 10, ""}, {10, 10, "Free rewards|"}, {15, 99, "Free rewards|"}, {30, 10, "Free rewards|"}};
	for (const auto& each : CASES)
		GameFolder().play([&] {
			CAPTURE(each.level);
			start_connected(each.level);
			set_remote(ABVariables::OFFERWALL_PLAYER_LEVEL_REQUIREMENT, each.offerwall_level);
			CHECK(WidgetShopRowVideo::IsAvailable() == (each.level == 15));
			preload_shop_rows(ScreenManager::Data()->object()); // as a game outside the tests does
			ScreenShop& screen = open_shop();
			const auto spare_row = Main::RecyclingBin()->in_children<WidgetShopRow>();
			CHECK(bool(spare_row) == (each.level < 30)); // The longest shop uses all of them.
			CHECK(titles_of(screen) == "|Gems|Cash|Animals|" + std::string(each.incentives) + "|");
			shoot(std::to_string(each.level) + "_top");
			for (const char* const visit : {"_end", "_end_again"}) {
				drag_shop_to_end();
				const auto footer = screen.object().in_children<WidgetShopFooter>(/*with_inactive=*/false);
				REQUIRE(footer);
				const float footer_y = Player::place_of(footer->object()).y;
				CHECK((footer_y > -470 && footer_y < -400)); // just above the navigation
				shoot(std::to_string(each.level) + visit);
				tap(HUD::Bottom(), "on_habitat_click");
				wait_for<ScreenHabitat>();
				open_shop();
			}
		});
}

TEST_CASE("shop screen: each button or link that opens the shop scrolls to its section")
{
	GameFolder().play([] {
		start_connected(20);
		static std::string s_links;
		ScreenShop::on_screen_shop_hyperlink_event
		    .add<+[](const std::string& name) { s_links += name + " "; }>();
		ScreenShop* screen = nullptr;
		const auto shows = [&](ShopCategory category) {
			screen = wait_for<ScreenShop>();
			run_for(1.5);
			return is_in_view(screen->get_widget<WidgetShopRow>(category));
		};
		const auto leave = [] {
			tap(HUD::Bottom(), "on_habitat_click");
			wait_for<ScreenHabitat>();
		};
		const auto run_short_of = [](CurrencyType type) {
			return Arguments{std::make_shared<CurrencyDelta>(type, 1e6, CurrencySource::ProductCandy),
			                 UISource::DebugMenu};
		};
		using enum ShopCategory;

		tap(HUD::Top(), "on_currency_soft_click");
		CHECK(shows(CurrencySoft_01));
		shoot("cash");
		leave();
		tap(HUD::Top(), "on_currency_premium_click");
		CHECK(shows(CurrencyPremium_00));
		shoot("gems");
		leave();
		PopupManager::show<PopupNotEnoughCurrencySoft>(run_short_of(CurrencyType::Soft));
		tap(wait_for<PopupNotEnoughCurrencySoft>(), "on_shop_click");
		CHECK(shows(CurrencySoft_01));
		PopupManager::show<PopupNotEnoughCurrencyPremium>(run_short_of(CurrencyType::Premium));
		tap(wait_for<PopupNotEnoughCurrencyPremium>(), "on_shop_click");
		CHECK(shows(CurrencyPremium_00));

		screen->on_animals_click();
		CHECK(shows(Animal_00));
		screen->refresh(); // keeps the position
		screen->on_multiplier_click();
		CHECK(shows(Animal_00));
		screen->go_to(ProductTypeIAP::PackStarter);
		CHECK(shows(CurrencyPremium_00));
		CHECK(s_links == "Animal PackStarter ");

		screen->scroll_to_data(Video);
		run_for(0.4);
		CHECK(is_in_view(screen->get_widget<WidgetShopRow>(CurrencyPremium_00)));
		CHECK(shows(Video));
		screen->snap_to_data("00220");
		CHECK(shows(CurrencyPremium_00));
		CHECK_FALSE(screen->get_widget<WidgetShopRowVideo>(Offerwall));
	});
}

TEST_CASE("shop screen: a refresh keeps the scroll position while offerwall points wait")
{
	GameFolder().play([] {
		start_connected(30);
		set_remote(ABVariables::OFFERWALL_PLAYER_LEVEL_REQUIREMENT, 10);
		ScreenShop& screen = open_shop();
		screen.on_animals_click();
		run_for(1.5);
		IncentivizeManager::add_points(IncentType::Tapjoy, 1);
		REQUIRE(IncentivizeManager::has_points(IncentType::Offerwall));
		REQUIRE(IncentivizeManager::is_available(screen.IncentTypeOfferwall()));
		screen.refresh(); // as a purchase does
		run_for(1.5);
		CHECK(is_in_view(screen.get_widget<WidgetShopRow>(ShopCategory::Animal_00)));
	});
}

TEST_CASE("shop screen: its first visible frame has no text of the last visit")
{
	GameFolder().play([] {
		start_connected(12);
		ScreenShop& screen = open_shop();
		const std::string last_visit = hud_test::texts_of(&screen);
		Player::tap(engine::Key::Escape);
		run_for(1);
		reach_level(30); // The bundles hold more coins.
		ProductManager::set_shop_level();
		tap(HUD::Bottom(), "on_shop_click");
		const auto panel = screen.object().get<engine::UIPanel>();
		while (!screen.object().active_in_hierarchy() || panel->alpha() == 0) Player::step();
		const std::string first_frame = hud_test::texts_of(&screen);
		Player::step(5);
		CHECK(first_frame == hud_test::texts_of(&screen));
		CHECK(first_frame != last_visit);
	});
}

TEST_CASE("shop screen: gems that the wallet cannot hold are refused before the store is asked")
{
	GameFolder().play([] {
		start_connected(12);
		auto* const product =
		    ProductManager::get<ProductCurrencyPremium>(ProductTypeIAP::CurrencyPremium_00630_USD005);
		const CurrencyType type = product->CurrencyType();
		CurrencyManager::set_amount(type, CurrencyManager::get_amount_max(type) - 600, CurrencySource::Debug);
		ScreenShop& screen = open_shop();
		screen.snap_to_data(product);
		run_for(0.2);
		tap(screen.get_widget(product), "on_purchase_click", 2);
		CHECK(PopupManager::is_active<PopupGenericMessage>());
		CHECK(product->NumPurchases() == 0);
	});
}

TEST_CASE("shop screen: every product is bought by touch, for what its widget shows")
{
	GameFolder().play([] {
		start_connected(12);
		ScreenShop& screen = open_shop();
		const auto number = [](double amount) { return StringHelper::to_string(amount, 2, true); };

		for (ProductCurrencyPremium* const product : ProductManager::get<ProductCurrencyPremium>()) {
			CAPTURE(product->UniqueID());
			WidgetProductBase* const widget = bring_into_view(screen, product);
			const double before = gems();
			tap(widget, "on_purchase_click");
			wait_for<PopupPurchaseSuccessful>();
			CHECK(shows(widget, product->DisplayPrice()));
			run_for(3);
			PopupManager::dismiss_all();
			wait_for_input();
			CHECK(gems() >= before + product->get_amount()); // a coupon may add to it
		}

		const auto buy_coins = [&](ProductCurrencySoft* product, double price, double amount) {
			WidgetProductBase* const widget = bring_into_view(screen, product);
			CHECK(shows(widget, "$" + number(amount)));
			const double gems_before = gems(), coins_before = coins();
			tap(widget, "on_purchase_click");
			if (price > 0) {
				CHECK(shows(widget, number(price)));
				tap(wait_for<PopupConfirmationProduct>(), "on_confirm_click");
			}
			run_for(0.2);
			CHECK(UIManager::IsInputLocked()); // until the coins have flown
			wait_for_input();
			CHECK(gems() == gems_before - price);
			CHECK(coins() == coins_before + amount);
		};
		set_gems(40'000);
		const std::vector<ProductCurrencySoft*> bundles = ProductManager::get<ProductCurrencySoft>();
		buy_coins(bundles.front(), 0, ProductManager::get_amount_currency_soft_free());
		for (ProductCurrencySoft* const product : bundles)
			buy_coins(product, product->PriceDefault().Amount(),
			          ProductManager::get_amount_currency_soft(product));

		ProductAnimal* const animal = ProductManager::get_active_product_animals().at(0);
		CurrencyManager::set_amount(CurrencyType::Treat, animal->PriceAmount(), CurrencySource::Debug);
		tap(bring_into_view(screen, animal), "on_purchase_click");
		ScreenAnimalAcquired* const acquired = wait_for<ScreenAnimalAcquired>();
		CHECK(AnimalManager::is_acquired(animal->Definition()));
		run_for(2);
		tap(acquired, "on_dismiss_click");
		wait_for<ScreenShop>();
		CHECK(is_in_view(screen.get_widget(animal)));
		CHECK_FALSE(find_button(screen.get_widget(animal), "on_purchase_click"));
		shoot("animal_bought");
	});
}

TEST_CASE("shop screen: a confirmation buys what it shows, even if a receipt rebuilds the shop behind it")
{
	GameFolder().play([] {
		start_connected(15);
		HabitatManager::acquire_habitat(HabitatType::DesertCactus);
		ProductManager::cycle_product_pack();
		ScreenShop& screen = open_shop();
		ProductPack* const pack = ProductManager::get_active_product_pack();
		REQUIRE(pack);
		answer_receipts(IAPReceiptValidator::Result::NoAnswer);
		PopupManager::show<PopupProductPack>({engine::Ref(pack), UISource::DebugMenu});
		tap(wait_for<PopupProductPack>()->object().in_children<WidgetProductPack>().get(),
		    "on_purchase_click");
		tap(wait_for<PopupGenericMessage>(), "on_dismiss_click", 1);
		tap(PopupManager::get<PopupProductPack>(), "on_dismiss_click");
		wait_for_input();

		ProductCurrencySoft* const bundle = ProductManager::get<ProductCurrencySoft>().at(1);
		CurrencyManager::add_amount(CurrencyType::Premium, 5'000, CurrencySource::IAP);
		set_coins(0);
		tap(bring_into_view(screen, bundle), "on_purchase_click");
		auto* const confirmation = wait_for<PopupConfirmationProduct>();
		answer_receipts(IAPReceiptValidator::Result::Valid);
		run_until([] { return PopupManager::is_active<PopupPurchaseSuccessful>(); },
		          IAPManager::VALIDATION_RETRY_INTERVAL + 1);
		const double before = gems();
		run_for(5);
		tap(PopupManager::get<PopupPurchaseSuccessful>(), "on_dismiss_click", 1);
		tap(confirmation, "on_confirm_click");
		wait_for_input();
		CHECK(before - gems() == bundle->PriceDefault().Amount());
		CHECK(coins() == doctest::Approx(ProductManager::get_amount_currency_soft(bundle)).epsilon(0.01));
	});
}

TEST_CASE("shop screen: the animals of every habitat are bought by touch, for the treats shown")
{
	GameFolder().play([] {
		start_connected(30);
		for (const HabitatType habitat : LineageManager::ActiveHabitatTypes()) {
			if (HabitatManager::get_animal_types(habitat).empty()) continue;
			HabitatManager::acquire_habitat(habitat);
			ScreenManager::show<ScreenShop>({UISource::DebugMenu});
			ScreenShop& screen = *wait_for<ScreenShop>();
			REQUIRE_FALSE(ProductManager::get_active_product_animals().empty());
			for (ProductAnimal* const animal : ProductManager::get_active_product_animals()) {
				CAPTURE(animal->UniqueID());
				CurrencyManager::set_amount(CurrencyType::Treat, 500, CurrencySource::Debug);
				const double price = animal->PriceAmount();
				WidgetProductBase* const widget = bring_into_view(screen, animal);
				CHECK(shows(widget, StringHelper::to_string(price, 2, true)));
				tap(widget, "on_purchase_click");
				CHECK(CurrencyManager::get_amount(CurrencyType::Treat) == 500 - price);
				CHECK(AnimalManager::is_acquired(animal->Definition()));
				ScreenAnimalAcquired* const acquired = wait_for<ScreenAnimalAcquired>();
				CHECK_FALSE(shows(acquired, "$0")); // what it earns a minute
				run_for(2);
				tap(acquired, "on_dismiss_click");
				wait_for<ScreenShop>();
			}
			screen.dismiss(UISource::DebugMenu);
			run_for(1);
			PopupManager::dismiss_all();
		}
	});
}

TEST_CASE("shop screen: a new habitat's animals are on sale, also after a bought animal led to its habitat")
{
	GameFolder().play([] {
		start_connected(30);
		CurrencyManager::set_amount(CurrencyType::Treat, 500, CurrencySource::Debug);
		ProductAnimal* const first = ProductManager::get_active_product_animals().front();
		tap(bring_into_view(open_shop(), first), "on_purchase_click");
		ScreenAnimalAcquired* const acquired = wait_for<ScreenAnimalAcquired>();
		run_for(2);
		tap(acquired, "on_habitat_click");
		wait_for<ScreenHabitat>();
		HabitatManager::acquire_habitat(HabitatType::DesertCactus);
		run_for(2);
		ScreenShop& screen = open_shop();
		CHECK(bring_into_view(screen, ProductManager::get_active_product_animals().front()));
		CHECK_FALSE(screen.get_widget(first));
	});
}

TEST_CASE("shop screen: only the coupon's product has a badge, whose timer goes on after a refresh")
{
	GameFolder().play([] {
		start_connected(12);
		ProductCoupon::start(ProductTypeIAP::CurrencyPremium_00630_USD005, CouponType::BOGO,
		                     CouponSource::Reward);
		SaveSystem::set_double("ProductCoupon::TimeEnd", Main::CurrentTime() + 50);
		ScreenShop& screen = open_shop();
		const auto badges = [&] {
			return screen.object().all_in_children<WidgetProductCoupon>(/*with_inactive=*/false);
		};
		REQUIRE(badges().size() == 1);
		const engine::Ref<engine::UILabel> timer =
		    field<engine::Ref<engine::UILabel>>(*badges()[0], "label_timer");
		screen.refresh();
		run_for(1);
		const std::string before = timer->text();
		run_for(2);
		CHECK(timer->text() != before);
		shoot("coupon");

		set_gems(0);
		tap(screen.get_widget(ProductManager::get_product(ProductCoupon::Target())), "on_purchase_click");
		CHECK(shows(wait_for<PopupPurchaseSuccessful>(), "1,260 gems"));
		CHECK(gems() == 1260);
		CHECK(badges().empty());
	});
}

TEST_CASE("shop screen: the video pays once, and its cooldown also runs while the game is closed")
{
	GameFolder().play([] {
		start_connected(15);
		ScreenShop& screen = open_shop();
		drag_shop_to_end();
		WidgetShopRowVideo* const row = screen.get_widget<WidgetShopRowVideo>(ShopCategory::Video);
		const double before = coins();
		CHECK(shows(row, "Ends in"));
		tap(row, "on_watch_video_click");
		watch_video();
		run_for(1);
		CHECK(coins() == before + ProductManager::get_amount_currency_soft_video());
		CHECK_FALSE(find_button(row, "on_watch_video_click"));
		CHECK_FALSE(shows(row, "Ends in"));
		CHECK(std::abs(WidgetShopRowVideo::SecondsRemaining() - 8 * HOUR) < 3);
		shoot("video_resting");
		tap(row, "on_unavailable_click");
		CHECK(shows(FlyoffManager::Data(), "Not ready yet"));

		// Offers open 8, 24, 40 and 56 hours after the claim.
		const double claimed = WidgetShopRowVideo::TimeAvailable() - 8 * HOUR;
		economy_test::stay_away(57 * HOUR);
		run_for(1);
		CHECK(WidgetShopRowVideo::TimeAvailable() == claimed + 56 * HOUR);
		CHECK(find_button(row, "on_watch_video_click"));
	});
}

TEST_CASE("shop screen: a section also shows and sells packs, crates and treats")
{
	GameFolder().play([] {
		start_connected(12);
		auto& crate = author<ProductRewardBundle>("Crate", "products_reward");
		field<TierType>(crate, "tier_type") = TierType::Silver;
		field<ShopCategory>(crate, "shop_category") = ShopCategory::RewardBundle;
		field<CurrencyDelta>(crate, "price") = {CurrencyType::Premium, 20,
		                                        CurrencySource::ProductRewardBundle};
		auto& treats = author<ProductCurrencyTreat>("Treats", "products_currency_treat");
		field<ShopCategory>(treats, "shop_category") = ShopCategory::Candy;
		field<CurrencyDelta>(treats, "price") = {CurrencyType::Premium, 5,
		                                         CurrencySource::ProductCurrencyTreat};
		field<CurrencyDelta>(treats, "currency_delta") = {CurrencyType::Treat, 7,
		                                                  CurrencySource::ProductCurrencyTreat};
		ProductManager::setup();
		ProductManager::refresh();
		set_gems(25);

		using Section = WidgetScrollableShop::WidgetData;
		ScreenShop& screen = open_shop();
		const auto pack = std::make_shared<Section>(ShopCategory::Pack, ShopCategory::Invalid);
		pack->Products_00 = {ProductManager::get<ProductPack>(ProductTypeIAP::PackFirstWeek)};
		screen.object().get<ScrollViewLayout>()->rebuild(
		    {std::make_shared<Section>(ShopCategory::RewardBundle, ShopCategory::Candy), pack});
		run_for(0.5);
		shoot("other_rows");
		CHECK(screen.get_widget(pack->Products_00[0])->IsIdle());
		CHECK(screen.get_widget<WidgetShopRowPack>(ShopCategory::Pack));
		tap(screen.get_widget(pack->Products_00[0]), "on_purchase_unavailable_click");
		CHECK(shows(FlyoffManager::Data(), engine::Texts::get("DESCRIPTION_NO_INTERNET")));

		const double treats_before = CurrencyManager::get_amount(CurrencyType::Treat);
		tap(screen.get_widget(&treats), "on_purchase_click");
		wait_for_input();
		CHECK(CurrencyManager::get_amount(CurrencyType::Treat) == treats_before + 7);

		tap(screen.get_widget(&crate), "on_purchase_click");
		CHECK(gems() == 0);
		CHECK(wait_for<ScreenRewards>()->ShowSource() == UISource::WidgetProductRewardSilver);
		for (int tap = 0; tap < 40 && ScreenManager::is_active<ScreenRewards>(); ++tap) {
			Player::click({0, -535});
			run_for(0.7);
		}
		run_for(3);
		CHECK(ScreenManager::is_idle<ScreenShop>()); // the crate is not presented a second time
		CHECK_FALSE(ScreenManager::is_reward_pending());
	});
}
