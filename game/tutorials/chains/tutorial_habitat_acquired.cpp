#include "game/tutorials/chains/tutorial_habitat_acquired.h"

#include "game/animals/habitats/habitat_definition.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/board_manager.h"
#include "game/board/ui/widget_egg.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/screens/widget_scrollable_map.h"
#include "game/resources/attach_resource.h"
#include "game/save/save_system.h"
#include "game/text/string_cache.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_image.h"
#include "game/util/enum_helper.h"

namespace game {

static const TutorialSteps<TutorialHabitatAcquired_00, TutorialHabitatAcquired_01, TutorialHabitatAcquired_02>
    s_steps;

static HabitatType habitat() { return HabitatManager::FurthestAcquired(); }

template<class Step> static const std::string& get_save_key_is_viewed()
{
	static std::map<HabitatType, std::string> s_save_keys_is_viewed;
	return EnumHelper::get_save_key(s_save_keys_is_viewed, habitat(), Step::SAVE_KEY_IS_VIEWED);
}

template<class Step> static void set_viewed() { SaveSystem::set_bool(get_save_key_is_viewed<Step>(), true); }

template<class Step> static bool is_due()
{
	return !SaveSystem::get_bool(get_save_key_is_viewed<Step>()) &&
	       habitat() != LineageManager::get_habitat_type_first();
}

template<class Step> static bool is_due_elsewhere()
{
	return is_due<Step>() && habitat() != HabitatManager::ActiveHabitatType();
}

void TutorialHabitatAcquired::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on(ScreenBase::on_screen_dismiss_event);
}

void TutorialHabitatAcquired::set_text(const std::string& key)
{
	UIHelper::set_loc(m_label_text_step, key, {StringCache::DISPLAY_NAMES_HABITAT_TYPE[habitat()]});
}

// ---- The map tab

// Every step asks whether its screen is active. Beneath another screen, as after a level-up or a reward, it
// would cover that one or fail at once, and count as viewed. The screen's next show tries again.
static void show_map_tab_step()
{
	if (ScreenManager::is_active<ScreenHabitat>()) TutorialManager::show<TutorialHabitatAcquired_00>();
}

void TutorialHabitatAcquired_00::register_step()
{
	using Trigger = TutorialTrigger<Self>;
	constexpr auto show_tutorial = &Trigger::when_free<&is_due_elsewhere<Self>, &show_map_tab_step>;
	TutorialManager::register_repeatable<Self>();
	Trigger::listen<show_tutorial>(HabitatManager::on_habitat_acquired_event);
	Trigger::listen_to_class<ScreenHabitat, show_tutorial>(ScreenBase::on_screen_show_event);
}

// Returns null if the scenery is not on disk. Creating it then would start its download.
static engine::SceneObject* attach_scenery(HabitatType habitat_type, SceneNode parent)
{
	const Ptr<HabitatDefinition> definition = HabitatManager::get_definition(habitat_type);
	if (!definition || !HabitatManager::is_available_on_disk(habitat_type)) return nullptr;
	return QuibHelper::attach_resource(definition->WorldObjectID(), parent);
}

void TutorialHabitatAcquired_00::on_show_start()
{
	TutorialHabitatAcquired::on_show_start();
	set_text("TUTORIAL_HABITAT_ACQUIRED_00");
	if (m_widget_habitat_type) m_widget_habitat_type->set_sprite(HabitatManager::get_sprite_name(habitat()));
	engine::SceneObject* const scenery = attach_scenery(habitat(), m_attach_point_world_object);
	UIHelper::set_displayed(scenery, true);
	UIHelper::set_displayed(m_photo, scenery);
}

void TutorialHabitatAcquired_00::set_interaction_active()
{
	TutorialHabitatAcquired::set_interaction_active();
	if (m_photo && m_photo->active_in_hierarchy()) UIHelper::play(m_tweens_photo);
}

engine::SceneObject* TutorialHabitatAcquired_00::get_target_transform()
{
	return HUD::Bottom()->TransformButtonMap();
}

void TutorialHabitatAcquired_00::on_dismiss_start()
{
	TutorialHabitatAcquired::on_dismiss_start();
	set_viewed<Self>();
}

// ---- The island

// A map that is loading would undo the step's jump to the island; the end of the load tries again.
static void show_island_step()
{
	if (ScreenManager::is_active<ScreenMap>() && !ScreenMap::IsLoading())
		TutorialManager::show<TutorialHabitatAcquired_01>();
}

void TutorialHabitatAcquired_01::register_step()
{
	using Trigger = TutorialTrigger<Self>;
	constexpr auto show_tutorial = &Trigger::when_free<&is_due_elsewhere<Self>, &show_island_step>;
	TutorialManager::register_repeatable<Self>();
	Trigger::listen_to_class<ScreenMap, show_tutorial>(ScreenBase::on_screen_show_event);
	Trigger::listen<show_tutorial>(ScreenMap::on_screen_map_load_complete_event);
}

void TutorialHabitatAcquired_01::on_show_start()
{
	TutorialHabitatAcquired::on_show_start();
	set_text("TUTORIAL_HABITAT_ACQUIRED_01");
	ScreenMap* const map = ScreenManager::get<ScreenMap>();
	if (!map) return dismiss(UISource::NullReference);
	map->snap_to_habitat(habitat());
}

engine::SceneObject* TutorialHabitatAcquired_01::get_target_transform()
{
	ScreenMap* const map = ScreenManager::get<ScreenMap>();
	if (!map) return nullptr;
	map->snap_to_habitat(habitat());
	const WidgetScrollableMap* const entry = map->get_widget_scrollable(habitat());
	return entry ? entry->TransformDisplayAcquired() : nullptr;
}

void TutorialHabitatAcquired_01::on_dismiss_start()
{
	TutorialHabitatAcquired::on_dismiss_start();
	set_viewed<Self>();
}

// ---- The egg

static void show_egg_step()
{
	if (HabitatManager::get_animals(habitat()).empty() && BoardManager::get_egg_to_hatch() &&
	    ScreenManager::is_active<ScreenHabitat>())
		TutorialManager::show<TutorialHabitatAcquired_02>();
}

void TutorialHabitatAcquired_02::register_step()
{
	using Trigger = TutorialTrigger<Self>;
	constexpr auto show_tutorial = &Trigger::when_free<&is_due<Self>, &show_egg_step>;
	TutorialManager::register_repeatable<Self>();
	Trigger::listen<show_tutorial>(BoardManager::on_egg_created_event);
	Trigger::listen_to_class<ScreenHabitat, show_tutorial>(ScreenBase::on_screen_show_event);
}

void TutorialHabitatAcquired_02::on_show_start()
{
	TutorialHabitatAcquired::on_show_start();
	set_text("TUTORIAL_HABITAT_ACQUIRED_02");
}

engine::SceneObject* TutorialHabitatAcquired_02::get_target_transform()
{
	return SceneNode(HUD::Bottom()->get_widget_egg(BoardManager::get_egg_to_hatch())).get();
}

void TutorialHabitatAcquired_02::on_dismiss_start()
{
	TutorialHabitatAcquired::on_dismiss_start();
	set_viewed<Self>();
}

} // namespace game
