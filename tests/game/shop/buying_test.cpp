// Candy prices, and buying by touch: the quick-buy, the not-enough popups and the candy upgrade.
#include "engine/content/templates.h"
#include "engine/content/texts.h"
#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/button.h"
#include "game/ads/video_offer.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/popup_candy_upgrade.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/enums/currency_source.h"
#include "game/enums/habitat_type.h"
#include "game/enums/ui_source.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/rewards/ui/popup_reward.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/candies/product_candy_upgrade.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/ui/popups/popup_confirmation_product.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/shop/ui/popups/popup_not_enough_currency_soft.h"
#include "game/shop/ui/popups/popup_not_enough_reward_key.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "game/shop/ui/products/widget_product_candy_upgrade.h"
#include "game/shop/ui/products/widget_product_currency_soft.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/text/number_texts.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "tests/game/shop/shop_fixture.h"
#include "tests/support/player.h"
#include "tests/support/touch.h"

using namespace shop;

namespace {

WidgetProductCandyQuickBuy& quick_buy() { return *HUD::Bottom()->WidgetQuickBuy(); }
Ptr<CandyDefinition> candy(int32_t level) { return CandyManager::get_definition(level); }
int32_t num_bought(int32_t level) { return ProductCandy::get_num_purchases(level); }

// Starts on an empty board that gets no random boxes, and with a wallet that earns nothing.
void play_at_level(int32_t level, const std::function<void()>& script)
{
	GameFolder().play([&] {
		ABVariables::DAILY_REWARD_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(99);
		run_to_habitat();
		run_until([] { return bool(BoardManager::get_egg()); });
		CandyManager::stop_all_coroutines();
		BoardManager::remove(BoardManager::get_egg(), HabitatType::Invalid);
		while (BoardManager::remove(BoardManager::get_candy_box())) {}
		set_best_profit(10);
		reach_level(level);
		run_for(1);
		script();
	});
}

void fill_board(int32_t level)
{
	while (BoardManager::has_empty_socket()) BoardManager::create_candy(candy(level), CandySource::UnitTest);
}

void buy(WidgetProductBase* widget)
{
	REQUIRE(widget);
	tap(*widget, "on_purchase_click", 0.7);
}

template<class T> T& popup()
{
	REQUIRE(PopupManager::is_active<T>());
	return *PopupManager::get<T>();
}

bool is_shown(const std::string& text) { return shows(engine::Loop::current().root(), text); }

Arguments price_of(CurrencyType type, double amount)
{
	return {std::make_shared<CurrencyDelta>(type, amount, CurrencySource::ProductCandy), UISource::DebugMenu};
}

// Puts a widget of that class in the middle of the view, as a part of the HUD.
template<class T> T& place_widget(float x)
{
	engine::SceneObject& object =
	    engine::Templates::instantiate(std::string(T::CLASS_NAME), HUD::Bottom()->object());
	object.set_position({x, 100, 0});
	object.set_active(true);
	return *object.get<T>();
}

} // namespace

TEST_CASE("coin prices grow with each purchase of a level, and gems buy the next three levels")
{
	play_at_level(7, [] {
		const auto price = [](int32_t level, CurrencyType type, int32_t count = 1) {
			return ProductCandy::calculate_price_amount(candy(level), type, count);
		};
		engine::find_field(*candy(2), "price_currency_soft_base").as<double>() = 100;
		candy(2)->set_PriceCurrencySoftCoefficient(1.5);
		for (const double expected : {100, 150, 225}) {
			CHECK(price(2, CurrencyType::Soft) == expected);
			ProductCandy::increment_num_purchases(candy(2), CurrencyType::Soft);
		}
		CHECK(price(2, CurrencyType::Soft, 2) == 844);
		CHECK(SaveSystem::get_int("ProductCandy::NumPurchasesCandy002") == 3);
		CHECK_FALSE(ProductCandy::get_price(candy(2), CurrencyType::Soft, 0).IsValid());

		const int32_t keyless = CandyManager::NumCandyDefinitions() - 1;
		ProductCandy::increment_num_purchases(candy(keyless), CurrencyType::Soft);
		CHECK(num_bought(keyless) == 0);

		const int32_t highest = PlayerManager::get_candy_level_max();
		for (const auto [above, expected] : {std::pair(0, -1), {1, 25}, {2, 40}, {3, 65}, {4, -1}})
			CHECK(price(highest + above, CurrencyType::Premium, 3) == expected);

		ABVariables::PRODUCT_CANDY_DYNAMIC_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(1);
		CHECK(price(2, CurrencyType::Soft) == 338); // a short absence leaves the authored coefficient
		ABVariables::PRODUCT_CANDY_DYNAMIC_SECONDS_OFFLINE_THRESHOLD->var_value_changed_listener(0.f);
		ABVariables::PRODUCT_CANDY_DYNAMIC_SECONDS_IDLE->var_value_changed_listener(64.f);
		ABVariables::PRODUCT_CANDY_DYNAMIC_PRICE_RATIO->var_value_changed_listener(0.5f);
		set_coins(candy(highest)->PriceCurrencySoftBase() * 18);
		Main::on_main_session_changed_event(); // two purchases are expected, at nine times the base price
		CHECK(ProductCandy::get_price_coefficient_soft(*candy(highest)) == doctest::Approx(3).epsilon(0.001));
	});
}

