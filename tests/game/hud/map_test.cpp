// The map: where it opens, how it scrolls and travels, and what a tap on an island does.
#include "engine/ui/sprite.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_definition.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/ui_source.h"
#include "game/hud/screens/screen_menu.h"
#include "game/hud/screens/widget_scrollable_map.h"
#include "game/resources/resource_manager.h"
#include "game/save/save_system.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/touch.h"

#include <algorithm>
#include <set>

using namespace hud_test;
using enum HabitatType;

static constexpr const char* SAVE_KEY = "ScreenMap::SelectedHabitatEarth";

static ScreenMap& map() { return *ScreenManager::instantiate<ScreenMap>(); }
static WidgetScrollableMap& island(HabitatType type)
{
	return *engine::Ref(map().get_widget_scrollable(type));
}

TEST_CASE("the map scrolls by drag and by wheel, and opens where it was left")
{
	GameFolder folder;
	folder.play([] {
		wait_for_map();
		CHECK(map().HabitatTypeVisible() == GrasslandMeadow);
		CHECK_FALSE(HUD::Bottom()->Board());
		Player::press({0, -300});
		Player::move({0, 220}, 20);
		run_for(0.3); // the finger rests, so the list keeps no momentum
		Player::release();
		run_for(1);
		CHECK(map().HabitatTypeVisible() == IceBlue);
		CHECK(SaveSystem::get_enum(SAVE_KEY, Invalid) == IceBlue);

		engine::Input::current().scroll(-5);
		run_for(2);
		CHECK(map().HabitatTypeSaved() == MountainPurple);
	});
	folder.play([] {
		wait_for_map();
		CHECK(map().HabitatTypeVisible() == MountainPurple);
		SaveSystem::set_int(SAVE_KEY, 12345);
		CHECK(map().HabitatTypeSaved() == GrasslandMeadow);
	});
}

TEST_CASE("an acquired island opens its habitat, and a locked one names the habitat before it")
{
	GameFolder().play([] {
		wait_for_map();
		const auto images =
		    island(DesertCactus).object().all_in_children<engine::UISprite>(/*with_inactive=*/false);
		CHECK(std::ranges::count(images, HabitatManager::get_sprite_name(DesertCactus),
		                         &engine::UISprite::sprite_name) == 1);
		tap(&island(DesertCactus), "on_locked_click", 0.3);
		CHECK(flying_texts() == "Fill Spring Meadow first");
		CHECK(ScreenMap::IsScreenIdle());

		for (const AnimalType type : HabitatManager::get_animal_types(GrasslandMeadow))
			if (!AnimalManager::is_acquired(type)) AnimalManager::create_animal(type, AnimalSource::Debug);
		run_for(3);
		PopupManager::dismiss_all();
		run_for(1);
		tap(&island(DesertCactus), "on_locked_click", 0.3);
		CHECK(flying_texts() == "Keep feeding to open it"); // The habitat before it is full.

		HabitatManager::acquire_habitat(DesertCactus);
		run_for(2);
		PopupManager::dismiss_all();
		run_for(1);
		CHECK(texts_of(&island(GrasslandMeadow)) == "1-3|Spring Meadow|4 / 4");
		CHECK_FALSE(
		    island(GrasslandMeadow).TransformDisplayAcquired()->active_self()); // The first habitat is full.
		CHECK(island(DesertCactus).TransformDisplayAcquired()->active_self());
		tap(&island(DesertCactus), "on_habitat_click", 3);
		CHECK(ScreenManager::is_active<ScreenHabitat>());
		CHECK(HabitatManager::ActiveHabitatType() == DesertCactus);
	});
}

static void flick_twice(float way)
{
	for (int i = 0; i < 2; ++i) {
		Player::drag({0, -way / 2}, {0, way / 2}, 5);
		run_for(0.25);
	}
	run_for(3);
}

TEST_CASE("two flicks carry the map to its last habitat, above the entry that ends it and says nothing")
{
	GameFolder().play([] {
		wait_for_map();
		flick_twice(600);
		CHECK(map().HabitatTypeVisible() == TundraLegends);
		CHECK(map().HabitatTypeSaved() == TundraLegends);
		CHECK_FALSE(map().get_widget_scrollable(ComingSoon));
		for (WidgetScrollableMap* const entry : map().object().all_in_children<WidgetScrollableMap>())
			if (entry->HabitatType() == ComingSoon) tap(entry, "on_locked_click", 0.3);
		CHECK(flying_texts() == "");
		flick_twice(-600);
		CHECK(map().HabitatTypeVisible() == GrasslandMeadow);
	});
}

