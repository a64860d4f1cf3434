// What it costs the main thread to show sceneries and species that were never drawn before.
#include "benchmarks/bench.h"
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/render/atlas.h"
#include "engine/render/look.h"
#include "engine/render/screen.h"
#include "engine/render/sprite_cache.h"
#include "engine/ui/root.h"
#include "engine/ui/sprite.h"
#include "game/enums/animal_type.h"
#include "game/enums/habitat_type.h"

#include <algorithm>
#include <cstdio>
#include <thread>

using namespace engine;

// Draws frames until every picture has arrived, and returns the slowest in milliseconds.
static double draw_until_complete(UIRoot& root, Screen& screen)
{
	double worst = 0;
	for (int frames_left = 5; frames_left > 0; --frames_left) {
		const double start = processor_milliseconds();
		screen.begin_frame();
		Loop::current().step(1 / 60.f);
		root.draw_panels(screen);
		worst = std::max(worst, processor_milliseconds() - start);
		if (screen.atlas().sprite_cache()->is_busy()) frames_left = 3;
		std::this_thread::sleep_for(std::chrono::milliseconds(4));
	}
	return worst;
}

BENCH(pictures)
{
	Screen screen(720, 1280);
	screen.atlas().make_sprites_in_background();
	UIRoot& root = UIRoot::make(Loop::current().root());

	double worst_scenery = 0;
	for (const auto& habitat : members_of<game::HabitatType>()) {
		const std::string name = "Scenery" + std::string(habitat.name);
		if (!Templates::exists(name)) continue;
		SceneObject& scenery = Templates::instantiate(name, root.object());
		scenery.set_active(true);
		worst_scenery = std::max(worst_scenery, draw_until_complete(root, screen));
		scenery.destroy();
	}

	double worst_species = 0;
	UISprite& portrait = root.object().add_child("portrait").add<UISprite>();
	portrait.set_size({350, 350});
	for (const auto& species : members_of<game::AnimalType>()) {
		const std::string name = "SpriteAnimal_" + std::string(species.name);
		if (!UISprite::has(name)) continue;
		portrait.set_sprite_name(name);
		worst_species = std::max(worst_species, draw_until_complete(root, screen));
	}

	std::printf("The slowest frame (at most 8 ms) over all sceneries: %.2f ms; over all species at 350 "
	            "units: %.2f ms. "
	            "The sprite cache holds %zu MB.\n",
	            worst_scenery, worst_species, screen.atlas().sprite_cache()->bytes() >> 20);
	Loop::current().close();
}