TEST_CASE("a new player buys candies at the price shown, earns experience, and learns why a purchase fails")
{
	play_at_level(1, [] {
		BoardManager::add_sockets(4); // room for the gifts that purchases bring
		run_for(2);                   // until their text is gone
		set_coins(21);
		const double xp = CurrencyManager::get_amount(CurrencyType::XP);
		CHECK_FALSE(quick_buy().TransformButtonIncrement()->active_in_hierarchy());
		for (const char* const price : {"$10", "$11"}) {
			CHECK(shows(quick_buy().object(), price));
			ProductManager::refresh(); // puts the authored price back on the product
			buy(&quick_buy());
		}
		CHECK(coins() == 0);
		CHECK(BoardManager::get_candy().size() == 2);
		CHECK(CurrencyManager::get_amount(CurrencyType::XP) > xp);

		buy(&quick_buy());
		CHECK(is_shown("Not enough cash"));
		CHECK(PopupManager::stack().empty());

		run_for(3);
		set_coins(100);
		fill_board(1);
		buy(&quick_buy());
		CHECK(is_shown("The board is full"));
		CHECK(coins() == 100);
		CHECK(num_bought(1) == 2);

		run_for(3);
		quick_buy().on_sold_out_click(); // no shipped widget has a button for it
		CHECK(is_shown("Already bought"));
	});
}

TEST_CASE("the quick-buy pauses until a level-up has been claimed")
{
	play_at_level(1, [] {
		CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_needed() - 1,
		                            CurrencySource::Debug);
		buy(&quick_buy());
		REQUIRE(PlayerManager::IsPendingLevelUp());
		quick_buy().invoke_purchase();
		CHECK(num_bought(1) == 1);

		PlayerManager::update_level();
		run_for(1);
		buy(&quick_buy());
		CHECK(num_bought(1) == 2);
	});
}

TEST_CASE("the quick-buy steps through the player's candy levels")
{
	play_at_level(7, [] {
		const int32_t highest = PlayerManager::get_candy_level_max();
		tap(quick_buy(), "on_max_click", 0.7);
		CHECK(quick_buy().Level() == highest);
		for (const char* const action : {"on_increment_unavailable_click", "on_max_unavailable_click"}) {
			tap(quick_buy(), action, 0.7);
			CHECK(is_shown("This is the best candy you can buy"));
			run_for(3);
		}
		tap(quick_buy(), "on_decrement_click", 0.7);
		CandyManager::change_quick_buy(-1);
		quick_buy().object().set_active(false); // in the middle of the swap
		quick_buy().object().set_active(true);
		tap(quick_buy(), "on_increment_click", 0.7);

		const auto shown = quick_buy().object().all_in_children<WidgetCandyInfo>(/*with_inactive=*/false);
		REQUIRE(shown.size() == 1);
		CHECK(shown[0]->Definition() == candy(highest - 1));
		set_coins(1000);
		buy(&quick_buy());
		CHECK(BoardManager::get_candy(highest - 1));

		CandyManager::change_quick_buy(-highest);
		run_for(1);
		tap(quick_buy(), "on_decrement_unavailable_click", 0.7);
		CHECK(is_shown("This is the cheapest candy"));
	});
}

TEST_CASE("the quick-buy level stays within the player's candy levels, also after a damaged save")
{
	play_at_level(7, [] {
		SaveSystem::set_int("CandyManager::QuickBuy", 20);
		CandyManager::refresh();
		CHECK(quick_buy().Level() == PlayerManager::get_candy_level_max());

		reach_level(30);
		CHECK(quick_buy().Level() == PlayerManager::get_candy_level_min());
	});
}

