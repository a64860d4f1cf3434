// Sells longer and stronger profit boosts.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class CurrencyDelta;
class TweenController;

class PopupProfitBoostUpgrades : public PopupBase {
	COMPONENT(PopupProfitBoostUpgrades, PopupBase)
	FIELDS(m_widget_button_duration, m_widget_button_multiplier, m_background_multiplier_duration,
	       m_background_multiplier, m_label_duration_current, m_label_duration_next, m_label_duration_price,
	       m_label_multiplier_current, m_label_multiplier_next, m_label_multiplier_price, m_display_duration,
	       m_display_duration_max, m_display_multiplier_max, m_refresh_delay, m_tween_controller_duration,
	       m_tween_controller_multiplier)
	ACTIONS(on_upgrade_duration_click, on_upgrade_multiplier_click)

	static constexpr double CONFIRMATION_THRESHOLD = 75; // A price from here on must be confirmed.

	void refresh() override;
	void on_upgrade_duration_click();
	void on_upgrade_multiplier_click();
	void on_confirm_duration();
	void on_confirm_multiplier();

private:
	using Display = engine::Ref<engine::SceneObject>;

	// `key` is the end of the text keys; `next` describes the value after the upgrade.
	void confirm(const CurrencyDelta& price, const std::string& key, const std::string& next,
	             void (PopupProfitBoostUpgrades::*on_confirm)(), UISource source);
	bool pay(const CurrencyDelta& price, UISource source);
	void celebrate(const engine::Ref<TweenController>& tween_controller);

	engine::Ref<WidgetButton> m_widget_button_duration;
	engine::Ref<WidgetButton> m_widget_button_multiplier;
	Display m_background_multiplier_duration;
	Display m_background_multiplier; // For a popup without the duration upgrade; only ever switched off.
	Label m_label_duration_current;
	Label m_label_duration_next;
	Label m_label_duration_price;
	Label m_label_multiplier_current;
	Label m_label_multiplier_next;
	Label m_label_multiplier_price;
	Display m_display_duration;
	Display m_display_duration_max;
	Display m_display_multiplier_max;
	float m_refresh_delay = 0; // Seconds from an upgrade until the new values show.
	engine::Ref<TweenController> m_tween_controller_duration;
	engine::Ref<TweenController> m_tween_controller_multiplier;
};

} // namespace game
