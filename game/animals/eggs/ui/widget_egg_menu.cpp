/*
 * Keeps the menu of one egg in step with that egg. populate() stores the egg, blanks the texts and
 * shows the menu; refresh() then copies the egg's state into labels, buttons and child widgets.
 * Listeners drive it from outside: a start of incubation refreshes it, while a ready egg or a drag
 * of the map closes it. When its own egg is accelerated but not yet ready, the timer labels first
 * play a countdown, whose callback ends in refresh().
 */
#include "game/animals/eggs/ui/widget_egg_menu.h"

#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/screen_egg_info.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/enums/habitat_type.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/widget_festival_display.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/screens/screen_map.h"
#include "game/shop/ui/products/widget_product_egg.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_rarity.h"

namespace game {

// Reads the variable on each call instead of keeping a copy, so labels, buttons and the countdown
// all work from its current value.
static double seconds_per_video() { return hadrix::ABVariables::EGG_VIDEO_ACCELERATION_SECONDS.Value(); }

void WidgetEggMenu::populate(const Ptr<game::Egg>& egg)
{
	// Stored before show(), because listeners of the show event receive this menu and may ask it
	// for Egg().
	m_egg = egg;
	// Clears what a previous egg left behind, so that its time, type and rarity are not seen
	// before refresh() fills in the new ones.
	UIHelper::set_value(m_labels_timer, std::string());
	UIHelper::set_value(m_label_egg_type, "");
	if (m_widget_rarity) m_widget_rarity->populate(Rarity::Invalid);
	show();
}

void WidgetEggMenu::on_show_start()
{
	WidgetBase::on_show_start();
	on_widget_egg_menu_show_event(this);
}

void WidgetEggMenu::on_dismiss_start()
{
	WidgetBase::on_dismiss_start();
	on_widget_egg_menu_dismiss_event(this);
}

float WidgetEggMenu::play_tweens_show(bool is_skipped)
{
	// The animation is also skipped while the habitat screen is not idle. A caller's request to
	// skip is never overruled.
	return WidgetBase::play_tweens_show(is_skipped || !ScreenHabitat::IsScreenIdle());
}

float WidgetEggMenu::play_tweens_dismiss(bool is_skipped)
{
	return WidgetBase::play_tweens_dismiss(is_skipped || !ScreenHabitat::IsScreenIdle());
}

void WidgetEggMenu::scroll_to_habitat(HabitatType habitat_type)
{
	ScreenMap* const map = ScreenManager::get<ScreenMap>();
	// Invalid is filtered out here, so the result of a habitat lookup that found nothing can be
	// passed straight in.
	if (map && habitat_type != HabitatType::Invalid) map->scroll_to_habitat(habitat_type);
}

engine::SceneObject* WidgetEggMenu::TransformButtonIncubationStart() const
{
	return QuibHelper::get_active_transform(m_widgets_button_incubate);
}
engine::SceneObject* WidgetEggMenu::TransformProductEggAccelerate() const
{
	return QuibHelper::get_active_transform(m_widgets_product_egg_accelerate);
}

WidgetProductEggAccelerate* WidgetEggMenu::WidgetProductEggAccelerate() const
{
	// Inside this class the plain name means this method, so the widget's type needs the game:: in
	// front.
	return QuibHelper::get_active<game::WidgetProductEggAccelerate>(m_widgets_product_egg_accelerate);
}

// ---- Refreshing

void WidgetEggMenu::refresh()
{
	WidgetBase::refresh();
	// The helpers called below count on this check; refresh_buttons() uses m_egg without testing
	// it.
	if (!m_egg) return;
	if (m_egg->IsIncubating()) {
		start_timer(m_labels_timer);
	} else {
		// An egg that is not incubating shows its remaining time as a still value. Timers left
		// running from an earlier state are stopped first, or they would go on writing to the same
		// labels.
		for (const Label& label : m_labels_timer) stop_timer(label);
		UIHelper::set_timer(m_labels_timer, m_egg->SecondsRemaining());
	}
	UIHelper::set_value(m_label_egg_type, m_egg->DisplayName());
	if (m_widget_rarity) m_widget_rarity->populate(m_egg->RarityMin(), m_egg->RarityMax());
	refresh_acceleration_labels();
	refresh_buttons();
	refresh_hybrid_progress();
	refresh_widgets();
}

// The label is ignored because all timer labels count down the same egg.
double WidgetEggMenu::get_timer_seconds(Label) { return m_egg ? m_egg->SecondsRemaining() : 0; }

void WidgetEggMenu::refresh_acceleration_labels()
{
	// Needed although refresh() has checked already: on_timer_changed() also calls this method
	// directly.
	if (!m_egg) return;
	if (seconds_per_video() > m_egg->SecondsRemaining())
		UIHelper::set_loc(m_labels_acceleration_video, "LABEL_HATCH_NOW");
	else
		UIHelper::set_timer(m_labels_acceleration_video, seconds_per_video());
}

void WidgetEggMenu::refresh_buttons()
{
	// With 1800 seconds per video, an egg with 1200 seconds left shows the hatch button and one
	// with 5000 left shows the plain video button. The two are never displayed together.
	const bool is_last_video = seconds_per_video() >= m_egg->SecondsRemaining();
	const bool is_video_available = m_egg->IsIncentAvailable();
	UIHelper::set_displayed(m_widgets_button_video, !is_last_video);
	UIHelper::set_available(m_widgets_button_video, !is_last_video && is_video_available);
	UIHelper::set_displayed(m_widgets_button_video_hatch, is_last_video);
	UIHelper::set_available(m_widgets_button_video_hatch, is_last_video && is_video_available);

	// A waiting egg is neither ready nor incubating. It shows the start display if no egg
	// incubates, else the unavailable one.
	const bool is_waiting = !m_egg->IsReadyToHatch() && !m_egg->IsIncubating();
	UIHelper::set_displayed(m_display_incubation, m_egg->IsIncubating());
	UIHelper::set_displayed(m_display_incubation_start, is_waiting && !EggManager::is_any_egg_incubating());
	UIHelper::set_displayed(m_display_incubation_unavailable,
	                        is_waiting && EggManager::is_any_egg_incubating());
	UIHelper::set_displayed(m_display_incent, EggManager::IsIncentUnlocked());
	UIHelper::set_displayed(m_display_incent_locked, !EggManager::IsIncentUnlocked());
	// Takes away the success notice that count_down_acceleration() may have displayed, since its
	// callback comes back through here.
	UIHelper::set_displayed(m_display_video_success, false);
	UIHelper::set_displayed(m_label_egg_type, m_egg->IsHybrid());
	UIHelper::set_displayed(m_widget_rarity, !m_egg->IsHybrid());
}

void WidgetEggMenu::refresh_hybrid_progress()
{
	int32_t current = 0;
	int32_t requirement = 0;
	// The call fills both numbers by reference as well as returning the fill, so it has to come
	// before the text is built. For 3 and 10 the text reads 3/10.
	UIHelper::set_fill(m_sprites_progress, EggManager::get_egg_hybrid_progress(current, requirement));
	UIHelper::set_value(m_labels_progress, std::to_string(current) + "/" + std::to_string(requirement));
}

// Populates only the widgets that show a different egg; those that already show this one are just
// refreshed. Empty references in the list are skipped.
template<class Widget>
static void show_egg(const std::vector<engine::Ref<Widget>>& widgets, const Ptr<Egg>& egg)
{
	for (const engine::Ref<Widget>& widget : widgets)
		if (widget) widget->Egg() == egg ? widget->refresh() : widget->populate(egg);
}

void WidgetEggMenu::refresh_widgets()
{
	show_egg(m_widgets_egg_info, m_egg);
	show_egg(m_widgets_product_egg_accelerate, m_egg);
	const double amount_festival = FestivalManager::get_currency_festival_per_egg_hatch(m_egg);
	if (amount_festival > 0)
		UIHelper::populate(m_widgets_festival_display, "+" + StringHelper::to_string(amount_festival));
	else
		UIHelper::dismiss(m_widgets_festival_display);
}

// ---- Taps

void WidgetEggMenu::on_dismiss_click()
{
	// A tap counts only while the menu is idle, whereas the listeners use close(), which dismisses
	// without that check.
	if (IsIdle()) dismiss();
}

void WidgetEggMenu::on_egg_info_click()
{
	ScreenManager::show<ScreenEggInfo>({m_egg, UISource::WidgetEggMenuButtonInfo});
}

void WidgetEggMenu::on_incubate_click()
{
	if (m_egg && !EggManager::is_any_egg_incubating()) m_egg->start_incubation();
}

// No video is offered for eggs. The query only starts a new day's count when one is due.
void WidgetEggMenu::on_watch_video_click()
{
	if (m_egg && !m_egg->IsReadyToHatch()) EggManager::IsIncentAvailable();
}

void WidgetEggMenu::on_watch_video_unavailable_click()
{
	std::string message;
	if (m_egg && !m_egg->is_incent_available(message)) show_flyoff_text(message, m_widgets_button_video);
}

// ---- Listening

void WidgetEggMenu::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetEggMenu::on_egg_accelerated_listener>(Egg::on_egg_accelerated_event);
	// Refreshes for any egg, not just this one: when another egg starts to incubate, this menu has
	// to switch from the start display to the unavailable one.
	listen<&WidgetEggMenu::refresh>(Egg::on_egg_incubation_event);
	listen<&WidgetEggMenu::close>(EggManager::on_egg_ready_to_hatch_event);
	listen<&WidgetEggMenu::close>(ScreenMap::on_scrollable_drag_started_event);
}

