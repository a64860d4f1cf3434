#include "engine/content/templates.h"
#include "engine/content/texts.h"
#include "engine/system/languages.h"
#include "engine/ui/touch/text_input.h"
#include "game/enums/animal_sort_type.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/popup_animal_info.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/habitat_ui/collection/widget_animal_acquired.h"
#include "game/habitat_ui/collection/widget_animal_banner.h"
#include "game/habitat_ui/collection/widget_animal_category.h"
#include "game/habitat_ui/collection/widget_animal_hybrid_info.h"
#include "game/habitat_ui/collection/widget_animal_row.h"
#include "game/habitat_ui/collection/widget_animal_select.h"
#include "game/habitat_ui/collection/widget_button_animal_sort_type.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/save/save_system.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/widgets/widget_image.h"
#include "tests/game/habitat_ui/collection_fixture.h"
#include "tests/support/touch.h"

using namespace collection_fixture;
using enum AnimalType;
using Types = std::vector<AnimalType>;

namespace {

ScrollViewLayout& list_of(ScreenAnimalInventory& screen) { return *screen.object().get<ScrollViewLayout>(); }

struct Listed {
	Types owned;
	Types species;
};

Listed listed(ScreenAnimalInventory& screen)
{
	Listed result;
	for (const auto& entry : list_of(screen).Data()) {
		const auto& row = dynamic_cast<const WidgetAnimalRow::WidgetData&>(*entry);
		for (const auto& animal : row.Animals)
			if (animal) result.owned.push_back(animal->AnimalType());
		for (const auto& definition : row.Definitions)
			if (definition) result.species.push_back(definition->AnimalType());
	}
	return result;
}

WidgetAnimalInfo* find_card(ScreenAnimalInventory& screen, AnimalType animal_type)
{
	for (const auto& row : list_of(screen).Rows())
		if (auto* const card = dynamic_cast<WidgetAnimalRow&>(*row).get_widget(animal_type)) return card;
	return nullptr;
}

void choose_order(ScreenAnimalInventory& screen, AnimalSortType sort_type)
{
	tap(screen, "on_sort_type_show_click", 0.6);
	for (auto* const button : screen.object().all_in_children<WidgetButtonAnimalSortType>(false)) {
		CHECK(button->IsSelected() == (button->AnimalSortType() == screen.AnimalSortType()));
		if (button->AnimalSortType() != sort_type) continue;
		Player::click(button->object());
		break;
	}
	run_for(0.3);
}

void type_anew(const std::string& text)
{
	for (int i = 0; i < 30; ++i) Player::tap(engine::Key::Backspace);
	Player::type(text);
	Player::step(2);
}

template<class T> T& make()
{
	engine::SceneObject& object =
	    engine::Templates::instantiate(T::CLASS_NAME, ScreenManager::get_active()->object());
	object.set_active(true);
	return *object.get<T>();
}

std::vector<std::string> s_searches;
void note_search(const std::string& text) { s_searches.push_back(text); }

} // namespace

TEST_CASE("the player opens the collection from the HUD, then renames an animal and makes it a favourite")
{
	GameFolder folder;
	folder.play([] {
		start_in_habitat();
		const Ptr<Animal> tiger = own(Tiger);
		run_for(2);
		tap(*HUD::Bottom(), "on_animal_inventory_click", 0.6);
		ScreenAnimalInventory& collection = *wait_for<ScreenAnimalInventory>();
		CHECK(shows(collection.object(), "New"));
		CHECK_FALSE(shows(collection.object(), "Sort by")); // too few animals for search and sort
		const auto num_hearts = [&] {
			return collection.object().all_in_children<WidgetAnimalBanner>(/*with_inactive=*/false).size();
		};
		CHECK(num_hearts() == 0);
		const auto height = [&] { return Player::place_of(find_card(collection, Tiger)->object()).y; };
		const float height_at_first = height();

		Player::click(find_card(collection, Tiger)->object());
		ScreenAnimalInfo& page = *wait_for<ScreenAnimalInfo>();
		CHECK(species_on(page) == Types{Tiger, Tiger, Jaguar});
		const std::pair<const char*, const char*> renames[] = {{" Rex ", "Rex"},
		                                                       {"X", "Rex"},
		                                                       {"Sir   Rex", "Sir Rex"},
		                                                       {"Bartholomew the Bold", "Bartholomew t"}};
		for (const auto& [typed, name] : renames) {
			tap(page, "on_name_click", 0.6);
			type_anew(typed);
			tap(page, "on_name_confirm_click", 0.6);
			CHECK(tiger->DisplayName() == name);
			CHECK(shows(page.object(), name));
		}
		tap(page, "on_name_click", 0.6);
		Player::type("Rover"); // replaces the present name
		tap(page, "on_name_confirm_click", 0.6);
		CHECK(tiger->DisplayName() == "Rover");
		tap(page, "on_name_click", 0.6);
		type_anew("[ff0000]Max");
		Player::tap(engine::Key::Return);
		run_for(0.1);
		CHECK(shows(page.object(), "Max")); // without the colour
		tap(page, "on_name_click", 0.6);
		type_anew("Dropped");
		tap(page, "on_name_cancel_click", 0.6);
		tap(page, "on_favorite_click", 0.6);

		WorldObjectAnimal& model = *page.TransformWorldObjectAnimal()->in_children<WorldObjectAnimal>();
		Player::click(model.object());
		CHECK(model.is_playing(AnimationType::Affection));

		tap(page, "on_back_click", 0.6);
		wait_for<ScreenAnimalInventory>();
		CHECK_FALSE(shows(collection.object(), "New"));
		CHECK(shows(collection.object(), "Max"));
		CHECK(num_hearts() == 1);
		CHECK(height() == doctest::Approx(height_at_first));
	});
	folder.play([] {
		run_until([] { return Main::IsGamePlayable(); });
		CHECK(AnimalManager::get_animal(Tiger)->DisplayName() == "[ff0000]Max");
		CHECK(AnimalManager::get_animal(Tiger)->IsFavorite());
	});
}

