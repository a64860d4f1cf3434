// The shipped real-money products, from their buttons through the store's sheet to the success popup.
#include "engine/content/texts.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/products/real_money/product_token_fortune_wheel.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/shop/ui/popups/popup_purchase_successful.h"
#include "game/shop/ui/products/widget_product_base.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/text/number_texts.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_generic_message.h"
#include "game/ui/widgets/widget_image.h"
#include "platform/store/store_orders.h"
#include "tests/game/shop/offers_fixture.h"
#include "tests/support/touch.h"

#include <algorithm>
#include <functional>
#include <string>

using namespace shop;
using hadrix::IAPReceiptValidator;
using Result = IAPReceiptValidator::Result;

namespace {

struct Goods {
	ProductTypeIAP type;
	std::string price; // in US dollars
	CurrencyType currency;
	double amount;
	UIBase* (*open)(); // shows the screen or popup that sells it

	ProductIAP& product() const { return *ProductManager::get_product(type); }

	// Checks the wallet, the counters and a pack's rewards after `count` purchases.
	void check_owned(int32_t count) const
	{
		const int32_t packs = type == ProductTypeIAP::PackStarter ? count : 0;
		CHECK(balance(currency) == count * amount);
		CHECK(product().NumPurchases() == count);
		CHECK(std::ssize(ProductManager::PurchaseHistory()) == count);
		CHECK(balance(CurrencyType::Treat) == packs * 60);
	}
};

template<ProductTypeIAP TYPE> UIBase* open_pack()
{
	ProductManager::cycle_product_pack();
	PopupManager::show<PopupProductPack>(
	    {engine::Ref(ProductManager::get<ProductPack>(TYPE)), UISource::DebugMenu});
	return wait_for<PopupProductPack>();
}

const Goods GOODS[] = {
    {ProductTypeIAP::CurrencyPremium_00220_USD002, "1.99", CurrencyType::Premium, 220,
     []() -> UIBase* { return open<ScreenShop>(); }},
    {ProductTypeIAP::PackStarter, "1.99", CurrencyType::Premium, 630,
     &open_pack<ProductTypeIAP::PackStarter>},
    {ProductTypeIAP::TokenFortuneWheel15_USD05, "4.99", CurrencyType::TokenFortuneWheel, 15,
     []() -> UIBase* { return open<ScreenFortuneWheel>(); }},
};

const Goods WOLF_PACK = {ProductTypeIAP::PackWolf, "9.99", CurrencyType::Premium, 1400,
                         &open_pack<ProductTypeIAP::PackWolf>};

// Connects first, so that a waiting receipt is granted while the game is still starting.
void start()
{
	open_the_store();
	ABVariables::DAILY_REWARD_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(99);
	platform::s_store_answer = platform::StoreAnswer::Ask;
}

void save_and_wait()
{
	Main::save();
	REQUIRE(SaveSystem::finish_writing());
}

// Starts with a saved, empty wallet and returns the widget that sells the goods.
WidgetProductBase* go_shopping(const Goods& goods)
{
	start();
	run_to_habitat();
	HabitatManager::acquire_habitat(HabitatManager::get_habitat_type(AnimalType::WolfDire));
	reach_level(15);
	// While the player may watch a video, the wheel offers that in place of its tokens.
	ABVariables::FORTUNE_WHEEEL_PLAYER_VIDEO_LIMIT->var_value_changed_listener(0);
	for (const CurrencyType type : {goods.currency, CurrencyType::Treat})
		CurrencyManager::set_amount(type, 0, CurrencySource::Debug);
	save_and_wait();
	for (auto* const widget :
	     goods.open()->object().all_in_children<WidgetProductBase>(/*with_inactive=*/false))
		if (widget->Product() == &goods.product() && find_button(widget, "on_purchase_click")) return widget;
	FAIL("no visible widget sells the product");
	return nullptr;
}

void open_sheet(WidgetProductBase* widget)
{
	tap(widget, "on_purchase_click", 0.5);
	REQUIRE(platform::Overlay::newest());
	CHECK(UIManager::IsPurchasePending());
}

void answer_sheet(const char* button) { Player::click(*platform::Overlay::newest()->object().find(button)); }

void close_success_popup()
{
	auto* const success = wait_for<PopupPurchaseSuccessful>();
	run_until([&] { return !success->IsInputDisabled(); }, 6);
	tap(success, "on_dismiss_click", 1.5);
}

} // namespace