void WidgetEggMenu::on_egg_accelerated_listener(const Ptr<game::Egg>& egg)
{
	// The event is shared by all eggs, so those of other menus or cards are ignored.
	if (egg != m_egg) return;
	if (egg->IsReadyToHatch())
		refresh();
	else if (IsIdle())
		count_down_acceleration();
}

void WidgetEggMenu::count_down_acceleration()
{
	const bool is_video = m_egg->AccelerationType() == AccelerationType::Video;
	const double seconds = m_egg->SecondsRemaining();
	UIHelper::set_displayed(m_display_video_success, is_video);
	// The countdown writes to the same labels as the timers, so these stop first. refresh() starts
	// them again if the egg is still incubating.
	for (const Label& label : m_labels_timer) stop_timer(label);
	// The countdown may outlast the menu, so the callback holds a reference it can test instead of
	// a bare this.
	const auto on_counted = [menu = engine::Ref(this)] {
		if (menu) menu->refresh();
	};
	// The egg's time is already reduced at this point, so the video's seconds are added back to
	// get the start. With 1800 seconds per video and 3000 left, the labels run from 4800 down to
	// 3000. For other accelerations start and target are equal.
	UIHelper::increment_timer(m_labels_timer, {.current = is_video ? seconds + seconds_per_video() : seconds,
	                                           .target = seconds,
	                                           .frame_delta = 5,
	                                           .is_linear = true,
	                                           .callback = on_counted});
}

} // namespace game
