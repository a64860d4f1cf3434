/*
 * Drives the scrolling list of the active lineage's habitats and saves, for each lineage, the
 * habitat the player is on. A dirty flag decides what a show does: start_coroutines runs
 * load_routine when the list must be rebuilt, and otherwise just scrolls. Travel is a scroll, a
 * snap that can hide behind the aperture, or a lineage switch, which closes the aperture, changes
 * the lineage and runs load_routine inside it. Routines that are stopped midway do not reach their
 * own last steps, so on_stop_all_coroutines closes the aperture and undoes a half-done load.
 */
#include "game/hud/screens/screen_map.h"

#include "engine/motion/animation.h"
#include "engine/motion/clip.h"
#include "game/animals/habitats/habitat_definition.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/enums/ui_source.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/screens/widget_scrollable_map.h"
#include "game/save/save_system.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_image.h"
#include "game/util/enum_helper.h"

#include <algorithm>

namespace game {

using engine::next_frame;

static bool is_of_active_lineage(HabitatType habitat_type)
{
	return std::ranges::count(LineageManager::ActiveHabitatTypes(), habitat_type) > 0;
}

// ---- State

bool ScreenMap::IsScreenIdle() { return ScreenManager::is_idle<ScreenMap>(); }
bool ScreenMap::IsIdle() const { return !IsLoading() && !IsApertureShowing() && ScreenScrollable::IsIdle(); }

bool ScreenMap::IsApertureShowing() const
{
	return QuibHelper::is_active(m_animation_aperture, /*is_active_in_hierarchy=*/false);
}

const std::string& ScreenMap::SaveKeySelectedHabitat() const
{
	// The key depends on the active lineage, so reading or saving the habitat before
	// set_active_lineage uses the previous lineage's entry.
	return EnumHelper::get_save_key(m_save_key_selected_habitat, LineageManager::ActiveLineageType(),
	                                SAVE_KEY_SELECTED_HABITAT);
}

HabitatType ScreenMap::HabitatTypeSaved() const
{
	const HabitatType first = LineageManager::get_habitat_type_first();
	const HabitatType saved = SaveSystem::get_enum(SaveKeySelectedHabitat(), first);
	// A saved habitat outside the active lineage is replaced by the first one on reading. The
	// saved entry itself is not rewritten.
	return is_of_active_lineage(saved) ? saved : first;
}

void ScreenMap::set_HabitatTypeSaved(HabitatType habitat_type)
{
	// Other types are ignored, so stopping at an entry outside the lineage leaves the last saved
	// habitat in place.
	if (is_of_active_lineage(habitat_type)) SaveSystem::set_enum(SaveKeySelectedHabitat(), habitat_type);
}

HabitatType ScreenMap::HabitatTypeVisible() const
{
	const Entry closest = m_scroll_view_layout ? m_scroll_view_layout->ClosestData() : nullptr;
	const auto* const definition = dynamic_cast<const HabitatDefinition*>(closest.get());
	return definition ? definition->HabitatType() : HabitatType::Invalid;
}

// ---- The list

ScreenMap::Entries ScreenMap::build_data()
{
	IsDataDirty = false;
	Entries data;
	for (const HabitatType habitat_type : LineageManager::ActiveHabitatTypes())
		data.push_back(HabitatManager::get_definition(habitat_type));
	data.push_back(HabitatManager::get_definition(HabitatType::ComingSoon));
	return data;
}

// Returns null for ComingSoon and for a habitat that no populated widget shows. Callers then
// travel to the list entry without a finer target.
WidgetScrollableMap* ScreenMap::get_widget_scrollable(HabitatType habitat_type) const
{
	if (habitat_type == HabitatType::ComingSoon) return nullptr;
	for (const auto& widget : m_widgets_scrollable)
		if (widget && widget->Data() && widget->HabitatType() == habitat_type) return widget.get();
	return nullptr;
}

Ptr<HabitatDefinition> ScreenMap::get_data(HabitatType habitat_type) const
{
	if (habitat_type == HabitatType::Invalid || !m_scroll_view_layout) return nullptr;
	for (const Entry& entry : m_scroll_view_layout->Data())
		if (auto definition = std::dynamic_pointer_cast<HabitatDefinition>(entry);
		    definition && definition->HabitatType() == habitat_type)
			return definition;
	return nullptr;
}

void ScreenMap::on_stopped_moving_listener()
{
	const HabitatType visible = HabitatTypeVisible();
	if (visible == HabitatType::Invalid) return;
	set_HabitatTypeSaved(visible);
	clamp();
}

void ScreenMap::clamp()
{
	const HabitatType visible = HabitatTypeVisible();
	// ComingSoon may stay in view. From another entry outside the lineage the list scrolls back to
	// the first habitat, but only while the bottom bar's board is idle.
	if (visible != HabitatType::ComingSoon && HUD::Bottom() && HUD::Bottom()->is_idle<WidgetBoard>() &&
	    !is_of_active_lineage(visible))
		scroll_to_habitat(LineageManager::get_habitat_type_first());
}

void ScreenMap::on_habitat_acquired_listener()
{
	rebuild_data();
	// build_data clears the dirty flag, so the flag is set after the rebuild.
	set_dirty();
	wait_to_refresh_end_of_frame();
}

// ---- Showing and loading

void ScreenMap::on_wake()
{
	ScreenScrollable::on_wake();
	set_dirty();
	if (m_scroll_view_layout)
		m_scroll_view_layout->add_on_stopped_moving([this] { on_stopped_moving_listener(); }, this);
}

void ScreenMap::show(const Arguments& arguments)
{
	m_on_show_callback = QuibHelper::get<engine::Callback>(arguments);
	const HabitatType habitat_type = EnumHelper::get_enum(arguments, HabitatType::Invalid);
	// Only a change of habitat marks the list dirty here and so leads to a load. Asking for the
	// saved one leaves the list as it is.
	if (habitat_type != HabitatType::Invalid && habitat_type != HabitatTypeSaved()) {
		set_HabitatTypeSaved(habitat_type);
		set_dirty();
	}
	ScreenScrollable::show(arguments);
}

void ScreenMap::invoke_on_show_callback()
{
	// Emptied before the call, so a callback runs at most once and may itself store a new one
	// through show.
	if (const Callback callback = std::exchange(m_on_show_callback, {})) callback();
}

bool ScreenMap::navigate_backwards()
{
	validate_disable_input_requests();
	return !IsInputDisabled();
}

void ScreenMap::add_listeners()
{
	ScreenScrollable::add_listeners();
	listen<&ScreenMap::on_habitat_acquired_listener>(HabitatManager::on_habitat_acquired_event);
}

void ScreenMap::start_coroutines()
{
	ScreenScrollable::start_coroutines();
	// Whichever branch is taken, the callback is passed on: load_routine calls it near its end,
	// the scroll receives it, and with no habitat in view it runs at once.
	if (IsDataDirty)
		start_coroutine(load_routine(), m_coroutine_load);
	else if (const HabitatType visible = HabitatTypeVisible(); visible != HabitatType::Invalid)
		scroll_to_habitat(visible, std::exchange(m_on_show_callback, {}));
	else
		invoke_on_show_callback();
}

// Rebuilds the list with input locked and the panel hidden, then snaps to the saved habitat before
// the panel returns. It also runs inside switch_lineage_routine, behind the aperture that is
// already closed there, so its own snap uses none.
engine::Routine ScreenMap::load_routine()
{
	on_screen_map_load_start_event();
	s_is_loading = true;
	ScopedLock lock = disable_input_scoped();
	co_await next_frame;

	m_scroll_view_layout->stop_routines();
	m_scroll_view_layout->toggle_panel(false);
	refresh_scrollable_base(IsDataDirty);
	co_await next_frame;
	start_coroutine(snap_routine(HabitatTypeSaved(), /*use_aperture=*/false, {}), m_coroutine_snap);
	co_await engine::RoutineHandle(m_coroutine_snap);
	SoundManager::play_music(LineageManager::get_lineage_music(LineageManager::ActiveLineageType()),
	                         /*fade_in=*/true, 0, /*loop=*/true);

	m_scroll_view_layout->toggle_panel(true);
	// The lock and the loading flag go first, so the callback and the listeners find this load
	// finished.
	lock.release();
	s_is_loading = false;
	invoke_on_show_callback();
	on_screen_map_load_complete_event();
}

void ScreenMap::on_stop_all_coroutines()
{
	ScreenScrollable::on_stop_all_coroutines();
	// Has to be tested before the next line closes the aperture, after which the answer would be
	// false.
	if (IsApertureShowing()) Main::stop_activity_indicator();
	toggle_aperture(false);
	if (s_is_loading) abort_loading();
}

// Undoes a load that was cut short, so that the loading picture goes and the next show loads again.
void ScreenMap::abort_loading()
{
	s_is_loading = false;
	set_dirty();
	if (m_scroll_view_layout) m_scroll_view_layout->toggle_panel(true);
	if (QuibHelper::is_active(UIManager::Data())) UIManager::dismiss_loading_ux();
}

// ---- Travelling

void ScreenMap::scroll_to_habitat(HabitatType habitat_type, Callback callback)
{
	m_coroutine_snap.stop();
	// The aperture stays up only while a lineage switch is using it, since that routine closes it
	// itself.
	toggle_aperture(IsApertureShowing() && m_coroutine_switch_lineage); // a stopped snap leaves it closed
	start_coroutine(scroll_routine(habitat_type, std::move(callback)), m_coroutine_scroll);
}

void ScreenMap::scroll_to_own_habitat()
{
	if (!HabitatManager::is_acquired(HabitatTypeVisible()))
		scroll_to_habitat(HabitatManager::ActiveHabitatType());
}

engine::Routine ScreenMap::scroll_routine(HabitatType habitat_type, Callback callback)
{
	// Invalid ends the routine without moving, saving or running the callback.
	if (habitat_type == HabitatType::Invalid) co_return;
	const WidgetScrollableMap* const widget = get_widget_scrollable(habitat_type);
	co_await m_scroll_view_layout->scroll_to_data(get_data(habitat_type),
	                                              widget ? &widget->ScrollTarget() : nullptr);
	set_HabitatTypeSaved(habitat_type);
	if (callback) callback();
}

void ScreenMap::snap_to_habitat(HabitatType habitat_type, Callback callback)
{
	m_coroutine_scroll.stop();
	m_coroutine_snap.stop();
	toggle_aperture(IsApertureShowing() && m_coroutine_switch_lineage);
	// For a habitat that is already in view, and for Invalid or ComingSoon, nothing moves and the
	// callback runs at once.
	if (habitat_type != HabitatType::Invalid && habitat_type != HabitatType::ComingSoon &&
	    habitat_type != HabitatTypeVisible())
		start_coroutine(snap_routine(habitat_type, /*use_aperture=*/true, std::move(callback)),
		                m_coroutine_snap);
	else if (callback)
		callback();
}

engine::Routine ScreenMap::snap_routine(HabitatType habitat_type, bool use_aperture, Callback callback)
{
	ScopedLock lock = UIManager::disable_input_scoped();
	m_scroll_view_layout->stop_routines();
	// Without the animation or the closing clip the snap still happens, only uncovered.
	use_aperture = use_aperture && m_animation_aperture && m_clip_aperture_close;
	if (use_aperture) {
		if (m_icon_lineage_from) m_icon_lineage_from->set_texture(TEXTURE_FAST_TRAVEL_IN_LINEAGE);
		// The order hides the jump: the aperture has closed before the list moves, and opens only
		// after the list has been centered.
		toggle_aperture(true);
		co_await play_aperture(m_clip_aperture_close);
		co_await Main::start_activity_indicator();
	}

	co_await m_scroll_view_layout->snap_to_data(get_data(habitat_type));
	if (const WidgetScrollableMap* const widget = get_widget_scrollable(habitat_type))
		co_await m_scroll_view_layout->center_on_transform(&widget->ScrollTarget(), /*is_scrolling=*/false);

	if (use_aperture) {
		Main::stop_activity_indicator();
		co_await play_aperture(m_clip_aperture_open);
		toggle_aperture(false);
	}
	set_HabitatTypeSaved(habitat_type);
	lock.release();
	if (callback) callback();
}

void ScreenMap::switch_lineage(LineageType lineage_type, Callback callback)
{
	set_dirty();
	stop_routines();
	start_coroutine(switch_lineage_routine(lineage_type, std::move(callback)), m_coroutine_switch_lineage);
}

engine::Routine ScreenMap::switch_lineage_routine(LineageType lineage_type, Callback callback)
{
	HUD::dismiss(UISource::ScreenMapSwitchLineage);
	ScopedLock lock = disable_input_scoped();
	// Set here, ahead of load_routine, so that the screen counts as loading while the aperture
	// closes, and a stop during that time goes through abort_loading.
	s_is_loading = true;
	const LineageType previous = LineageManager::ActiveLineageType();
	if (HabitatManager::is_transition(HabitatTypeVisible())) {
		co_await next_frame;
		co_await Main::start_activity_indicator();
	}

	if (m_icon_lineage_from)
		m_icon_lineage_from->set_texture(LineageManager::get_lineage_texture_name(previous));
	if (m_icon_lineage_to)
		m_icon_lineage_to->set_texture(LineageManager::get_lineage_texture_name(lineage_type));
	toggle_aperture(true);
	co_await play_aperture(m_clip_lineage_aperture_close);

	// Done behind the closed aperture and before load_routine, which reads the active lineage for
	// its entries, its saved habitat and its music.
	LineageManager::set_active_lineage(lineage_type);
	set_dirty(); // a refresh meanwhile may have rebuilt the list for the previous lineage
	start_coroutine(load_routine(), m_coroutine_load);
	co_await engine::RoutineHandle(m_coroutine_load);

	Main::stop_activity_indicator();
	co_await play_aperture(m_clip_lineage_aperture_open);
	// load_routine has already cleared s_is_loading, so up to this line it is the showing aperture
	// that keeps IsIdle false.
	toggle_aperture(false);
	lock.release();
	HUD::show(UISource::ScreenMapSwitchLineage);
	if (callback) callback();
}

void ScreenMap::toggle_aperture(bool is_visible)
{
	if (m_animation_aperture) m_animation_aperture->object().set_active(is_visible);
}

engine::Wait ScreenMap::play_aperture(const Clip& clip)
{
	// Without an animation or a clip the wait is a single frame, so the calling routines still go
	// through the same steps. Otherwise it lasts as long as the clip.
	if (!m_animation_aperture || !clip) return next_frame;
	m_animation_aperture->play(clip->name());
	m_animation_aperture->sample();
	return engine::after(clip->length());
}

} // namespace game