TEST_CASE("the badge on the quick-buy's plus button disappears after its time-out")
{
	play_at_level(7, [] {
		field<float>(quick_buy(), "quick_buy_increment_alert_timeout") = 5;
		AlertManager::set_active(AlertType::QuickBuyIncrement, 1);
		run_for(4);
		CHECK(AlertManager::is_active(AlertType::QuickBuyIncrement));
		run_for(3);
		CHECK_FALSE(AlertManager::is_active(AlertType::QuickBuyIncrement));
	});
}

TEST_CASE("a candy that is bought into the queue is paid for")
{
	play_at_level(13, [] {
		set_coins(1e6);
		fill_board(9);
		buy(&quick_buy()); // makes room
		CHECK(BoardManager::get_candy(quick_buy().Level()));
		CHECK(QueueManager::NumCandy() == 1);

		field<int32_t>(*quick_buy().Product(), "player_level_requirement_queue") = 99;
		const double expected = coins() - quick_buy().get_price().Amount();
		quick_buy().invoke_purchase(); // as a popup does, when the board has filled up behind it
		CHECK(QueueManager::NumCandy() == 2);
		CHECK(coins() == expected);
		CHECK(num_bought(quick_buy().Level()) == 2);
	});
}

TEST_CASE("two widgets of one product each buy their own candy")
{
	play_at_level(7, [] {
		ProductCandy& product = author<ProductCandy>("Candy", "products_candy");
		field<CurrencyDelta>(product, "price") = {CurrencyType::Soft, 1, CurrencySource::ProductCandy};
		ProductManager::setup();
		std::vector<WidgetProductCandy*> widgets;
		for (const int32_t level : {1, 2}) {
			widgets.push_back(&place_widget<WidgetProductCandy>(level == 1 ? -150 : 150));
			product.set_price(candy(level));
			widgets.back()->populate(&product);
		}
		run_for(0.2);
		set_coins(35);
		buy(widgets[0]);
		CHECK(num_bought(1) == 1);
		widgets[1]->invoke_purchase();
		CHECK(num_bought(2) == 1);
		CHECK(coins() == 0);
	});
}

TEST_CASE("exchanging gems for missing coins completes the interrupted purchase once")
{
	play_at_level(4, [] {
		set_coins(4);
		set_gems(3);
		buy(&quick_buy());
		tap(popup<PopupNotEnoughCurrencySoft>(), "on_dismiss_click", 0.7);
		CHECK(PopupManager::stack().empty());
		CHECK(num_bought(1) == 0);

		buy(&quick_buy());
		auto& lacking = popup<PopupNotEnoughCurrencySoft>();
		CHECK(shows(lacking.object(), "You are $6 short."));
		CHECK(lacking.OffersDisplayed() == std::vector<std::string>{"CurrencySoftExchange", "CurrencySoft"});
		WidgetProductBase* const exchange =
		    lacking.get_widget(ProductManager::get_first<ProductCurrencySoftExchange>());
		REQUIRE(exchange);
		const engine::Vec2 button = Player::place_of(*exchange->TransformButtonPurchase());
		Player::click(button);
		Player::click(button);
		run_for(1);
		CHECK(PopupManager::stack().empty());
		CHECK_FALSE(lacking.IsDeclined());
		CHECK(num_bought(1) == 1);
		CHECK(coins() == 0);
		CHECK(gems() == 2);
	});
}

TEST_CASE("a coin bundle bought for missing coins asks for missing gems first, and then buys the candy")
{
	play_at_level(4, [] {
		const ProductCurrencySoft* const bundle = ProductManager::get<ProductCurrencySoft>()[1];
		const auto buy_bundle = [&] { buy(popup<PopupNotEnoughCurrencySoft>().get_widget(bundle)); };
		set_coins(0);
		set_gems(600);
		buy(&quick_buy());
		buy_bundle();
		CHECK(shows(popup<PopupNotEnoughCurrencyPremium>().object(), "You are 30 gems short."));
		tap(popup<PopupNotEnoughCurrencyPremium>(), "on_dismiss_click", 0.7);

		set_gems(640);
		buy_bundle();
		tap(popup<PopupConfirmationProduct>(), "on_decline_click", 0.7);
		CHECK(gems() == 640);
		buy_bundle();
		tap(popup<PopupConfirmationProduct>(), "on_confirm_click", 0.7);
		CHECK(PopupManager::stack().empty());
		CHECK(gems() == 10);
		CHECK(coins() == ProductManager::get_amount_currency_soft(1) - 10);
		CHECK(num_bought(1) == 1);
	});
}

