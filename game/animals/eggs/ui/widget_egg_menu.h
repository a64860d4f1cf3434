// The controls of one egg's incubation, and the progress towards the next hybrid egg.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace engine {
class UIBasicSprite;
}

namespace game {

class Egg;
class WidgetEggInfo;
class WidgetFestivalDisplay;
class WidgetProductEggAccelerate;
class WidgetRarity;
enum class HabitatType : int32_t;

// Only one egg may incubate at a time. The menu closes when the next egg is ready or the map is dragged.
class WidgetEggMenu : public WidgetBase {
	COMPONENT(WidgetEggMenu, WidgetBase)
	FIELDS(m_widgets_button_incubate, m_widgets_button_video, m_widgets_button_video_hatch,
	       m_widgets_egg_info, m_widgets_festival_display, m_widgets_product_egg_accelerate,
	       m_widgets_animal_category, m_display_incubation, m_display_incubation_start,
	       m_display_incubation_unavailable, m_display_video_success, m_display_incent,
	       m_display_incent_locked, m_label_egg_type, m_widget_rarity, m_labels_timer, m_labels_progress,
	       m_labels_acceleration_video, m_sprites_progress)
	ACTIONS(on_dismiss_click, on_egg_info_click, on_incubate_click, on_watch_video_click,
	        on_watch_video_hatch_click, on_watch_video_unavailable_click)

	static inline engine::Event<WidgetEggMenu*> on_widget_egg_menu_show_event;    // When it starts to show.
	static inline engine::Event<WidgetEggMenu*> on_widget_egg_menu_dismiss_event; // When it starts to go.

	const Ptr<game::Egg>& Egg() const { return m_egg; }
	void populate(const Ptr<game::Egg>& egg);
	void refresh() override;
	static void scroll_to_habitat(HabitatType habitat_type); // On the map, if that is shown.

	// ---- Targets for tutorials: the first active one, or null
	engine::SceneObject* TransformButtonIncubationStart() const;
	engine::SceneObject* TransformProductEggAccelerate() const;
	game::WidgetProductEggAccelerate* WidgetProductEggAccelerate() const;

	// ---- Taps
	void on_dismiss_click();
	void on_egg_info_click();
	void on_incubate_click();
	void on_watch_video_click();
	void on_watch_video_hatch_click() { on_watch_video_click(); }
	void on_watch_video_unavailable_click();

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	float play_tweens_show(bool is_skipped) override;
	float play_tweens_dismiss(bool is_skipped) override;
	void add_listeners() override;
	double get_timer_seconds(Label label) override;
	void on_timer_changed(Label, double) override { refresh_acceleration_labels(); }

private:
	using Display = engine::Ref<engine::SceneObject>;

	void refresh_acceleration_labels();
	void refresh_buttons();
	void refresh_hybrid_progress();
	void refresh_widgets();
	void count_down_acceleration();
	void close() { dismiss(); }
	void on_egg_accelerated_listener(const Ptr<game::Egg>& egg);

	List<WidgetButton> m_widgets_button_incubate;
	List<WidgetButton> m_widgets_button_video;       // Shown while a video leaves some time to wait.
	List<WidgetButton> m_widgets_button_video_hatch; // Shown once a video ends the wait.
	List<WidgetEggInfo> m_widgets_egg_info;
	List<game::WidgetProductEggAccelerate> m_widgets_product_egg_accelerate;
	List<WidgetBase> m_widgets_animal_category;
	engine::Ref<WidgetRarity> m_widget_rarity;

	Display m_display_incubation;
	Display m_display_incubation_start;
	Display m_display_incubation_unavailable;
	Display m_display_video_success;
	std::vector<Display> m_display_incent;
	std::vector<Display> m_display_incent_locked;
	List<WidgetFestivalDisplay> m_widgets_festival_display;

	Label m_label_egg_type;
	Labels m_labels_timer;
	Labels m_labels_progress;
	Labels m_labels_acceleration_video;
	List<engine::UIBasicSprite> m_sprites_progress;

	Ptr<game::Egg> m_egg;
};

} // namespace game
