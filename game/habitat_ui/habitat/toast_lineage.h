// A toast on the map that announces the next lineage.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class WidgetLineageDisplay;

// The shipped toaster leaves it out, because Earth is the only lineage.
class ToastLineage : public ToastBase {
	COMPONENT(ToastLineage, ToastBase)
	FIELDS(m_widget_lineage)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastLineage::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override; // While the map is open and not centred on the way to the next lineage.

protected:
	void on_show_start() override;

private:
	engine::Ref<WidgetLineageDisplay> m_widget_lineage;
};

} // namespace game
