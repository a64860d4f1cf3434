#include "engine/content/templates.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/ui/popup_currency_treat_info.h"
#include "game/habitat_ui/collection/popup_animal_evolution_line.h"
#include "game/habitat_ui/collection/screen_animal_evolve.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/ui/popups/popup_product_animal_evolve.h"
#include "game/shop/ui/products/widget_product_animal.h"
#include "game/shop/ui/products/widget_product_animal_evolve.h"
#include "tests/game/habitat_ui/collection_fixture.h"
#include "tests/support/touch.h"

using namespace collection_fixture;
using enum AnimalType;
using Types = std::vector<AnimalType>;

// Opens the evolution offer on the animal's page and returns the widget with the buy button.
static WidgetProductAnimalEvolve& open_offer(ScreenAnimalInfo& page)
{
	tap(*page.WidgetProductEvolve(), "on_preview_click", 0.6);
	REQUIRE(PopupManager::get<PopupProductAnimalEvolve>());
	return *PopupManager::get_active()->object().in_children<WidgetProductAnimalEvolve>();
}

TEST_CASE("the player evolves an animal twice with treats, and can skip only the second celebration")
{
	GameFolder folder;
	folder.play([] {
		start_in_habitat();
		const Ptr<Animal> wolf = own(WolfGrey);
		run_for(2);
		open<ScreenAnimalInventory>();
		ScreenAnimalInfo& page = *open<ScreenAnimalInfo>({wolf});
		CHECK_FALSE(page.WidgetProductEvolve()->object().active_self()); // locked until the first treats
		tap(page, "on_currency_treat_click", 0.6);
		REQUIRE(PopupManager::is_active<PopupCurrencyTreatInfo>());
		tap(*PopupManager::get_active(), "on_dismiss_click", 0.6);
		give_treats(9);
		open<ScreenAnimalInfo>({wolf});
		CHECK(shows(page.object(), "Unlock Northern Lights first"));
		tap(*page.WidgetProductEvolve(), "on_locked_click", 0.6);
		CHECK(shows(*FlyoffManager::get_transform(FlyoffDepth::UI), "Unlock Northern Lights first"));
		tap(page, "on_animal_evolution_click", 0.6);
		CHECK(species_on(*PopupManager::get<PopupAnimalEvolutionLine>()) ==
		      Types{WolfGrey, WolfArctic, WolfDire});
		tap(*PopupManager::get_active(), "on_dismiss_click", 0.6);

		HabitatManager::acquire_habitat(HabitatType::TundraDusk);
		run_until([] { return AnimalManager::is_available_on_disk(WolfDire); });
		open<ScreenAnimalInfo>({wolf});
		WidgetProductAnimalEvolve& offer = open_offer(page);
		tap(offer, "on_purchase_unavailable_click", 0.6); // one treat short
		CHECK(wolf->AnimalType() == WolfGrey);
		tap(*PopupManager::get_active(), "on_currency_treat_click", 0.6);
		CHECK(PopupManager::is_active<PopupCurrencyTreatInfo>());
		tap(*PopupManager::get_active(), "on_dismiss_click", 0.6);

		give_treats(300);
		Player::step(2);
		const engine::Vec2 buy = Player::place_of(*offer.TransformButtonPurchase());
		for (int taps = 0; taps < 3; ++taps) Player::click(buy);
		run_for(0.5);
		CHECK(wolf->AnimalType() == WolfArctic);
		CHECK(ProfitManager::ProfitPerSecond() == wolf->ProfitBase() / wolf->MaturationBase());
		CHECK(treats() == 299);
		ScreenAnimalEvolve* const celebration = ScreenManager::get<ScreenAnimalEvolve>();
		REQUIRE(celebration);
		CHECK(species_on(*celebration) == Types{WolfGrey, WolfArctic});
		for (int taps = 0; taps < 2; ++taps) Player::click(buy);
		run_until([] { return ScreenManager::is_idle<ScreenAnimalInfo>(); }, 10);
		tap(page, "on_back_click", 0.6); // It was meant for the celebration, which has just closed itself.
		wait_for<ScreenAnimalInfo>();
		CHECK(celebration->SecondsShown() > 6);
		CHECK(species_on(page) == Types{WolfArctic, WolfArctic, WolfDire});
		tap(page, "on_back_click", 0.6);
		CHECK(shows(*wait_for<ScreenAnimalInventory>(), "Evolve"));
		open<ScreenAnimalInfo>({wolf});

		tap(open_offer(page), "on_purchase_click", 0.6);
		for (int taps = 0; taps < 2; ++taps) Player::click(engine::Vec2{0, 140}); // on the animal
		run_for(1);
		REQUIRE(ScreenManager::is_active<ScreenAnimalEvolve>()); // The second tap came too soon to leave.
		Player::click(engine::Vec2{0, 140});
		run_for(0.5);
		REQUIRE(ScreenManager::is_active<ScreenAnimalInfo>());
		CHECK(treats() == 239);
		CHECK(species_on(page) == Types{WolfDire, WolfDire});
		CHECK(shows(page.object(), "Fully evolved!"));
		tap(*page.WidgetProductEvolve(), "on_maxed_click", 0.6);
		CHECK(shows(*FlyoffManager::get_transform(FlyoffDepth::UI), "Fully evolved!"));

		tap(page, "on_back_click", 0.6);
		CHECK(species_on(*wait_for<ScreenAnimalInventory>()).front() == WolfDire);
		CHECK_FALSE(shows(*ScreenManager::get_active(), "Evolve"));
		CHECK_FALSE(ScreenManager::is_on_stack<ScreenAnimalEvolve>());

		HabitatManager::set_active_habitat(HabitatType::TundraDusk);
		const engine::SceneObject& habitat = open<ScreenHabitat>()->object();
		run_for(2);
		const auto models = habitat.all_in_children<WorldObjectAnimal>(/*with_inactive=*/false);
		REQUIRE(models.size() == 1);
		CHECK(models[0]->AnimalType() == WolfDire);
	});
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		CHECK(AnimalManager::is_acquired(WolfDire));
		CHECK(treats() == 239);
		CHECK(ProductManager::num_purchases<ProductAnimalEvolve>() == 2);
	});
}

