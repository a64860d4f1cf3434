// Tells the player that a feature is waiting for a content bundle, and offers the download.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class ToastAssetBundle : public ToastBase {
	COMPONENT(ToastAssetBundle, ToastBase)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastAssetBundle::TimeDismissed";
	static constexpr double SECONDS_PER_QUERY = 120; // interval between checks for waiting managers
	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;

protected:
	void add_listeners() override;

private:
	void on_bundle_loaded_listener();
	double m_time_query = 0;
};

} // namespace game
