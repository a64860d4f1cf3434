// Thanks the player for updating, with a reward.
#pragma once

#include "game/save/saved.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"
#include "game/util/ptr.h"

namespace game {

class RewardBase;
class WidgetReward;

// Remote variables choose the version, the reward and the text. Versions are compared as 32-bit floats,
// because that is how they are saved.
class PopupVersionUpdated : public PopupBase {
	COMPONENT(PopupVersionUpdated, PopupBase)
	FIELDS(m_widget_reward, m_label_desription)
	ACTIONS(on_confirm_click)

	static constexpr const char* SAVE_KEY_VERSION_VIEWED = "PopupVersionUpdated:VersionViewed"; // one colon

	static bool& IsPending() { return PendingPopups::flag<PopupVersionUpdated>(); }
	static float VersionViewed() { return s_version_viewed; }
	static bool show_if_pending(UISource source); // returns whether it showed the popup

	bool IsDisssButtonRequired() const override { return false; }
	void on_confirm_click();

protected:
	void on_show_start() override;

private:
	static inline Saved<float> s_version_viewed{SAVE_KEY_VERSION_VIEWED};

	engine::Ref<WidgetReward> m_widget_reward;
	Label m_label_desription;
	Ptr<RewardBase> m_reward;
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
};

} // namespace game
