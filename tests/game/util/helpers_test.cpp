// Helpers for enumerations, lists, weighted draws, numbers, sprite names, classes and encoded integers.
#include "engine/core/loop.h"
#include "engine/core/random.h"
#include "game/enums/animal_category.h"
#include "game/enums/animal_type.h"
#include "game/enums/currency_type.h"
#include "game/enums/perk_type.h"
#include "game/enums/rarity.h"
#include "game/enums/tier_type.h"
#include "game/rules/animal_rules.h"
#include "game/rules/weighted_rarity.h"
#include "game/save/encoded_int.h"
#include "game/save/save_system.h"
#include "game/text/hex_texts.h"
#include "game/text/list_texts.h"
#include "game/text/sprite_helper.h"
#include "game/util/class_tests.h"
#include "game/util/collection_helper.h"
#include "game/util/enum_helper.h"
#include "game/util/enum_list.h"
#include "game/util/index_based_float.h"
#include "game/util/math_helper_quib.h"
#include "game/util/member_names.h"
#include "game/util/quib_helper.h"
#include "game/util/sorting_helper.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>
#include <limits>

using namespace game;

namespace {

// An empty save store in a folder of its own.
struct Store {
	ScratchFolder folder;
	Store()
	{
		engine::set_data_folder(folder.path);
		SaveSystem::load_game_state();
	}
};

struct Toy : DefinitionBase {
	Toy(std::string id, int32_t order)
	{
		m_unique_id = std::move(id);
		m_sort_order = order;
	}
};
using Toys = std::vector<std::shared_ptr<Toy>>;

} // namespace

TEST_CASE("enumeration helpers list and name members, and add missing members to a map")
{
	const std::vector<CurrencyType>& currencies = EnumList::all<CurrencyType>();
	CHECK(currencies.size() == 24);
	CHECK(currencies[0] == CurrencyType::Invalid);
	CHECK(std::ranges::is_sorted(currencies));
	CHECK(EnumHelper::get_string(CurrencyType(17)) == "Invalid");
	CHECK(EnumHelper::last_enum(std::vector<Rarity>{}) == Rarity::Invalid);
	std::map<TierType, int32_t> tiers{{TierType::Gold, 7}};
	EnumHelper::pad_missing_enums(tiers, 1);
	CHECK(tiers.size() == engine::members_of<TierType>().size());
	CHECK(tiers[TierType::Gold] == 7);
	std::map<TierType, std::string> keys;
	CHECK(EnumHelper::get_save_key(keys, TierType::Gold, "Num{0}Seen") == "NumGoldSeen");
	CHECK(EnumHelper::get_save_key(keys, TierType::Gold, "Other") == "NumGoldSeen");
}

TEST_CASE("an animal type has the right category, and separators between the species have none")
{
	const struct {
		AnimalType animal;
		AnimalCategory category;
	} cases[] = {{AnimalType::BearBlack, AnimalCategory::Bear},
	             {AnimalType::Toucan, AnimalCategory::Bird},
	             {AnimalType::Loribear, AnimalCategory::Hybrid},
	             {AnimalType::Squirrel, AnimalCategory::Rodentia},
	             {AnimalType::_______BIRD_______, AnimalCategory::Invalid},
	             {AnimalType::Global, AnimalCategory::Invalid},
	             {AnimalType(202030212), AnimalCategory::Invalid}};
	for (const auto& c : cases) CHECK(EnumHelper::get_animal_category(c.animal) == c.category);
	CHECK(SpriteHelper::get_sprite_name_variant(AnimalType::Loribear) == "IconAnimalCategory_Hybrid");
	CHECK(SpriteHelper::get_sprite_name_variant(AnimalType::Lorikeet) == "IconAnimal_Base");
}