TEST_CASE("the collection is sorted by the chosen order, which is saved")
{
	GameFolder folder;
	folder.play([] {
		start_in_habitat();
		const std::pair<AnimalType, const char*> animals[] = {
		    {Peacock, "dot"}, {Tortoise, "Ada"}, {HorseArabian, "Eve"}, {Sphinx, "Cy"}, {WolfGrey, "Bo"}};
		for (const auto& [animal_type, name] : animals) {
			own(animal_type)->set_display_name(name);
			run_for(2);
		}
		AnimalManager::get_animal(HorseArabian)->set_favorite(true);
		ScreenAnimalInventory& screen = *open<ScreenAnimalInventory>();
		const Types unsorted = [] {
			Types types;
			for (const auto& definition : AnimalManager::get_definitions())
				types.push_back(definition->AnimalType());
			return types;
		}();
		CHECK(list_of(screen).Data().size() == 2 + 1 + (unsorted.size() + 3) / 4);

		const struct {
			AnimalSortType order;
			Types first_owned;
			AnimalType first_species; // Invalid: the species keep their authored order.
		} cases[] = {
		    {AnimalSortType::Birthday, {WolfGrey, Sphinx, HorseArabian, Tortoise, Peacock}, Invalid},
		    {AnimalSortType::IsFavorite, {HorseArabian}, Invalid},
		    {AnimalSortType::Profit, {Sphinx, Tortoise, Peacock, HorseArabian, WolfGrey}, Invalid},
		    {AnimalSortType::Rarity, {Sphinx, Peacock, HorseArabian}, Kitsune},
		    {AnimalSortType::AnimalType, {HorseArabian, WolfGrey, Peacock, Sphinx, Tortoise}, PenguinAdelie},
		    {AnimalSortType::AnimalCategory, {Peacock, WolfGrey, Sphinx, HorseArabian, Tortoise}, BearPolar},
		    {AnimalSortType::DisplayName,
		     {Tortoise, WolfGrey, Sphinx, Peacock, HorseArabian},
		     PenguinAdelie}};
		for (const auto& each : cases) {
			CAPTURE(engine::name_of(each.order));
			choose_order(screen, each.order);
			Listed now = listed(screen);
			now.owned.resize(each.first_owned.size());
			CHECK(now.owned == each.first_owned);
			CHECK((each.first_species == Invalid ? now.species == unsorted
			                                     : now.species[0] == each.first_species));
		}
		const Listed forward = listed(screen);
		choose_order(screen, AnimalSortType::DisplayName); // The second choice reverses the order.
		CHECK(listed(screen).owned == Types(forward.owned.rbegin(), forward.owned.rend()));
		CHECK(listed(screen).species.back() == forward.species.front());
	});
	folder.play([] {
		start_in_habitat();
		CHECK(listed(*open<ScreenAnimalInventory>()).owned.back() == Tortoise);
		SaveSystem::set_int(ScreenAnimalInventory::SAVE_KEY_SORT_TYPE, 77);
	});
	folder.play([] {
		start_in_habitat();
		CHECK(open<ScreenAnimalInventory>()->AnimalSortType() == AnimalSortType::Rarity);
	});
}

