// Announces a new state of the tournament, or the player's enrollment and promotion. Dormant.
#pragma once

#include "game/enums/sub_tier.h"
#include "game/enums/tier_type.h"
#include "game/enums/ui_source.h"
#include "game/save/saved.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

class WidgetTournamentLeague;
class WidgetTournamentReward;

// The popup does not follow the tournament while it is open:
// on_tournament_state_changed_listener() closes it instead of redrawing it for the new state.
// Whether it still has something to announce is kept outside the object, in the flag that
// PendingPopups holds for this class.
class PopupTournamentState : public PopupBase {
	COMPONENT(PopupTournamentState, PopupBase)
	FIELDS(m_widget_reward, m_widget_league, m_display_active, m_display_concluding, m_display_preview,
	       m_display_promotion, m_display_scoring, m_label_active, m_label_leauge, m_label_timer)
	ACTIONS(on_animals_click, on_claim_click, on_rewards_click)

	static constexpr const char* SAVE_KEY_TIER_TYPE = "PopupTournamentState::TierType{0}";
	// Both keys are patterns, and their {0} has to be filled in before they can name a saved
	// value.
	static constexpr const char* SAVE_KEY_SUB_TIER = "PopupTournamentState::SubTier{0}";

	// Returns a reference, so the same call serves to read, set and clear the flag.
	static bool& IsPending() { return PendingPopups::flag<PopupTournamentState>(); }
	static bool show_if_pending(UISource source);

	// The league that the popup last announced in the tournament's lineage. Valid once it has been shown.
	TierType PreviousTierType() const { return m_previous_tier_type; }
	SubTier PreviousSubTier() const { return m_previous_sub_tier; }

	// Only the timers are restarted here. The displays of the states are left as they are.
	void refresh() override { start_timer(m_label_timer); }
	void on_animals_click();
	void on_claim_click();
	void on_rewards_click();

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void add_listeners() override;
	double get_timer_seconds(Label label) override;

private:
	void on_tournament_state_changed_listener()
	{
		dismiss(UISource::PopupTournamentStateTournamentStateChanged);
	}

	// As an inline static, the rule exists once in the program, however many files include this
	// header.
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};

	engine::Ref<WidgetTournamentReward> m_widget_reward;
	engine::Ref<WidgetTournamentLeague> m_widget_league;
	engine::Ref<engine::SceneObject> m_display_active;
	engine::Ref<engine::SceneObject> m_display_concluding;
	engine::Ref<engine::SceneObject> m_display_preview;
	engine::Ref<engine::SceneObject> m_display_promotion;
	engine::Ref<engine::SceneObject> m_display_scoring;
	Label m_label_active;
	Labels m_label_leauge;
	Labels m_label_timer;

	// The starting values name a league like any other, so the values alone do not tell whether
	// the popup has been shown.
	Saved<TierType> m_previous_tier_type{std::string(), TierType::Bronze};
	Saved<SubTier> m_previous_sub_tier{std::string(), SubTier::_00};
};

} // namespace game
