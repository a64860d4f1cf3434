// The player's VIP level, points and time, and the benefits of the levels ahead.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/lists/screen_scrollable.h"

namespace engine {
class UIBasicSprite;
}

namespace game {

class ScreenVIP : public ScreenScrollable {
	COMPONENT(ScreenVIP, ScreenScrollable)
	FIELDS(m_display_currency_premium_sale, m_display_vip_locked, m_display_vip_default,
	       m_display_vip_max_level, m_display_vip_unlocked, m_progress_bar, m_label_expired,
	       m_label_timer_sale, m_label_timer_vip, m_label_points, m_label_level_value, m_label_level)
	ACTIONS(on_animals_click, on_currency_premium_click, on_multiplier_click)

	UISource UISourceDismiss() const override { return UISource::ScreenVIPButtonDismiss; }
	void on_dismiss_click() override; // Goes back to the map.
	void refresh() override;

	// These leave for a section of the shop.
	void on_animals_click();
	void on_currency_premium_click();
	void on_multiplier_click();

protected:
	void on_show_start() override;
	double get_timer_seconds(Label label) override;
	void on_timer_changed(Label label, double seconds) override;
	void on_timer_complete(Label) override { refresh(); }
	Entries build_data() override;

private:
	using Display = engine::Ref<engine::SceneObject>;

	void open_shop(const engine::Value& target, UISource source);
	void update_progress();

	Display m_display_currency_premium_sale;
	Display m_display_vip_locked;  // at level 0
	Display m_display_vip_default; // below the top level
	Display m_display_vip_max_level;
	Display m_display_vip_unlocked;
	engine::Ref<engine::UIBasicSprite> m_progress_bar;
	Label m_label_expired;
	Label m_label_timer_sale;
	Label m_label_timer_vip;
	Label m_label_points;
	Label m_label_level_value; // the bare number
	Labels m_label_level;
};

} // namespace game