TEST_CASE("a search filters the owned animals and the species from the third character on")
{
	GameFolder folder;
	folder.play([] {
		start_in_habitat();
		own(Tiger)->set_display_name("Grey Paw");
		own(WolfGrey)->set_display_name("Bo");
		own(Peacock)->set_display_name("Cy");
		ScreenAnimalInventory& screen = *open<ScreenAnimalInventory>();
		ScreenAnimalInventory::on_screen_animal_inventory_search_event.add<&note_search>();
		const size_t all = size_t(AnimalManager::NumDefinitions());
		tap(screen, "on_search_click", 0.6);

		const struct {
			const char* text;
			Types owned;
			size_t num_species;
		} cases[] = {{"pe", {Peacock, Tiger, WolfGrey}, all},
		             {"GREY", {Tiger, WolfGrey}, 1}, // by name and by species
		             {"wolf  grey", {WolfGrey}, 1},
		             {"paw tiger", {}, 0}, // both words must be in one field
		             {"canine", {WolfGrey}, AnimalManager::get_definitions(AnimalCategory::Canine).size()}};
		for (const auto& each : cases) {
			CAPTURE(each.text);
			type_anew(each.text);
			CHECK(listed(screen).owned == each.owned);
			CHECK(listed(screen).species.size() == each.num_species);
			CHECK(shows(screen.object(), "No animal found.") == (each.num_species == 0));
		}
		s_searches.clear();
		Player::type("s ");
		run_for(1.8);
		CHECK(s_searches.empty());
		run_for(0.5);
		CHECK(s_searches == std::vector<std::string>{"canines"});

		tap(screen, "on_search_clear_click", 0.6);
		CHECK(listed(screen).species.size() == all);
		CHECK(ScreenAnimalInventory::IsSearchMode());
		tap(screen, "on_search_clear_click", 0.6);
		CHECK_FALSE(ScreenAnimalInventory::IsSearchMode());

		tap(screen, "on_search_click", 0.6);
		type_anew("tiger");
		tap(screen, "on_dismiss_click", 0.6);
		run_for(2);
		CHECK(listed(*open<ScreenAnimalInventory>()).species.size() == all);
		own(HorseArabian);
		run_for(0.3);
		CHECK(listed(screen).owned.size() == 4);
	});
}

TEST_CASE("dragging the collection reaches its last species, with the right portrait on every recycled card")
{
	GameFolder folder;
	folder.play([] {
		start_in_habitat();
		for (const AnimalType animal_type : {Tiger, WolfGrey, Peacock}) own(animal_type);
		ScreenAnimalInventory& screen = *open<ScreenAnimalInventory>();
		for (int drags = 0; drags < 10; ++drags) {
			Player::drag({-80, -400}, {-80, 250});
			run_for(0.5);
			for (const auto* const card : screen.object().all_in_children<WidgetAnimalInfo>(false))
				CHECK(card->PortraitName().ends_with(card->Portrait()->TextureName()));
		}
		const WidgetAnimalInfo* const last = find_card(screen, listed(screen).species.back());
		REQUIRE(last);
		const float y = Player::place_of(last->object()).y;
		CHECK((y > -400 && y < -250)); // just above the navigation
	});
}

TEST_CASE("an animal card hides species that the player may not see yet, and says how to get them")
{
	GameFolder folder;
	folder.play([] {
		start_in_habitat();
		own(DragonPink);
		own(Squirrel);
		own(Tortoise);
		WidgetAnimalInfo& card = make<WidgetAnimalInfo>();
		const struct {
			AnimalType species;
			bool is_hidden;
			const char* text;
		} cases[] = {{Tiger, false, "Hatches from eggs"}, // no draw brings a Common
		             {HorseArabian, false, "From eggs or the draw"},
		             {Kitsune, true, "From eggs or the draw"},
		             {DragonPink, false, "From eggs or the draw"},
		             {Wolraffe, true, "Hatches from eggs"},
		             {Aries, true, "Lives in Starfield"}};
		for (const auto& each : cases) {
			CAPTURE(engine::name_of(each.species));
			card.populate(each.species);
			Player::step(3);
			CHECK((card.Portrait()->TextureName() == "T_AnimalPortrait_QuestionMark") == each.is_hidden);
			CHECK(card.get_flyoff_text_acquisition() == each.text);
		}
		card.populate(Peacock);
		CHECK(shows(card.object(), "$90/min"));
		card.populate(Invalid);
		CHECK_FALSE(card.object().active_self());
		CHECK(card.Rarity() == Rarity::Invalid);

		PopupManager::show<PopupAnimalInfo>({Wolraffe, UISource::DebugMenu});
		run_for(0.5);
		REQUIRE(PopupManager::get<PopupAnimalInfo>());
		CHECK(species_on(*PopupManager::get_active()) == Types{Wolraffe});
		CHECK(shows(PopupManager::get_active()->object(),
		            engine::Texts::get("DESCRIPTION_ANIMAL_INFO_HYBRID")));
	});
}