TEST_CASE("list helpers remove, compare, find and enqueue items")
{
	std::vector<int32_t> list{1, 2, 1, 3}, result{9};
	CollectionHelper::remove(list, 1, result);
	CHECK(result == std::vector{2, 1, 3});
	CollectionHelper::remove_all(list, std::vector{1, 3}, list);
	CHECK(list == std::vector{2});
	CollectionHelper::remove_all({}, std::vector{1}, result);
	CHECK(result == std::vector{2, 1, 3});

	const auto a = std::make_shared<Toy>("a", 1), b = std::make_shared<Toy>("b", 2);
	CHECK(CollectionHelper::is_list_unique(Toys{a, b, nullptr}));
	CHECK_FALSE(CollectionHelper::is_list_unique(Toys{a, nullptr, nullptr}));
	CHECK_FALSE(CollectionHelper::is_list_unique(Toys{a, std::make_shared<Toy>("a", 3)}));
	CHECK(CollectionHelper::index_of(Toys{a, b}, b) == 1);
	CHECK_FALSE(CollectionHelper::find(Toys{a, b}, [](const auto& toy) { return toy->SortOrder() > 2; }));
	std::deque<std::shared_ptr<Toy>> queue;
	CHECK_FALSE(CollectionHelper::enqueue_unique(queue, nullptr));
	CHECK(CollectionHelper::enqueue_unique(queue, nullptr, true));
	CHECK_FALSE(CollectionHelper::enqueue_unique(queue, nullptr, true));
}

TEST_CASE("definitions are sorted by order or id, with null entries last in ascending order")
{
	const auto a = std::make_shared<Toy>("b", 1), b = std::make_shared<Toy>("A", 2);
	Toys toys{nullptr, b, a};
	SortingHelper::sort(toys, SortType::SortOrder, true);
	CHECK(toys == Toys{a, b, nullptr});
	SortingHelper::sort(toys, SortType::SortOrder, false);
	CHECK(toys == Toys{nullptr, b, a});
	SortingHelper::sort(toys, SortType::UniqueID, true);
	CHECK(toys == Toys{b, a, nullptr});
}