TEST_CASE("the map's tab leads back from islands that the player has not reached")
{
	GameFolder().play([] {
		wait_for_map();
		flick_twice(600);
		tap(HUD::Bottom(), "on_map_click", 3);
		CHECK(map().HabitatTypeVisible() == GrasslandMeadow);

		flick_twice(600);
		tap(HUD::Bottom(), "on_habitat_click", 3);
		REQUIRE(ScreenManager::is_active<ScreenHabitat>());
		tap(HUD::Bottom(), "on_map_click", 4);
		CHECK(map().HabitatTypeVisible() == GrasslandMeadow);

		HabitatManager::acquire_habitat(DesertCactus);
		run_for(2);
		PopupManager::dismiss_all();
		map().scroll_to_habitat(DesertCactus);
		run_for(2);
		tap(HUD::Bottom(), "on_map_click", 3);
		CHECK(map().HabitatTypeVisible() ==
		      DesertCactus); // It is the player's too, though not the active one.
	});
}

TEST_CASE("the map locks input while it moves to a habitat, and calls back on arrival")
{
	GameFolder().play([] {
		wait_for_map();
		static int s_arrivals = 0;
		const auto arrive = [] { ++s_arrivals; };
		for (const HabitatType nowhere : {GrasslandMeadow, Invalid, ComingSoon})
			map().snap_to_habitat(nowhere, arrive);
		map().scroll_to_habitat(Invalid, arrive);
		CHECK(s_arrivals == 3);

		map().snap_to_habitat(IceArctic, arrive);
		CHECK((map().IsApertureShowing() && UIManager::IsInputLocked() && !map().IsIdle()));
		run_until([] { return s_arrivals == 4; }, 3);
		CHECK((map().IsIdle() && !UIManager::IsInputLocked()));
		CHECK((map().HabitatTypeVisible() == IceArctic && map().HabitatTypeSaved() == IceArctic));

		map().switch_lineage(LineageType::Earth, arrive);
		CHECK((ScreenMap::IsLoading() && !HUD::is_active<HUDTop>()));
		run_until([] { return s_arrivals == 5; }, 5);
		wait_for_map();
		CHECK((HUD::is_visible() && !map().IsInputDisabled() && map().HabitatTypeVisible() == IceArctic));

		tap(HUD::Bottom(), "on_menu_click", 1);
		ScreenManager::show<ScreenMap>({SavannahTree, engine::Callback(arrive), UISource::DebugMenu});
		run_until([] { return s_arrivals == 6; }, 3);
		CHECK(map().HabitatTypeVisible() == SavannahTree);
	});
}

TEST_CASE("leaving the map while it loads removes the loading picture, and the next visit loads again")
{
	play_at_habitat([] {
		HabitatManager::acquire_habitat(IceBlue);
		ScreenManager::show<ScreenMap>({IceBlue, UISource::DebugMenu});
		run_until([] { return ScreenMap::IsLoading(); }, 1);
		Player::step();
		ScreenManager::show<ScreenMenu>({UISource::DebugMenu});
		run_for(1);
		CHECK_FALSE((ScreenMap::IsLoading() || UIManager::IsLoading() || UIManager::IsInputLocked()));
		CHECK(HUD::is_visible());
		CHECK_FALSE(HUD::Bottom()->Board());
		tap(HUD::Bottom(), "on_map_click", 1);
		wait_for_map();
		CHECK(map().HabitatTypeVisible() == IceBlue);
	});
}

TEST_CASE(
    "every habitat has a picture and colors on the map, and the islands alternate between left and right")
{
	GameFolder().play([] {
		wait_for_map();
		std::set<HabitatType> colored;
		const engine::Field palettes = engine::find_field(island(GrasslandMeadow), "palettes");
		for (size_t i = 0; i < palettes.size(); ++i) {
			engine::Record& palette = palettes[i].type->record(palettes[i].data);
			colored.insert(engine::find_field(palette, "habitat_type").as<HabitatType>());
		}
		float previous_x = 1;
		for (const HabitatType type : LineageManager::ActiveHabitatTypes()) {
			INFO(engine::name_of(type));
			const Ptr<HabitatDefinition> definition = HabitatManager::get_definition(type);
			CHECK(ResourceManager::is_texture_loaded(definition->TextureNameMap()));
			CHECK(colored.contains(type));
			CHECK(definition->MapOffset().x * std::exchange(previous_x, definition->MapOffset().x) < 0);
			CHECK(definition->AnimalTypes().size() <= 5); // An island has five places for animals.
		}
	});
}
