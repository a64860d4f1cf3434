// Starts the active lineage's profit boost, for a token, a video or premium currency.
#pragma once

#include "game/enums/lineage_type.h"
#include "game/enums/tier_type.h"
#include "game/save/saved.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

#include <set>

namespace game {

class WidgetCurrency;
class WidgetTierType;

class PopupProfitBoost : public PopupBase {
	COMPONENT(PopupProfitBoost, PopupBase)
	FIELDS(m_widget_button_purchase, m_widget_button_video, m_flyoff_origin, m_label_active,
	       m_label_activated, m_label_price, m_label_duration, m_label_inactive, m_label_timer_boost,
	       m_label_timer_reset, m_label_title, m_labels_multiplier, m_widget_currency, m_widget_tier_type,
	       m_display_active, m_display_activated, m_display_inactive, m_display_upgrades,
	       m_display_upgrades_alert, m_displays_no_tier, m_displays_bronze, m_displays_silver,
	       m_displays_gold, m_displays_platinum)
	ACTIONS(on_purchase_click, on_upgrades_click)

	// Set after a video, which has dismissed the popup.
	static bool IsPending() { return PendingPopups::flag(CLASS_NAME); }
	static void set_IsPending(bool is_pending) { PendingPopups::flag(CLASS_NAME) = is_pending; }
	static bool show_if_pending(UISource source);
	static bool IsAlertSuppressed() { return s_is_alert_suppressed; } // The player has seen the upgrades.

	void refresh() override;
	void on_purchase_click();
	void on_upgrades_click();
	bool on_incent_complete(IncentType type, int32_t points) override;
	IncentType IncentTypeVideo() const override { return IncentType::VideoProfitBoost; }
	engine::SceneObject* TransformButtonActivate() const; // The button that is shown, or null.

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	double get_timer_seconds(Label label) override;
	void on_timer_changed(Label label, double seconds) override;
	void on_timer_complete(Label) override { refresh(); }

private:
	using Display = engine::Ref<engine::SceneObject>;

	void refresh_buttons(bool has_token, bool is_used_up);
	void refresh_tier(TierType tier_type);
	void refresh_texts(bool has_token, TierType tier_type);
	engine::Routine ux_routine();

	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
	static inline Saved<bool> s_is_alert_suppressed{"PopupProfitBoost::AlertSupressed"};

	engine::Ref<WidgetButton> m_widget_button_purchase;
	engine::Ref<WidgetButton> m_widget_button_video;
	engine::Ref<engine::SceneObject> m_flyoff_origin;
	Label m_label_active;
	Label m_label_activated;
	Label m_label_price;
	Label m_label_duration;
	Label m_label_inactive;
	Label m_label_timer_boost;
	Label m_label_timer_reset;
	Label m_label_title;
	Labels m_labels_multiplier;
	engine::Ref<WidgetCurrency> m_widget_currency; // counts the tokens
	engine::Ref<WidgetTierType> m_widget_tier_type;
	Display m_display_active;
	Display m_display_activated; // While the boost runs and cannot be extended today.
	Display m_display_inactive;
	Display m_display_upgrades;
	Display m_display_upgrades_alert;
	std::vector<Display> m_displays_no_tier; // Only ever switched off.
	std::vector<Display> m_displays_bronze;
	std::vector<Display> m_displays_silver;
	std::vector<Display> m_displays_gold;
	std::vector<Display> m_displays_platinum;

	std::set<LineageType> m_is_redirected; // The lineages for which the upgrades have opened by themselves.
	float m_is_flyoff_delay = -1;          // Seconds until an activation is celebrated; 0 or less: never.
	engine::RoutineSlot m_coroutine_ux;
};

} // namespace game
