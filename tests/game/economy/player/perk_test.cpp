// Which perks apply to a query, what they add up to, and how they are described.
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "game/economy/player/perk_definition.h"
#include "game/economy/player/perk_manager.h"
#include "game/economy/ui/widget_perk_info.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/support/touch.h"

using namespace economy_test;

namespace {

struct Perk : PerkDefinition {
	Perk(game::PerkType type, double value, bool is_additive = false)
	{
		with("perk_type", type).with("value", value).with("is_additive", is_additive);
	}
	template<class T> Perk& with(const char* field, T value)
	{
		engine::find_field(*this, field).as<T>() = std::move(value);
		return *this;
	}
	Perk& described(const std::string& key) { return with("loc_key_description", "DESCRIPTION_PERK_" + key); }
};

} // namespace

TEST_CASE("a perk total combines the perks whose qualifiers match")
{
	using enum PerkType;
	const Perk rare = Perk(AnimalProfit, 1.5).with("rarities", std::vector{Rarity::Rare, Rarity::Epic});
	const Perk bonus =
	    Perk(AnimalProfit, 3, /*is_additive=*/true).with("animal_types", std::vector{AnimalType::Tiger});
	const Perk sale = Perk(PriceProduct, 0.8).with("product_types", std::vector{ProductType::Global});
	const PerkDefinition* const perks[] = {&rare, nullptr, &bonus, &sale};
	const std::pair<PerkMetaData, double> cases[] = {
	    {PerkMetaData(AnimalProfit), 0},
	    {PerkMetaData(AnimalProfit, {Rarity::Common}), 0},
	    {PerkMetaData(AnimalProfit, {Rarity::Epic}), 1.5},
	    {PerkMetaData(AnimalProfit, {AnimalType::Tiger}), 3},
	    {PerkMetaData(AnimalProfit, {AnimalType::Tiger, Rarity::Rare}), 4.5},
	    {PerkMetaData(PriceProduct, {ProductType::Candy}), 0.8},
	    {PerkMetaData(EggChance, {Rarity::Rare}), 0},
	    {PerkMetaData(Invalid), 0},
	};
	for (const auto& [query, total] : cases) CHECK(PerkManager::get_total(perks, query).value() == total);

	CHECK(sale.is_relevant(PerkMetaData({EggChance, PriceProduct}, {})));
	CHECK_FALSE(sale.is_relevant(PerkMetaData({EggChance, AnimalProfit}, {})));
	CHECK_FALSE(PerkManager::is_active(AnimalProfit)); // No festival runs.
}

TEST_CASE("a perk is described by its key, its value and its first three qualifiers")
{
	GameFolder().play([] {
		wait_until_playable();
		using enum PerkType;
		const std::vector rarities{Rarity::Common, Rarity::Rare, Rarity::Epic, Rarity::Legendary};
		const std::pair<Perk, std::string> cases[] = {
		    {Perk(AnimalProfit, 1.5).described("ANIMAL_PROFIT_GLOBAL"), "All animals earn x1.5."},
		    {Perk(PriceProduct, 0.8).described("PRICE_PRODUCT_CANDY"), "Candies cost 20% less."},
		    {Perk(EggIncubationDuration, 9000).described("EGG_HATCH_DURATION"), "Eggs hatch 2h sooner."},
		    {Perk(AnimalProfit, 2).described("PROFIT_ANIMAL_RARITY").with("rarities", rarities),
		     "Profit x2 for Common, Rare and Epic animals."},
		    {Perk(EggChance, 2)
		         .described("ANIMAL_TYPE_03")
		         .with("animal_types", std::vector{AnimalType::Tiger}),
		     "Featuring Tiger."},
		    {Perk(EggChance, 2).described("ANIMAL_TYPE_01"), ""},
		    {Perk(EggChance, 2).with("unique_id", std::string("Spring")), "Spring"},
		};
		for (const auto& [perk, text] : cases) CHECK(perk.Description() == text);

		const auto perk = std::make_shared<Perk>(cases[1].first);
		perk->set_value(-1);
		perk->set_value(0.75);
		CHECK(perk->is_search_match(std::vector<std::string>{"candies", "25%"}));
		engine::SceneObject& object =
		    engine::Templates::instantiate("WidgetPerkInfo", *PopupManager::SceneObject());
		WidgetPerkInfo* const widget = object.get<WidgetPerkInfo>().get();
		widget->populate(perk);
		run_for(0.5);
		CHECK(shows(widget, "x0.75"));
		tap(widget, "on_dismiss_click");
		CHECK_FALSE(object.active_self());
	});
}