TEST_CASE("a weighted draw returns items in proportion to their weights")
{
	std::vector<WeightedInt> items{{0, 0}, {1, 5}, {2, -3}, {3, 15}};
	engine::Random::global().set_seed(7);
	int32_t counts[4] = {};
	for (int i = 0; i < 4000; ++i) ++counts[WeightedObjectHelper::get_random_weighted_entry(items)->Value()];
	CHECK(counts[0] + counts[2] == 0);
	CHECK(counts[1] > 850);
	CHECK(counts[1] < 1150);

	std::vector<WeightedInt> light{{0, 0}, {1, -1}};
	CHECK(WeightedObjectHelper::get_random_weighted_entry(light) == nullptr);
	// The total weight of these does not fit into 32 bits.
	std::vector<std::shared_ptr<WeightedObject>> heavy{nullptr};
	for (int i = 0; i < 40; ++i) heavy.push_back(std::make_shared<WeightedObject>(99'999'998));
	CHECK(WeightedObjectHelper::get_total_weight(heavy) == 3'999'999'920);
	CHECK(WeightedObjectHelper::get_random_weighted_entry(heavy));
	heavy.push_back(std::make_shared<WeightedObject>(99'999'999));
	CHECK(WeightedObjectHelper::get_random_weighted_entry(heavy) == heavy.back());
}

TEST_CASE("numbers are limited to 32 bits, rounded to multiples and wrapped into a range")
{
	using Math = MathHelperQuib;
	const int32_t most = std::numeric_limits<int32_t>::max(), least = std::numeric_limits<int32_t>::min();
	CHECK(Math::to_int(-0.5) == -1);
	CHECK(Math::to_int(3e9) == most);
	CHECK(Math::to_int(-3e9f) == least);
	CHECK(Math::to_int(std::nan("")) == 0);
	CHECK(Math::ceil_to_multiple(7, -5) == 10);
	CHECK(Math::floor_to_multiple(-7, 5) == -5);
	const double rounded[][2] = {{7, 5}, {7.5, 10}, {8, 10}, {10, 10}};
	for (const auto& [value, multiple] : rounded) CHECK(Math::round_to_multiple(value, 5) == multiple);
	CHECK(Math::round_to_multiple(1.25, 0) == 1.25);
	const int32_t wrapped[][2] = {{0, 4}, {5, 1}, {-3, 1}, {-4, 4}, {2, 2}};
	for (const auto& [value, result] : wrapped) CHECK(Math::wrap(value, 1, 4) == result);
	CHECK(Math::wrap(least, 0, most) == 0);
	CHECK(QuibHelper::mod(-1, 3) == 2);
	CHECK(QuibHelper::mod(-3, 3) == 0);
	CHECK(QuibHelper::mod(least, -1) == 0);
}

TEST_CASE("IndexBasedFloat multiplies on from its last authored value")
{
	engine::SceneObject& object = engine::Loop::current().root().add_child("table", false);
	IndexBasedFloat& table = object.add<IndexBasedFloat>();
	const engine::Field point = engine::find_field(table, "manual_definitions").append();
	auto& first = static_cast<DefinitionManual&>(point.type->record(point.data));
	first.m_index = 1;
	first.m_value = 10;
	const engine::Field range = engine::find_field(table, "multiplier_definitions").append();
	auto& growth = static_cast<DefinitionMultiplier&>(range.type->record(range.data));
	growth.m_start = 2;
	growth.m_end = 4;
	growth.m_multiplier = 2;
	object.set_active(true);
	CHECK(table.get_value(4) == 80);
	CHECK(table.get_value(5) == 0);
}

TEST_CASE("currencies, categories, rarities and tiers have the right sprite names")
{
	using Sprite = SpriteHelper;
	CHECK(Sprite::get_sprite_name(CurrencyType::PremiumIAP) == "IconCurrencyPremium");
	CHECK(Sprite::get_sprite_name(CurrencyType::VIPTime) == "IconVIPTime");
	CHECK(Sprite::get_sprite_name(CurrencyType::EggPoint).empty());
	CHECK(Sprite::get_sprite_name(AnimalCategory::Global) == "IconAnimalCategory_Unknown");
	CHECK(Sprite::get_sprite_name(Rarity::Rare, "Frame_", true, false) == "Frame_Small_03");
	CHECK(Sprite::get_sprite_name(Rarity::Mythic, "Frame", false, false) == "Frame_");
	CHECK(Sprite::get_sprite_name(TierType::Gold, "Frame", false, true) == "Frame_Gold");
	CHECK(Sprite::get_sprite_name(TierType::Invalid, "Frame", false, true).empty());
}

TEST_CASE("classes are compared by name, and get_types() returns base and derived classes")
{
	const auto weight = std::make_shared<WeightedRarity>();
	CHECK(QuibHelper::is_type<WeightedRarity>(weight));
	CHECK_FALSE(QuibHelper::is_type<DefinitionBase>(weight));
	CHECK(QuibHelper::is_assignable(weight, "DefinitionBase"));
	CHECK(QuibHelper::is_assignable("DefinitionBase", "WeightedRarity"));
	CHECK_FALSE(QuibHelper::is_assignable("DefinitionManual", "WeightedRarity"));
	CHECK(CollectionHelper::contains(QuibHelper::get_types<DefinitionBase>(), "WeightedRarity"));
	const auto related = QuibHelper::get_types<WeightedRarity>();
	CHECK(CollectionHelper::contains(related, "DefinitionBase"));
	CHECK_FALSE(CollectionHelper::contains(related, "DefinitionManual"));
}

namespace {

class TestBell : public engine::Component {
	COMPONENT(TestBell, engine::Component)
	ACTIONS(ring, mute)
	virtual void ring() {}
	void mute() {}
	int32_t m_volume = 0;
};

class TestLoudBell : public TestBell {
	COMPONENT(TestLoudBell, TestBell)
	ACTIONS(ring)
	void ring() override {}
};

} // namespace

TEST_CASE("is_overrided() tells overridden actions from inherited ones, and member names are collected")
{
	const TestLoudBell* const bell = &engine::Loop::current().root().add<TestLoudBell>();
	CHECK(QuibHelper::is_overrided<TestBell>(bell, "ring"));
	CHECK_FALSE(QuibHelper::is_overrided<TestBell>(bell, "mute"));
	CHECK_FALSE(QuibHelper::is_overrided<TestLoudBell>(bell, "ring"));
	CHECK(QuibHelper::is_overrided<TestLoudBell>(bell, "mute"));
	CHECK_FALSE(QuibHelper::is_overrided<TestBell>(bell, ""));
	CHECK_FALSE(QuibHelper::is_overrided<TestBell>(nullptr, "ring"));

	std::vector<std::string> names{"m_volume"};
	QuibHelper::add_name<&TestBell::mute>(names);
	QuibHelper::add_name<&TestBell::m_volume>(names);
	QuibHelper::remove_name<&TestBell::m_volume>(names);
	CHECK(names == std::vector<std::string>{"mute", "m_volume"});
}

TEST_CASE("hexadecimal ids are formatted, recognised and parsed")
{
	CHECK(StringHelper::to_hex(4096) == "00001000");
	CHECK(StringHelper::is_hex("0000001a"));
	CHECK_FALSE(StringHelper::is_hex("0000 01a"));
	CHECK(StringHelper::validate_hex(" 0000001a ") == 26);
	CHECK(StringHelper::validate_hex("1g") == -1);
}

TEST_CASE("an encoded integer keeps its value when it is read or saved, and damaged data gives 0")
{
	const Store store;
	EncodedInt number;
	number.set_Value(5);
	CHECK(number.Value() == 0);
	for (const int32_t value : {42, -1, std::numeric_limits<int32_t>::min()}) {
		number.load("new" + std::to_string(value), value);
		CHECK(number.Value() == value);
		CHECK(number.Value() == value);
		number.save("id");
		EncodedInt other;
		other.load("id", 7);
		CHECK(other.Value() == value);
	}
	SaveSystem::set_string("EncodedIntLookup::id", "/////w8="); // damaged: stands for index -1
	number.load("id", 7);
	CHECK(number.Value() == 0);
	number.set_Value(9);
	CHECK(number.Value() == 9);
}

TEST_CASE("lists of pointers are joined with a check of their type, and map values are found by type")
{
	struct Base {
		virtual ~Base() = default;
	};
	struct Derived : Base {};
	using List = std::vector<std::shared_ptr<Derived>>;
	using Others = std::vector<std::shared_ptr<Base>>;
	List list{std::make_shared<Derived>()};
	CollectionHelper::add_range(list, Others{nullptr, std::make_shared<Derived>()}, list);
	CHECK(CollectionHelper::count_non_null(list) == 2);
	CHECK(CollectionHelper::contains_null(list));
	CHECK_FALSE(CollectionHelper::contains_match(list, [](const auto& item) { return !item; }));
	CHECK_THROWS(CollectionHelper::add_range(list, Others{std::make_shared<Base>()}, list));
	CHECK(list.size() == 3);

	const engine::ValueMap map{{"Name", "Fox"}, {"Level", 3}};
	const std::string* text = nullptr;
	CHECK(CollectionHelper::try_get_object(map, "Name", text));
	CHECK_FALSE(CollectionHelper::try_get_object(map, "Level", text));
	CHECK(text == nullptr);
	CHECK(CollectionHelper::to_debug_string(QuibHelper::covert_to_string(map)) == "{Level=3,Name=Fox}");

	CHECK(EnumHelper::max_enum(Rarity::Invalid, Rarity::Common) == Rarity::Common);
	CHECK(EnumHelper::min_enum(Rarity::Invalid, Rarity::Common) == Rarity::Invalid);
	CHECK(EnumHelper::contains_enum(EnumList::all<Rarity>(), Rarity::Common));
}