TEST_CASE("every coin bundle gives what its widget shows, and must be revealed before it can be bought")
{
	play_at_level(6, [] {
		auto& widget = place_widget<WidgetProductCurrencySoft>(0);
		const auto is_amount_shown = [&](double amount) {
			return shows(widget.object(), "$" + StringHelper::to_string(amount));
		};
		WidgetProductCurrencySoft::set_preview_level(0);
		for (ProductCurrencySoft* const bundle : ProductManager::get<ProductCurrencySoft>()) {
			const bool is_free = bundle->SortOrder() == 0;
			set_coins(0);
			CurrencyManager::add_amount(CurrencyType::Premium, 20'000 - gems(), CurrencySource::IAP);
			widget.populate(bundle);
			run_for(0.1);
			CHECK_FALSE(is_amount_shown(bundle->CurrencyAmount()));
			if (is_free) {
				widget.play_animation_clip_level_up_free();
				run_for(1);
			} else {
				buy(&widget);
			}
			const double amount = bundle->CurrencyAmount();
			CHECK(is_amount_shown(amount));
			CHECK(shows(widget.object(), is_free ? "Free" : bundle->DisplayPrice()));
			CHECK(coins() == 0);

			buy(&widget);
			if (!is_free) tap(popup<PopupConfirmationProduct>(), "on_confirm_click", 0.7);
			CHECK(coins() == amount);
			CHECK(gems() == 20'000 - (is_free ? 0 : bundle->PriceAmount()));
		}
	});
}

TEST_CASE("the coin popup pays for a video, and offers candies when that is switched on")
{
	play_at_level(7, [] {
		ABVariables::POPUP_NOT_ENOUGH_CURRENCY_SOFT_EXCHANGE_IS_VIDEO_COOLDOWN->var_value_changed_listener(
		    600.f);
		set_coins(0);
		buy(&quick_buy());
		auto& lacking = popup<PopupNotEnoughCurrencySoft>();
		CHECK_FALSE(lacking.on_incent_complete(lacking.IncentTypeVideo(), 0));
		CHECK(lacking.on_incent_complete(lacking.IncentTypeVideo(), 1));
		CHECK(coins() == ProductManager::get_amount_currency_soft_video());
		CHECK(SaveSystem::get_double("PopupNotEnoughCurrencySoft:TimeVideoAvailable") ==
		      Main::CurrentTime() + 600);
		tap(lacking, "on_dismiss_click", 0.7);

		ABVariables::POPUP_NOT_ENOUGH_CURRENCY_SOFT_EXCHANGE_IS_CANDY_ACTIVE->var_value_changed_listener(
		    true);
		ProductCandy& product = author<ProductCandy>("Candy", "products_candy");
		field<CurrencyDelta>(product, "price") = {CurrencyType::Premium, 7, CurrencySource::ProductCandy};
		ProductManager::setup();
		set_coins(0);
		set_gems(7);
		buy(&quick_buy());
		buy(popup<PopupNotEnoughCurrencySoft>().get_widget(&product));
		CHECK(gems() == 0);
		CHECK(BoardManager::get_candy(PlayerManager::get_candy_level_max()));
		CHECK(PopupManager::stack().empty());
	});
}

TEST_CASE("the gem popup lists the smallest products that cover the shortfall")
{
	play_at_level(4, [] {
		const auto store = open_store();
		set_gems(10);
		for (const auto [price, first] : {std::pair(230, 0u), {231, 1u}, {1000, 2u}, {90000, 4u}}) {
			PopupManager::show<PopupNotEnoughCurrencyPremium>(price_of(CurrencyType::Premium, price));
			run_for(0.5);
			auto& lacking = popup<PopupNotEnoughCurrencyPremium>();
			for (size_t i = 0; i < store.size(); ++i)
				CHECK(shows(lacking.object(), store[i]->DisplayPrice()) == (i == first || i == first + 1));
			tap(lacking, "on_dismiss_click", 0.7);
			CHECK(lacking.IsDeclined());
		}
	});
}

TEST_CASE("the gem popup makes room for a video that becomes available while it is open")
{
	play_at_level(7, [] {
		open_store();
		PopupManager::show<PopupNotEnoughCurrencyPremium>(price_of(CurrencyType::Premium, 30));
		run_for(0.5);
		auto& gem_popup = popup<PopupNotEnoughCurrencyPremium>();
		const auto num_products = [&] {
			return gem_popup.object().all_in_children<WidgetProductIAP>(/*with_inactive=*/false).size();
		};
		CHECK(num_products() == 2);
		CHECK_FALSE(find_button(gem_popup, "on_watch_video_click"));
		go_online();
		gem_popup.refresh(); // as after a purchase that the player cancels
		run_for(0.2);
		CHECK(num_products() == 1);
		CHECK(find_button(gem_popup, "on_watch_video_click"));
	});
}

TEST_CASE("without a connection the grey buttons of the gem popup say why, and with one they wake up")
{
	play_at_level(7, [] {
		PopupManager::show<PopupNotEnoughCurrencyPremium>(price_of(CurrencyType::Premium, 30));
		run_for(0.5);
		tap(popup<PopupNotEnoughCurrencyPremium>(), "on_purchase_unavailable_click", 0.2);
		CHECK(is_shown(engine::Texts::get("DESCRIPTION_NO_INTERNET")));
		open_store();
		run_for(0.2);
		CHECK(find_button(popup<PopupNotEnoughCurrencyPremium>(), "on_purchase_click"));
		CHECK_FALSE(find_button(popup<PopupNotEnoughCurrencyPremium>(), "on_purchase_unavailable_click"));
	});
}

TEST_CASE("after its video the gem popup does not return, and the reward comes in a popup of its own")
{
	play_at_level(7, [] {
		PopupManager::show<PopupNotEnoughCurrencyPremium>(price_of(CurrencyType::Premium, 30));
		run_for(0.5);
		auto& lacking = popup<PopupNotEnoughCurrencyPremium>();
		tap(lacking, "on_dismiss_click", 0.7);
		const double before = gems();
		CHECK(lacking.on_incent_complete(lacking.IncentTypeVideo(), 1));
		CHECK(PopupManager::show_pending_popups(UISource::DebugMenu));
		run_for(1);
		CHECK_FALSE(PopupManager::is_active<PopupNotEnoughCurrencyPremium>());
		CHECK_FALSE(PopupNotEnoughCurrencyPremium::IsPending());
		run_until([] { return PopupManager::is_active<PopupReward>(); }, 5);
		run_for(2);
		tap(popup<PopupReward>(), "on_claim_click", 0.7);
		CHECK(gems() == before + 3);
	});
}

TEST_CASE("a box upgrade is sold for gems when it has a price, and can be declined")
{
	play_at_level(9, [] {
		const auto offer_upgrade = [] {
			while (BoardManager::remove(BoardManager::get_candy_box())) {}
			const auto offer = std::make_shared<VideoOfferCandyBoxUpgrade>();
			offer->Definition = candy(2);
			offer->DefinitionUpgrade = candy(5);
			offer->Amount = 3;
			offer->CandyBox = BoardManager::create_candy_box(candy(2), CandySource::UnitTest);
			PopupManager::show<PopupCandyUpgrade>({offer, UISource::DebugMenu});
			run_for(0.5);
			return popup<PopupCandyUpgrade>()
			    .object()
			    .in_children<WidgetProductCandyUpgrade>(/*with_inactive=*/false)
			    .get();
		};
		CHECK_FALSE(offer_upgrade());
		tap(popup<PopupCandyUpgrade>(), "on_claim_click", 0.7);
		CHECK(ProductCandyUpgrade::DeclineBoxPremiumCounter() == 0);

		ABVariables::PRODUCT_CANDY_UPGRADE_BOX_PREMIUM_PRICE->var_value_changed_listener(8.f);
		ProductManager::setup();
		CHECK(offer_upgrade());
		CHECK_FALSE(is_shown("Watch video"));
		tap(popup<PopupCandyUpgrade>(), "on_claim_click", 0.7);
		CHECK(BoardManager::get_candy_box(CandySource::ProductUpgradeDecline));
		CHECK(ProductCandyUpgrade::DeclineBoxPremiumCounter() == 1);

		set_gems(10);
		buy(offer_upgrade());
		CHECK(PopupManager::stack().empty());
		CHECK(gems() == 2);
		CHECK(BoardManager::get_candy_box()->Definition() == candy(5));
		CHECK(BoardManager::get_num_empty_sockets() == BoardManager::NumSockets() - 3);
		CHECK(ProductCandyUpgrade::DeclineBoxPremiumCounter() == 0);

		ProductCandyUpgrade::set_DeclineBoxPremiumCounter(20);
		CHECK_FALSE(offer_upgrade());
	});
}

TEST_CASE("the popup about missing keys asks a player without friends to connect")
{
	play_at_level(1, [] {
		UITemplateManager::register_dormant<PopupNotEnoughRewardKey>();
		PopupManager::show<PopupNotEnoughRewardKey>({UISource::DebugMenu});
		run_for(0.5);
		CHECK(is_shown("Find friends"));
		CHECK_FALSE(is_shown("Ask friends"));
		tap(popup<PopupNotEnoughRewardKey>(), "on_dismiss_click", 0.7);
		CHECK(PopupManager::stack().empty());
	});
}
