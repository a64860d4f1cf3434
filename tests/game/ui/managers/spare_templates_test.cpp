#include "engine/content/texts.h"
#include "engine/core/loop.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/spare_templates.h"
#include "game/ui/managers/ui_manager.h"
#include "tests/game/economy/economy_fixture.h"

#include <doctest/doctest.h>

using namespace game;

TEST_CASE("spare screens: a screen that was built in advance is shown, in the language chosen since then")
{
	GameFolder().play([] {
		run_to_habitat();
		engine::SceneObject& store = engine::Loop::current().root().add_child("Spares");
		build_spare_screens(store);
		const engine::Ref<engine::SceneObject> spare = store.find(ScreenAnimalInventory::CLASS_NAME);
		REQUIRE(spare);

		UIManager::set_Language("German");
		ScreenManager::show<ScreenAnimalInventory>({UISource::DebugMenu});
		run_for(2);
		const ScreenAnimalInventory* const screen = ScreenManager::get<ScreenAnimalInventory>();
		REQUIRE(screen);
		CHECK(&screen->object() == spare.get());
		CHECK(engine::Texts::language() == "de");
		CHECK(shows(screen, engine::Texts::get("TITLE_ANIMAL_INVENTORY")));
	});
}
