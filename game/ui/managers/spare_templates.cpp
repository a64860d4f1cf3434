/*
 * Keeps one prebuilt instance per template name in a shared map: one function fills it, the other
 * hands each instance out once and instantiates a new one when none is left.
 */
#include "game/ui/managers/spare_templates.h"

#include "engine/content/templates.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/label.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/screen_animal_inventory.h"
#include "game/shop/ui/screen/screen_shop.h"

#include <map>
#include <utility>

namespace game {

// The keys are views, so the class names behind them must outlive the map.
static std::map<std::string_view, engine::Ref<engine::SceneObject>> s_spares;

void build_spare_screens(engine::SceneObject& parent)
{
	for (const std::string_view name :
	     {ScreenAnimalInfo::CLASS_NAME, ScreenAnimalInventory::CLASS_NAME, ScreenFestivalLauncher::CLASS_NAME,
	      ScreenFestivalObjectives::CLASS_NAME, ScreenShop::CLASS_NAME})
		if (!s_spares[name]) {
			s_spares[name] = &engine::Templates::instantiate(name, parent);
			engine::UILabel::prefetch_letters(*s_spares[name]);
		}
}

engine::SceneObject& take_spare_or_instantiate(std::string_view name, engine::SceneObject& parent)
{
	const auto entry = s_spares.find(name);
	if (entry == s_spares.end() || !entry->second) return engine::Templates::instantiate(name, parent);
	// The entry stays in the map but becomes null, which sends the next request to instantiate and
	// lets a later build refill it.
	engine::SceneObject& spare = *std::exchange(entry->second, nullptr);
	spare.set_parent(parent, engine::SceneObject::Keep::Local);
	return spare;
}

} // namespace game
