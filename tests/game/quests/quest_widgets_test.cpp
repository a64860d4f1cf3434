// The quest widgets and their products, played by touch.
#include "engine/ui/basic_sprite.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/quests/product_quest_refresh.h"
#include "game/quests/product_quest_skip.h"
#include "game/quests/ui/flyoff_quest_complete.h"
#include "game/quests/ui/popup_quest_info.h"
#include "game/quests/ui/widget_product_quest.h"
#include "game/quests/ui/widget_quest.h"
#include "game/quests/ui/widget_quest_display.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "tests/game/quests/quest_fixture.h"
#include "tests/support/store.h"
#include "tests/support/touch.h"

using namespace quest_test;
using shop::gems;

namespace {

const std::string TREATS = "quest_type='AcquireCurrency' currency_type='Treat' sprite_name='bone' "
                           "localization_key='DESCRIPTION_QUEST_ACQUIRE_CURRENCY' ";

// Returns a display of the test's own, because the top HUD would hide its display again.
WidgetQuestDisplay& display()
{
	static engine::SceneObject& s_object =
	    engine::Templates::instantiate("WidgetQuestDisplay", HUD::Top()->object());
	return *s_object.get<WidgetQuestDisplay>();
}
WidgetQuest& slot(size_t index) { return *display().object().all_in_children<WidgetQuest>()[index]; }
WidgetProductQuestRefresh& refresh_of(size_t index)
{
	return *slot(index).object().in_children<WidgetProductQuestRefresh>();
}

void show_display()
{
	display().show();
	run_for(2);
}

void start_with_products(const std::string& categories = {})
{
	start_with(categories);
	field<CurrencyDelta>(shop::author<ProductQuestSkip>("Skip", "products_quest_skip"),
	                     "price") = {CurrencyType::Premium, 20, CurrencySource::ProductQuestSkip};
	field<CurrencyDelta>(shop::author<ProductQuestRefresh>("Refresh", "products_quest_refresh"),
	                     "price") = {CurrencyType::Premium, 15, CurrencySource::ProductQuestRefresh};
	ProductManager::setup();
	shop::reach_level(10);
	run_for(1);
	egg_fixture::return_to_habitat();
}

std::string pool(const std::string& entries)
{
	return "<record field='reward_pool' tier_type='Stone'>" + entries + "</record>";
}

} // namespace

TEST_CASE("quest widgets: a quest appears, fills up, is claimed once and leaves a countdown in its slot")
{
	GameFolder().play([] {
		start_with({}, "1|1|30");
		show_display();
		CHECK(mentions(slot(2), "30"));
		tap(slot(2), "on_locked_click", 0.7);
		CHECK(mentions(*FlyoffManager::get_transform(FlyoffDepth::UI), "level 30"));
		const Ptr<Quest> hard =
		    activate(TREATS + "value='10' xp='2' difficulty='Hard' quest_category='Story'");
		run_for(2);
		CHECK(HUD::Top()->get_widget(hard));
		CHECK(display().get_widget(hard) == &slot(0));
		CHECK(display().get_widget(QuestCategory::Story) == &slot(0));
		CHECK((slot(0).IsViewedNew() && slot(0).IsFirstQuest() && hard->ProgressSeen() == 0));
		CHECK(mentions(slot(0), "Earn 10 treats"));

		tap(slot(0), "on_active_click", 0.7);
		REQUIRE(PopupManager::is_active<PopupQuestInfo>());
		CHECK(mentions(*PopupManager::get<PopupQuestInfo>(), "Hard quest"));
		const auto bar = field<InterfacePiece::List<engine::UIBasicSprite>>(slot(0), "progress_bars")[0];
		add(CurrencyType::Treat, 1);
		run_for(0.8);
		CHECK(bar->object().world().scale == slot(0).object().world().scale); // no longer swollen
		add(CurrencyType::Treat, 4);
		run_for(0.2);
		CHECK((slot(0).IsFilling() && slot(0).IsInputDisabled()));
		run_for(0.6);
		CHECK(slot(0).IsIdle());
		CHECK(mentions(slot(0), "5 / 10"));
		CHECK(bar->width() == 138);

		add(CurrencyType::Treat, 5);
		run_until([] { return mentions(slot(0), "Collect") && PopupManager::stack().empty(); }, 2);
		const double xp = CurrencyManager::get_amount(CurrencyType::XP);
		tap(slot(0), "on_claim_click", 0.7); // too early: the completion is still being celebrated
		CHECK(CurrencyManager::get_amount(CurrencyType::XP) == xp);
		CHECK(slot(0).IsViewedComplete());
		tap(slot(0), "on_claim_click", 0.7);
		tap(slot(0), "on_claim_click", 0.7);
		CHECK(CurrencyManager::get_amount(CurrencyType::XP) == xp + 2);
		run_for(1);
		CHECK(mentions(slot(0), "Next quest in"));
		CHECK_FALSE(SaveSystem::get_bool("WidgetQuest::IsFirst0", true));

		PopupManager::show<PopupQuestInfo>({0, UISource::DebugMenu});
		run_for(0.5);
		CHECK(PopupManager::stack().empty());
	});
}

