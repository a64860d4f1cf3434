// The counters, the amount widgets and the refund popup.
#include "engine/content/templates.h"
#include "engine/render/text_layout.h"
#include "engine/ui/sprite.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/economy/ui/popup_currency_premium_refund.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/ui/widget_currency_treat_info.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/text/number_texts.h"
#include "game/text/sprite_helper.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/widgets/widget_image.h"
#include "game/util/enum_list.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/support/touch.h"

using namespace economy_test;

static WidgetCurrency* counter_of(CurrencyType type)
{
	WidgetCurrency* const counter = HUD::Top()->get_widget(type, /*include_inactive=*/false);
	REQUIRE(counter);
	return counter;
}

static bool shows_coins(double amount)
{
	return shows(counter_of(CurrencyType::Soft), "$" + StringHelper::to_string(amount, 2, true));
}

TEST_CASE("a currency counter counts up to the balance, and waits until each of its pauses has ended")
{
	GameFolder().play([] {
		wait_until_playable();
		WidgetCurrency* const counter = counter_of(CurrencyType::Soft);
		give(CurrencyType::Soft, 1000);
		Player::step(5);
		CHECK_FALSE((shows_coins(100) || shows_coins(1100)));
		run_until([&] { return !counter->IsUpdating(); }, 5);
		CHECK(shows_coins(1100));

		counter->pause(HUD::Top());
		counter->pause(PopupManager::SceneObject());
		give(CurrencyType::Soft, 50);
		counter->unpause(HUD::Top());
		run_for(2);
		CHECK(shows_coins(1100));
		counter->unpause(PopupManager::SceneObject());
		run_for(3);
		CHECK(shows_coins(1150));

		const auto label = counter->object().in_children<engine::UILabel>();
		const auto width_of = [&](const char* text) {
			return label->set_text(text), label->layout().size().x;
		};
		CHECK(width_of("$1,111") == width_of("$4,070"));
	});
}

TEST_CASE("a paused currency counter shows a sum that the player had, not one on the way to it")
{
	GameFolder().play([] {
		wait_until_playable();
		WidgetCurrency* const counter = counter_of(CurrencyType::Soft);
		const auto pause = [=] { counter->pause(HUD::Top()); };
		const auto resume = [=] {
			counter->unpause(HUD::Top());
			run_for(4);
		};
		give(CurrencyType::Soft, 1000);
		Player::step(8);
		pause();
		CHECK(shows_coins(1100));
		resume();

		give(CurrencyType::Soft, 200); // in the frame of the pause: it flies to the counter
		pause();
		run_for(1);
		CHECK(shows_coins(1100));
		resume();
		CHECK(shows_coins(1300));

		CurrencyManager::remove_amount(CurrencyType::Soft, 300, CurrencySource::Debug); // a price
		pause();
		give(CurrencyType::Soft, 50);
		run_for(1);
		CHECK(shows_coins(1000));
		resume();
		CHECK(shows_coins(1050));
	});
}

TEST_CASE("after fly-offs a currency counter is back in its place and shows the balance")
{
	GameFolder().play([] {
		wait_until_playable();
		WidgetCurrency* const counter = counter_of(CurrencyType::Soft);
		const engine::Vec2 home = Player::place_of(counter->object());
		for (const double seconds_until_next_gain : {0.1, 0.7, 1.0, 1.3}) {
			CAPTURE(seconds_until_next_gain);
			FlyoffManager::show_flyoffs(PopupManager::SceneObject(), CurrencyType::Soft, 30,
			                            PopupManager::SceneObject(),
			                            /*show_text=*/true, /*add_duration_text=*/false);
			give(CurrencyType::Soft, 1);
			run_for(seconds_until_next_gain);
			CHECK(counter->IsPulledToForeground());
			CHECK(std::abs(Player::place_of(counter->object()).x - home.x) < 1);
			give(CurrencyType::Soft, 3);
			run_for(5);
			CHECK(shows_coins(coins()));
			CHECK_FALSE(
			    (counter->IsPulledToForeground() || counter->IsUpdating() || counter->IsInputDisabled()));
			CHECK(std::abs(Player::place_of(counter->object()).x - home.x) < 1);
		}
	});
}

TEST_CASE("hiding a currency counter cancels its delayed move to the foreground")
{
	GameFolder().play([] {
		wait_until_playable();
		WidgetCurrency* const counter = counter_of(CurrencyType::Soft);
		counter->pause(HUD::Top(), /*pull_delay=*/1);
		counter->object().set_active(false);
		counter->object().set_active(true);
		counter->pause(HUD::Top());
		run_for(1.5);
		CHECK_FALSE(counter->IsPulledToForeground());
	});
}