TEST_CASE("an evolution compares the incomes of both species, not that of a boosted animal")
{
	GameFolder().play([] {
		start_in_habitat();
		const Ptr<Animal> wolf = own(WolfGrey);
		give_treats(10);
		HabitatManager::acquire_habitat(HabitatType::TundraDusk);
		run_until([] { return AnimalManager::is_available_on_disk(WolfDire); });
		wolf->assign_feed_goal(1);
		REQUIRE(
		    wolf->feed(BoardManager::create_candy(CandyManager::get_definition(1), CandySource::UnitTest)));
		run_for(2);
		REQUIRE(wolf->ProfitPerSecond() == 2);
		ScreenAnimalInfo& page = *open<ScreenAnimalInfo>({wolf});
		CHECK(shows(page.object(), "$60/min"));
		open_offer(page);
		CHECK(shows(*PopupManager::get_active(), "$60/min"));
	});
}

TEST_CASE("an evolution is priced by the rarity of its result, and a refused one costs nothing")
{
	GameFolder folder;
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		ProductAnimalEvolve& product = *ProductManager::get_first<ProductAnimalEvolve>();
		const Ptr<Animal> bastet = own(Bastet);
		give_treats(1000);
		const struct {
			const char* prices;
			double epic;
		} cases[] = {{"5|x|7|9|11", 11}, {"1|2|3|0", 150}, {"1|2", 150}, {"0|10|25|200|500", 200}};
		for (const auto& each : cases) { // without a valid price the authored one applies
			CAPTURE(each.prices);
			hadrix::ABVariables::PRODUCT_ANIMAL_EVOLVE_PRICES->var_value_changed_listener(each.prices);
			product.setup();
			CHECK(product.set_price(bastet).Amount() == each.epic);
		}
		CHECK_FALSE(ProductAnimalEvolve::get_price(Rarity::Mythic).IsValid());

		own(Sphinx);
		CHECK_FALSE(product.purchase({}));
		CHECK(bastet->AnimalType() == Bastet);
		CHECK(treats() == 1000);
	});
}

TEST_CASE("an animal is bought once through its widget, and until then a duplicate pays its price")
{
	GameFolder folder;
	folder.play([] {
		start_in_habitat();
		ProductAnimal* const peacock = ProductManager::get_product(Peacock);
		CHECK(ProductManager::get_products(ShopCategory::Animal_00) == std::vector<ProductBase*>{peacock});
		CHECK(AnimalManager::get_currency_treat_amount(Rarity::Common) == 30);
		give_treats(100);

		engine::SceneObject& object = engine::Templates::instantiate(
		    "WidgetProductAnimal", *open<ScreenAnimalInventory>()->object().find("PanelForeground"));
		WidgetProductAnimal& widget = *object.get<WidgetProductAnimal>();
		widget.populate(peacock);
		run_for(0.2);
		CHECK(shows(object, "30"));
		tap(widget, "on_purchase_click", 0.6);
		CHECK(AnimalManager::get_animal(Peacock) == peacock->Animal());
		CHECK(treats() == 70);

		tap(widget, "on_purchase_unavailable_click", 0.6);
		CHECK_FALSE(peacock->purchase({})); // The refused purchase returns the price.
		CHECK(treats() == 70);
		HabitatManager::acquire_habitat(HabitatType::DesertCactus);
		CHECK(AnimalManager::get_currency_treat_amount(Rarity::Common) == 3);
	});
}

TEST_CASE("every habitat sells one to three animals for treats, and evolution lines have at most three")
{
	GameFolder folder;
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		for (const HabitatType habitat : LineageManager::ActiveHabitatTypes()) {
			CAPTURE(engine::name_of(habitat));
			int32_t count = 0;
			for (const AnimalType animal_type : HabitatManager::get_animal_types(habitat)) {
				CHECK(AnimalManager::get_animal_types(AnimalManager::get_animal_evolution_line(animal_type))
				          .size() <= 3);
				const ProductAnimal* const product = ProductManager::get_product(animal_type);
				if (!product) continue;
				++count;
				CHECK((product->Price().IsValid() && product->Price().IsCurrencyTreat()));
				CHECK(ProductManager::is_product_available(animal_type));
				// Duplicates pay this price until an animal is bought; evolving must stay the cheaper way.
				CHECK(product->PriceAmount() <= 125);
				CHECK(product->PriceAmount() > ProductAnimalEvolve::get_price(animal_type).Amount());
			}
			CHECK((count >= 1 && count <= 3) == !HabitatManager::get_animal_types(habitat).empty());
		}
	});
}
