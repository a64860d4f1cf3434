// A toast that shows the profit boost and opens its popup.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class WidgetTierType;

// The toaster never starts it by itself: it is relevant only once a caller has shown it.
class ToastProfitBoost : public ToastBase {
	COMPONENT(ToastProfitBoost, ToastBase)
	FIELDS(m_widgets_tier_type, m_displays_active, m_displays_inactive, m_displays_warning,
	       m_labels_multiplier, m_labels_timer)

	std::string SaveKeyTimeDismissed() const override { return "ToastProfitBoost::TimeDismissed"; }
	bool is_relevant() override { return RemainingWait() > 0; }
	void on_click() override;
	void refresh() override;
	void refresh_displays();

protected:
	void add_listeners() override;
	double get_timer_seconds(Label) override;
	void on_timer_changed(Label, double) override { refresh_displays(); }

private:
	List<WidgetTierType> m_widgets_tier_type;
	List<engine::SceneObject> m_displays_active;
	List<engine::SceneObject> m_displays_inactive;
	List<engine::SceneObject> m_displays_warning; // While the boost is about to end.
	Labels m_labels_multiplier;
	Labels m_labels_timer;
};

} // namespace game
