// The map, the first screen: the habitats of the active lineage as a list of islands.
#pragma once

#include "game/enums/habitat_type.h"
#include "game/enums/lineage_type.h"
#include "game/ui/lists/screen_scrollable.h"
#include "game/util/ptr.h"

namespace engine {
class Animation;
class AnimationClip;
} // namespace engine

namespace game {

class HabitatDefinition;
class WidgetImage;
class WidgetScrollableMap;

// Shown with an optional HabitatType to center on and an optional callback that runs once it is there.
// Remembers the centered habitat of each lineage. Jumps and lineage switches are hidden behind an aperture
// that closes over the list.
class ScreenMap : public ScreenScrollable {
	COMPONENT(ScreenMap, ScreenScrollable)
	FIELDS(m_widgets_scrollable, m_animation_aperture, m_clip_aperture_close, m_clip_aperture_open,
	       m_clip_lineage_aperture_close, m_clip_lineage_aperture_open, m_icon_lineage_from,
	       m_icon_lineage_to)

	using Callback = std::function<void()>;

	static constexpr const char* SAVE_KEY_SELECTED_HABITAT = "ScreenMap::SelectedHabitat{0}";
	static constexpr const char* TEXTURE_FAST_TRAVEL_IN_LINEAGE = "Textures/SpriteTLogo";

	static inline engine::Event<> on_screen_map_load_start_event;
	static inline engine::Event<> on_screen_map_load_complete_event;
	static inline engine::Event<> on_scrollable_drag_started_event;

	static bool IsLoading() { return s_is_loading; } // also true during a lineage switch
	static bool IsScreenIdle();
	bool IsIdle() const override;
	bool IsApertureShowing() const;

	void show(const Arguments& arguments) override;
	bool navigate_backwards() override; // returns true unless its input is locked; never dismisses the map
	void invoke_on_show_callback();

	HabitatType HabitatTypeSaved() const;
	void set_HabitatTypeSaved(HabitatType habitat_type); // ignores habitats of other lineages
	HabitatType HabitatTypeVisible() const;              // the one nearest to the center
	WidgetScrollableMap* get_widget_scrollable(HabitatType habitat_type) const;
	Ptr<HabitatDefinition> get_data(HabitatType habitat_type) const;

	// ---- Travelling. The callback runs on arrival.
	void scroll_to_habitat(HabitatType habitat_type, Callback callback = {}); // no callback for Invalid
	void snap_to_habitat(HabitatType habitat_type, Callback callback = {});
	void scroll_to_own_habitat(); // goes to the active habitat if the one in the middle is still locked
	void switch_lineage(LineageType lineage_type, Callback callback = {});

protected:
	void on_wake() override;
	void on_stop_all_coroutines() override;
	void add_listeners() override;
	void start_coroutines() override;
	bool SnapOnRefresh() const override { return false; }
	Entries build_data() override;
	void on_drag_started_listener() override { on_scrollable_drag_started_event(); }

private:
	using Clip = engine::Ref<engine::AnimationClip>;

	engine::Routine load_routine();
	engine::Routine scroll_routine(HabitatType habitat_type, Callback callback);
	engine::Routine snap_routine(HabitatType habitat_type, bool use_aperture, Callback callback);
	engine::Routine switch_lineage_routine(LineageType lineage_type, Callback callback);
	const std::string& SaveKeySelectedHabitat() const; // of the active lineage
	void abort_loading();
	void toggle_aperture(bool is_visible);
	engine::Wait play_aperture(const Clip& clip); // returns a wait for the clip's length
	void clamp();
	void on_stopped_moving_listener();
	void on_habitat_acquired_listener();

	static inline bool s_is_loading = false;

	List<WidgetScrollableMap> m_widgets_scrollable;
	engine::Ref<engine::Animation> m_animation_aperture; // authored inactive
	Clip m_clip_aperture_close;
	Clip m_clip_aperture_open;
	Clip m_clip_lineage_aperture_close;
	Clip m_clip_lineage_aperture_open;
	engine::Ref<WidgetImage> m_icon_lineage_from;
	engine::Ref<WidgetImage> m_icon_lineage_to;

	Callback m_on_show_callback;
	mutable std::map<LineageType, std::string> m_save_key_selected_habitat;
	engine::RoutineSlot m_coroutine_load;
	engine::RoutineSlot m_coroutine_scroll;
	engine::RoutineSlot m_coroutine_snap;
	engine::RoutineSlot m_coroutine_switch_lineage;
};

} // namespace game