TEST_CASE("a hybrid's card shows its parents, and the mark of a won animal says new or owned")
{
	GameFolder folder;
	folder.play([] {
		start_in_habitat();
		auto& hybrid = make<WidgetAnimalHybridInfo>();
		hybrid.populate(Wolraffe, Invalid);
		CHECK(species_on(hybrid) == Types{Wolraffe, WolfGrey, Giraffe});
		hybrid.populate(Wolraffe, WolfGrey);
		CHECK(species_on(hybrid) == Types{Wolraffe, Giraffe});
		hybrid.populate(AnimalManager::get_definition(Tiger), Invalid);
		CHECK(species_on(hybrid) == Types{Tiger});
		hybrid.populate(Tiger, Invalid);
		CHECK_FALSE(hybrid.object().active_self());

		auto& mark = make<WidgetAnimalAcquired>();
		mark.populate(Tiger);
		mark.set_acquired(Tiger);
		CHECK_FALSE(shows(mark.object(), "New"));
		own(Tiger);
		mark.set_acquired(Tiger);
		CHECK(shows(mark.object(), "New"));
		CHECK_FALSE(shows(mark.object(), "Duplicate"));
		mark.set_acquired(Peacock);
		CHECK(shows(mark.object(), "Owned"));
		CHECK_FALSE(shows(mark.object(), "New"));
	});
}

TEST_CASE("a selectable card raises the plain card's event before its own, and the strip names categories")
{
	GameFolder folder;
	folder.play([] {
		static std::string s_told;
		struct Listener {
			static void card(WidgetAnimalInfo*) { s_told += "card "; }
			static void select(WidgetAnimalSelect*) { s_told += "select "; }
			static void change(WidgetAnimalSelect*) { s_told += "change "; }
		};
		start_in_habitat();
		WidgetAnimalInfo::on_widget_animal_info_click_event.add<&Listener::card>();
		WidgetAnimalSelect::on_widget_animal_select_click_event.add<&Listener::select>();
		WidgetAnimalSelect::on_widget_animal_select_change_event.add<&Listener::change>();
		auto& card =
		    *engine::Templates::instantiate("WidgetAnimalSelect",
		                                    *open<ScreenAnimalInventory>()->object().find("PanelForeground"))
		         .get<WidgetAnimalSelect>();
		card.populate(Tiger);
		run_for(0.2);
		Player::click(card.object());
		CHECK(s_told == "card select ");

		auto& strip = make<WidgetAnimalCategory>();
		strip.populate(AnimalCategory::Bird);
		CHECK(shows(strip.object(), "Birds"));
		strip.populate(std::vector{AnimalCategory::Feline});
		CHECK(shows(strip.object(), "Felines"));
		CHECK_FALSE(shows(strip.object(), "Birds"));
	});
}

TEST_CASE("the screen of a new animal leads back to a habitat, or by its close button to the shop")
{
	GameFolder folder;
	folder.play([] {
		start_in_habitat();
		const Ptr<Animal> tortoise = own(Tortoise);
		HabitatManager::set_active_habitat(HabitatType::GrasslandMeadow);
		run_for(2);
		for (const std::string_view action : {"", "on_dismiss_click", "on_info_click", "on_habitat_click"}) {
			CAPTURE(action);
			ScreenAnimalAcquired& screen = *open<ScreenAnimalAcquired>({tortoise});
			run_for(1);
			CHECK(screen.object().in_children<WorldObjectAnimal>()->is_playing(AnimationType::Celebrate));
			if (!action.empty()) tap(screen, action, 0.6);
			if (action == "on_info_click") tap(wait_for<ScreenAnimalInfo>(), "on_back_click", 0.6);
			if (action == "on_dismiss_click") {
				wait_for<ScreenShop>();
				ScreenManager::show<ScreenHabitat>({UISource::DebugMenu});
			}
			wait_for<ScreenHabitat>();
			run_for(1);
			CHECK_FALSE(ScreenManager::is_on_stack<ScreenAnimalAcquired>());
			CHECK((HabitatManager::ActiveHabitatType() == HabitatType::DesertCactus) ==
			      (action == "on_habitat_click"));
		}
	});
}