TEST_CASE("every currency icon exists, and fly-offs of points without an icon still show a picture")
{
	GameFolder().play([] {
		wait_until_playable();
		for (const CurrencyType type : EnumList::all<CurrencyType>()) {
			const std::string name = SpriteHelper::get_sprite_name(type);
			CHECK_MESSAGE((name.empty() || engine::UISprite::has(name)), name);
		}
		for (const CurrencyType type : {CurrencyType::EggPoint, CurrencyType::HabitatPoint}) {
			FlyoffManager::show_flyoffs(HUD::Top(), type, 1, PopupManager::SceneObject(), /*show_text=*/false,
			                            /*add_duration_text=*/false);
			run_for(0.2);
			const auto flying =
			    engine::Loop::current().root().all_in_children<FlyoffCurrency>(/*with_inactive=*/false);
			REQUIRE(flying.size() == 1);
			CHECK(flying[0]->object().all_in_children<WidgetImage>(/*with_inactive=*/false).size() == 1);
			run_for(2);
		}
	});
}

TEST_CASE("the experience ring shows its percentage until two seconds after the last gain")
{
	GameFolder().play([] {
		wait_until_playable();
		WidgetCurrency* const ring = counter_of(CurrencyType::XP);
		give(CurrencyType::XP, 50);
		run_for(1.5);
		give(CurrencyType::XP, 50);
		run_for(1.8);
		CHECK(shows(ring, "50%"));
		run_for(1);
		CHECK_FALSE(shows(ring, "50%"));

		give_xp_for(2); // exactly the requirement of the next level
		run_for(1.8);
		CHECK(shows(ring, "100%"));

		PlayerManager::set_Level(PlayerManager::MaxLevel());
		give_xp_for(PlayerManager::MaxLevel());
		run_for(1);
		CHECK(shows(ring, "Max"));
	});
}

TEST_CASE("an amount widget writes each currency in its own form")
{
	GameFolder().play([] {
		wait_until_playable();
		engine::SceneObject& object = PopupManager::SceneObject()->add_child("amount", /*active=*/false);
		auto& widget = object.add<WidgetCurrencyTreatInfo>();
		engine::find_field(widget, "label_amount").as<engine::Ref<engine::UILabel>>() =
		    &object.add_child("label").add<engine::UILabel>();
		for (const char* const size : {"display_small", "display_medium", "display_large"})
			engine::find_field(widget, size).as<engine::Ref<engine::SceneObject>>() = &object.add_child(size);

		const struct {
			CurrencyType type;
			double amount;
			const char* option;
			const char* text;
			const char* heap;
		} cases[] = {{CurrencyType::Treat, 4, "", "4", "display_small"},
		             {CurrencyType::Treat, 5, "show_name", "5 treats", "display_medium"},
		             {CurrencyType::Premium, 0, "", "", "display_small"},
		             {CurrencyType::Soft, 10, "", "$10", "display_large"},
		             {CurrencyType::Soft, 7200, "convert_to_time", "2 hours of cash", "display_large"}};
		for (const auto& each : cases) {
			CAPTURE(std::string(each.text));
			for (const std::string option : {"show_name", "convert_to_time"})
				engine::find_field(widget, option).as<bool>() = option == each.option;
			widget.populate(each.type, each.amount);
			CHECK(object.in_children<engine::UILabel>()->text() == each.text);
			CHECK(object.child(each.heap)->active_in_hierarchy());
		}
		engine::SceneObject& vip = object.add_child("vip");
		engine::find_field(widget, "label_vip").as<engine::Ref<engine::UILabel>>() =
		    &vip.add<engine::UILabel>();
		for (const bool has_vip : {false, true}) {
			widget.populate(CurrencyDelta(CurrencyType::Premium, 50, CurrencySource::IAP), has_vip);
			CHECK(vip.active_self() == has_vip);
			CHECK(object.child("label")->active_self() != has_vip);
		}
		widget.populate(CurrencyType::Invalid);
		CHECK_FALSE(object.active_self());
	});
}

TEST_CASE("a refund is shown once and paid once, by its button or by the back key")
{
	GameFolder().play([] {
		using Refund = PopupCurrencyPremiumRefund;
		wait_until_playable();
		Refund::Pending = 12;
		CHECK_FALSE(Refund::show_if_pending(UISource::DebugMenu)); // dormant
		UITemplateManager::register_dormant<Refund>();
		for (const bool is_back_key : {false, true}) {
			const double before = gems();
			Refund::Pending = 12;
			PopupManager::queue_pending_popups(UISource::DebugMenu, 0.1);
			run_until([] { return PopupManager::is_active<Refund>(); }, 5);
			run_for(0.5);
			CHECK_FALSE(Refund::IsPending());
			for (int time = 0; time < 2; ++time)
				is_back_key ? Player::tap(engine::Key::Escape)
				            : Player::click(PopupManager::get<Refund>()->Buttons().front()->object());
			run_for(4);
			CHECK(gems() == before + 12);
			CHECK(PopupManager::stack().empty());
		}
	});
}
