#include "game/tutorials/chains/tutorial_intro.h"

#include "engine/content/texts.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_egg.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/screens/widget_scrollable_map.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/screen_manager.h"

#include <algorithm>

namespace game {

static const TutorialSteps<TutorialIntro_00, TutorialIntro_01, TutorialIntro_02, TutorialIntro_03,
                           TutorialIntro_04, TutorialIntro_05, TutorialIntro_06, TutorialIntro_07,
                           TutorialIntro_08, TutorialIntro_09>
    s_steps;

// ---- Triggers

static void on_tutorial_heartbeat_listener()
{
	if (!ScreenMap::IsScreenIdle()) return;
	if (AnimalManager::NumAnimals() > 0) TutorialManager::skip_tutorial_chain<TutorialIntro_00>();
	TutorialTrigger<TutorialIntro_00>::unsubscribe_and_show();
}

static bool has_egg() { return bool(BoardManager::get_egg()); }
static bool has_animal() { return !AnimalManager::get_animals(HabitatManager::ActiveHabitatType()).empty(); }

void TutorialIntro_00::register_step()
{
	if (TutorialManager::is_complete<Self, TutorialIntro_08>()) return;
	TutorialTrigger<Self>::listen<&on_tutorial_heartbeat_listener>(
	    TutorialManager::on_tutorial_heartbeat_event);
}

void TutorialIntro_01::register_step()
{
	TutorialTrigger<Self>::on<&has_egg>(BoardManager::on_egg_created_event);
	TutorialTrigger<Self>::on_class<ScreenHabitat, &has_egg>(ScreenBase::on_screen_show_event);
}

void TutorialIntro_02::register_step()
{
	TutorialTrigger<Self>::on_class<ScreenHabitat, &has_animal>(ScreenBase::on_screen_show_event);
}

void TutorialIntro_03::register_step() { TutorialTrigger<Self>::after<TutorialIntro_02>(); }
void TutorialIntro_04::register_step() { TutorialTrigger<Self>::after<TutorialIntro_03>(); }
void TutorialIntro_05::register_step() { TutorialTrigger<Self>::after<TutorialIntro_04>(); }
void TutorialIntro_06::register_step() { TutorialTrigger<Self>::after<TutorialIntro_05>(); }
void TutorialIntro_07::register_step() { TutorialTrigger<Self>::after<TutorialIntro_06>(); }
void TutorialIntro_08::register_step() { TutorialTrigger<Self>::after<TutorialIntro_07>(); }
void TutorialIntro_09::register_step() { TutorialTrigger<Self>::after<TutorialIntro_08>(); }

// ---- The habitat and the egg

engine::SceneObject* TutorialIntro_00::get_target_transform()
{
	const ScreenMap* const map = ScreenManager::get<ScreenMap>();
	const WidgetScrollableMap* const entry =
	    map ? map->get_widget_scrollable(LineageManager::get_habitat_type_first()) : nullptr;
	return entry ? entry->TransformDisplayAcquired() : nullptr;
}

void TutorialIntro_00::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on(ScreenBase::on_screen_dismiss_event);
}

engine::SceneObject* TutorialIntro_01::get_target_transform()
{
	return SceneNode(HUD::Bottom()->get_widget_egg(BoardManager::get_egg())).get();
}

// ---- Buying and feeding

// Returns an empty text without an animal.
static std::string text_about(const std::string& key, const Ptr<Animal>& animal)
{
	return animal ? engine::Texts::format(key, {animal->DisplayName()}) : std::string();
}

std::string TutorialIntro_03::get_text() const
{
	return text_about("TUTORIAL_INTRO_03", AnimalManager::get_animal_oldest(/*is_on_disk=*/true));
}

std::string TutorialIntro_06::get_text() const
{
	return text_about("TUTORIAL_INTRO_06", AnimalManager::get_animal_oldest(/*is_on_disk=*/true));
}

Ptr<Candy> TutorialIntro_04::get_candy() { return BoardManager::find<Candy>(); }
Ptr<Candy> TutorialIntro_08::get_candy() { return BoardManager::find<Candy>(); }

void TutorialIntro_04::on_show_start()
{
	TutorialFeed::on_show_start();
	if (m_animal) UIHelper::set_value(m_label_text_step, text_about("TUTORIAL_INTRO_04", m_animal));
}

void TutorialIntro_08::on_show_start()
{
	TutorialFeed::on_show_start();
	if (m_animal) UIHelper::set_value(m_label_text_step, text_about("TUTORIAL_INTRO_08", m_animal));
}

void TutorialIntro_09::on_dismiss_start()
{
	TutorialBase::on_dismiss_start();
	const auto& animals = AnimalManager::get_animals();
	const auto first = std::ranges::find_if(animals, [](const Ptr<Animal>& animal) { return bool(animal); });
	const ScreenHabitat* const screen = ScreenManager::get<ScreenHabitat>();
	if (!screen || first == animals.end()) return;
	const WidgetHabitatSocket* const socket = screen->get_widget_socket(*first);
	if (socket && socket->WorldObjectAnimal()) socket->WorldObjectAnimal()->set_CanPlayIdleVariation(true);
}

} // namespace game