TEST_CASE("real money: a cancel, a refusal or no answer unlocks the input, and a late answer still grants")
{
	for (const Goods& goods : GOODS)
		GameFolder().play([&] {
			CAPTURE(engine::name_of(goods.type));
			WidgetProductBase* const widget = go_shopping(goods);
			open_sheet(widget);
			CHECK(shows(widget, "US$\u00a0" + goods.price));
			CHECK(shows(platform::Overlay::newest(), "US$\u00a0" + goods.price));
			answer_sheet("Cancel");
			run_for(1.5);
			CHECK_FALSE(UIManager::IsPurchasePending());
			CHECK_FALSE(PopupManager::is_active<PopupGenericMessage>());

			for (const auto& [result, title] : {std::pair{Result::Refused, "TITLE_PURCHASE_REFUSED"},
			                                    {Result::NoAnswer, "TITLE_PURCHASE_DELAYED"}}) {
				answer_receipts(result);
				open_sheet(widget); // by touch, so the previous attempt has released the input
				answer_sheet("Buy");
				PopupGenericMessage* const message = wait_for<PopupGenericMessage>();
				CHECK(shows(message, engine::Texts::get(title)));
				CHECK_FALSE(UIManager::IsPurchasePending());
				tap(message, "on_dismiss_click", 1.5);
				goods.check_owned(0);
			}
			// A second payment for the pack could not be granted.
			CHECK(goods.product().IsAvailable() == (goods.type != ProductTypeIAP::PackStarter));
			CHECK(bool(find_button(widget, "on_purchase_click")) == goods.product().IsAvailable());

			answer_receipts(Result::Valid);
			run_for(IAPManager::VALIDATION_RETRY_INTERVAL);
			goods.check_owned(1);
		});
}

TEST_CASE("real money: the store's sheet sells each product, even after the game stopped waiting for it")
{
	for (const Goods& goods : GOODS)
		for (const double seconds : {0, 20})
			GameFolder().play([&] {
				INFO(engine::name_of(goods.type), " after ", seconds);
				const engine::Ref<WidgetProductBase> widget = go_shopping(goods);
				open_sheet(widget.get());
				run_for(seconds);
				answer_sheet("Buy");
				close_success_popup();
				goods.check_owned(1);
				CHECK_FALSE(UIManager::IsInputLocked());
				CHECK_FALSE(PopupManager::is_any_active()); // The pack's popup does not return.
				// The pack is sold once, and the wheel offers a spin in place of more tokens.
				CHECK((widget && find_button(widget.get(), "on_purchase_click")) ==
				      (goods.type == ProductTypeIAP::CurrencyPremium_00220_USD002));
			});
}

TEST_CASE("real money: a purchase is granted once, even if the game is killed at any step after Buy")
{
	const std::function<void()> steps[] = {
	    [] { answer_sheet("Buy"); },
	    [] { run_until([] { return !IAPManager::Receipts().empty(); }, 1); },
	    [] { run_until(&ProductManager::HasPurchasedProductIAP, 1); },
	    [] { save_and_wait(); },
	    [] { wait_for<PopupPurchaseSuccessful>(); },
	};
	for (const Goods& goods : GOODS)
		for (size_t last = 0; last < std::size(steps); ++last) {
			INFO(engine::name_of(goods.type), " after step ", last);
			GameFolder folder;
			folder.play_and_kill([&] {
				open_sheet(go_shopping(goods));
				for (size_t step = 0; step <= last; ++step) steps[step]();
			});
			folder.play([&] {
				start();
				run_until([] { return Main::IsGamePlayable() && IAPManager::Receipts().empty(); });
				goods.check_owned(1);
				CHECK(platform::StoreOrders::unconsumed().empty());
			});
		}
}

TEST_CASE("real money: a price follows the language, in the shop as on the store's sheet")
{
	GameFolder().play([] {
		go_shopping(GOODS[0]);
		UIManager::set_Language("German");
		run_for(1.5);
		auto* const shop = open<ScreenShop>();
		CHECK(shows(shop, "1,99\u00a0US$"));
		CHECK_FALSE(mentions(shop, "1.99"));
		const auto widgets = shop->object().all_in_children<WidgetProductBase>(/*with_inactive=*/false);
		const auto gems = std::ranges::find(widgets, &GOODS[0].product(), &WidgetProductBase::Product);
		REQUIRE(gems != widgets.end());
		open_sheet(*gems);
		CHECK(shows(platform::Overlay::newest(), "1,99\u00a0US$"));
	});
}

