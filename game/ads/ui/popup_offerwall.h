// Invites the player to the offerwall, reports how it went, and pays its points.
#pragma once

#include "game/enums/incent_type.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

// Shown with an IncentType, optionally a State, and a UISource. Without a state it shows the waiting points,
// if there are any, or else the invitation.
class PopupOfferwall : public PopupBase {
	COMPONENT(PopupOfferwall, PopupBase)
	FIELDS(m_display_default, m_display_failed, m_display_pending, m_display_points, m_label_points,
	       m_flyoff_origin)
	ACTIONS(on_collect_click, on_support_click)

	CLASS_ENUM(State, Invalid = -1, Default, Failed, Interstitial, Pending, Points)

	// ---- Waiting for a free moment
	static void set_pending(IncentType type, State state); // ignored if either is Invalid
	static void clear_pending();
	static IncentType PendingIncentType() { return s_pending_type; }
	static bool show_if_pending(UISource source);

	void show(const Arguments& arguments) override;
	void refresh() override;
	State CurrentState() const { return m_state; }
	void on_collect_click();
	void on_support_click();
	bool on_incent_complete(IncentType type, int32_t points) override;
	IncentType IncentTypeOfferwall() const override { return m_incent_type; }
	UISource UISourceDismiss() const override { return UISource::PopupOfferwallButtonDismiss; }
	UISource UISourceOfferwall() const override { return UISource::PopupOfferwallPointsButtonOfferwall; }

protected:
	void on_show_start() override;
	void add_listeners() override;

private:
	using Display = engine::Ref<engine::SceneObject>;
	void on_points_changed_listener();

	static inline IncentType s_pending_type = IncentType::Invalid;
	static inline State s_pending_state = State::Invalid;

	Display m_display_default; // also for Interstitial
	Display m_display_failed;
	Display m_display_pending;
	Display m_display_points;
	Label m_label_points;
	engine::Ref<engine::SceneObject> m_flyoff_origin;
	IncentType m_incent_type = IncentType::Invalid;
	State m_state = State::Invalid;
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
};

} // namespace game