TEST_CASE("quest widgets: an animal is presented on its screen, an egg is placed, and a crate is opened")
{
	GameFolder().play([] {
		start_with({});
		const AnimalType species = HabitatManager::get_animal_types(HabitatType::GrasslandMeadow)[1];
		activate(TREATS, pool("<record field='eggs' weight='1' egg_type='Basic_01_02'/>"));
		activate(TREATS, pool("<record field='animals' weight='1' animal_type='" +
		                      EnumHelper::get_string(species) + "'/>"));
		const Ptr<Quest> crate = activate(
		    TREATS + "xp='1'",
		    pool("<record field='currency' weight='1' currency_type='Soft' min_value='5' max_value='5'/>"));
		shop::reach_level(3);
		show_display();
		run_for(1);

		tap(slot(0), "on_claim_click", 0.7);
		CHECK(BoardManager::get_egg());
		tap(slot(1), "on_claim_click", 0.7);
		run_for(1);
		CHECK(AnimalManager::is_acquired(species));
		CHECK(ScreenManager::is_active<ScreenAnimalAcquired>());

		egg_fixture::return_to_habitat();
		CHECK(FlyoffManager::show_flyoff_quest_complete(crate, {}) > 0);
		CHECK(FlyoffManager::is_active<FlyoffQuestComplete>(FlyoffDepth::UI));
		run_for(1);
		show_display();
		tap(slot(2), "on_claim_click", 0.7);
		run_until([] { return ScreenManager::is_active<ScreenRewards>(); }, 3);
		egg_fixture::return_to_habitat();
		CHECK(slots() == "- - -");
	});
}

TEST_CASE("quest products: a refresh fills the slot that was touched, also by token or after a popup")
{
	GameFolder().play([] {
		start_with_products();
		open_the_store();
		const double seconds[] = {590, 3600, 900'000};
		ABVariables::QUESTS_COOLDOWN->var_value_changed_listener(900'000.f);
		for (int32_t i = 0; i < 3; ++i) QuestManager::set_time_refresh(i, Main::CurrentTime() + seconds[i]);
		const auto resting = [] {
			std::string text;
			for (int32_t i = 0; i < 3; ++i) text += QuestManager::is_on_cooldown(i) ? "r" : "-";
			return text;
		};
		show_display();
		CHECK(
		    (mentions(refresh_of(0), "1") && mentions(refresh_of(1), "5") && mentions(refresh_of(2), "50")));

		shop::set_gems(1);
		tap(refresh_of(1), "on_purchase_click", 0.7);
		PopupBase* const lacking = PopupManager::get<PopupNotEnoughCurrencyPremium>();
		REQUIRE(lacking);
		display().refresh(); // sets the product, which all slots share, to the last slot
		auto& offer = *lacking->object().in_children<WidgetProductIAP>(/*with_inactive=*/false);
		const double bought = static_cast<ProductCurrencyPremium*>(offer.Product())->Delta().Amount();
		shop::set_gems(5); // the popup retries as soon as the store is asked, before the bought gems arrive
		tap(offer, "on_purchase_click", 0.7);
		run_for(3);
		CHECK(resting() == "r-r");
		CHECK(gems() == bought);

		egg_fixture::return_to_habitat();
		show_display();
		add(CurrencyType::TokenQuestRefresh, 1);
		tap(refresh_of(0), "on_purchase_click", 0.7);
		CHECK(resting() == "--r");
		CHECK(CurrencyManager::get_amount(CurrencyType::TokenQuestRefresh) == 0);
		CHECK(gems() == bought);
		CHECK_FALSE(mentions(slot(0), "Next quest in"));
		CHECK(mentions(slot(2), "Next quest in"));
	});
}

TEST_CASE("quest products: a skip completes its own quest and costs what its widget showed")
{
	GameFolder().play([] {
		start_with_products();
		shop::set_gems(100);
		std::vector<Ptr<Quest>> quests;
		std::vector<WidgetProductQuestSkip*> widgets;
		for (const int progress : {3, 0, 2}) {
			quests.push_back(activate(TREATS + "value='4'"));
			quests.back()->update_progress(progress);
			widgets.push_back(&egg_fixture::put_on_screen<WidgetProductQuestSkip>());
			widgets.back()->object().set_position({0, 100.f * float(widgets.size()), 0});
			widgets.back()->populate(quests.back());
		}
		run_for(0.2);
		CHECK((mentions(*widgets[0], "5") && mentions(*widgets[1], "20") && mentions(*widgets[2], "10")));

		tap(*widgets[0], "on_purchase_click", 0.7);
		CHECK(quests[0]->CompletionType() == CompletionType::CurrencyPremium);
		CHECK(gems() == 95);
		tap(*widgets[0], "on_purchase_click", 0.7); // The refused purchase returns the price.
		CHECK(gems() == 95);
		CHECK(widgets[0]->Product()->NumPurchases() == 1);

		add(CurrencyType::TokenQuestSkip, 1);
		tap(*widgets[1], "on_purchase_click", 0.7);
		CHECK(quests[1]->CompletionType() == CompletionType::Token);
		CHECK(gems() == 95);
		CHECK_FALSE(quests[2]->IsComplete());

		remove_all();
		const Ptr<Quest> spending = activate("quest_type='SpendCurrency' currency_type='Premium' value='15'");
		widgets[2]->populate(spending);
		tap(*widgets[2], "on_purchase_click", 0.7); // The payment itself completes the quest.
		CHECK(spending->IsComplete());
		CHECK(gems() == 75);
		widgets[2]->populate(Ptr<Quest>());
		CHECK_FALSE(widgets[2]->IsShowing());
	});
}