TEST_CASE("real money: a pack that arrives after a crash is thanked for with its own picture")
{
	for (const double seconds_offline : {0, 5}) {
		CAPTURE(seconds_offline);
		GameFolder folder;
		folder.play_and_kill([] {
			open_sheet(go_shopping(GOODS[1]));
			answer_sheet("Buy");
		});
		folder.play([&] {
			run_for(seconds_offline);
			start();
			const auto* const icon = wait_for<PopupPurchaseSuccessful>()->object().find("icon_product");
			REQUIRE(icon);
			CHECK(icon->get<WidgetImage>()->SpriteName() == GOODS[0].product().SpriteName());
		});
	}
}

TEST_CASE("real money: a pack that was opened before the store connects gets its price and its picture then")
{
	GameFolder().play([] {
		run_to_habitat();
		reach_level(15);
		auto* const popup = open<PopupProductPack>(
		    {engine::Ref(ProductManager::get<ProductPack>(ProductTypeIAP::PackStarter))});
		start();
		run_for(0.5);
		CHECK(shows(popup, "US$\u00a01.99"));
		const auto* const icon = popup->object().find("icon_product");
		REQUIRE(icon);
		CHECK(icon->get<WidgetImage>()->SpriteName() == GOODS[0].product().SpriteName());
	});
}

TEST_CASE("real money: a late pack pays treats for an animal that has hatched by then, and shows them")
{
	GameFolder folder;
	folder.play_and_kill([] {
		WidgetProductBase* const widget = go_shopping(WOLF_PACK);
		answer_receipts(Result::NoAnswer);
		open_sheet(widget);
		answer_sheet("Buy");
		tap(wait_for<PopupGenericMessage>(), "on_dismiss_click", 1.5);
		AnimalManager::create_animal(AnimalType::WolfDire, AnimalSource::EggHatch);
		save_and_wait();
	});
	folder.play([] {
		start();
		const double treats =
		    AnimalManager::get_currency_treat_amount(AnimalManager::get_definition(AnimalType::WolfDire));
		auto* const thanks = wait_for<PopupPurchaseSuccessful>();
		CHECK(balance(CurrencyType::Treat) == treats);
		CHECK(balance(CurrencyType::Premium) == WOLF_PACK.amount);
		CHECK_FALSE(shows(thanks, "Dire wolf"));
		CHECK(shows(thanks, StringHelper::to_string(treats, 0, true)));
	});
}

TEST_CASE("real money: an open pack is no longer sold once the player owns its animal")
{
	GameFolder().play([] {
		WidgetProductBase* const widget = go_shopping(WOLF_PACK);
		AnimalManager::create_animal(AnimalType::WolfDire, AnimalSource::EggHatch);
		tap(widget, "on_purchase_click");
		run_for(0.5);
		CHECK_FALSE(platform::Overlay::newest());
		CHECK_FALSE(find_button(widget, "on_purchase_click"));
	});
}

TEST_CASE("real money: a coupon that ends before the receipt's answer still doubles each of its purchases")
{
	const Goods& goods = GOODS[0];
	GameFolder folder;
	folder.play_and_kill([&] {
		WidgetProductBase* const widget = go_shopping(goods);
		ProductCoupon::start(goods.type, CouponType::BOGO, CouponSource::Reward);
		answer_receipts(Result::NoAnswer);
		for (const bool is_last : {false, true}) {
			open_sheet(widget);
			if (is_last) SaveSystem::set_double("ProductCoupon::TimeEnd", Main::CurrentTime() - 1);
			answer_sheet("Buy");
			tap(wait_for<PopupGenericMessage>(), "on_dismiss_click", 1.5);
		}
		CHECK_FALSE(ProductCoupon::IsAvailable());
		save_and_wait();
	});
	folder.play([&] {
		start();
		for (int32_t thanks = 0; thanks < 2; ++thanks) {
			CHECK(shows(wait_for<PopupPurchaseSuccessful>(), "440 gems"));
			close_success_popup();
		}
		run_until([] { return IAPManager::Receipts().empty(); });
		CHECK(balance(CurrencyType::Premium) == 2 * 440);
	});
}
