// Shows any one thing that can be won, and flies it to the HUD.
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

#include <optional>

namespace game {

class RewardBase;
class RewardBundle;
class RewardDefinition;
class RewardPool;
class WidgetAnimalInfo;
class WidgetBoardSocketInfo;
class WidgetCandyInfo;
class WidgetCurrencyDelta;
class WidgetEggInfo;
class WidgetHabitatSocketUnlocked;
class WidgetSystemUnlocked;
class WidgetTierType;
enum class AnimalType : int32_t;
enum class HabitatType : int32_t;
enum class SystemType : int32_t;
enum class TierType : int32_t;

// Holds child widgets for every kind of content. Populating replaces the content and shows only the children
// that received some; if none did, as for null or Invalid, the widget itself is hidden. The template
// WidgetReward is a slot with all kinds of children.
class WidgetReward : public WidgetBase {
	COMPONENT(WidgetReward, WidgetBase)
	FIELDS(m_widgets_animal_info, m_widgets_board_socket, m_widgets_candy_info, m_widgets_currency_delta,
	       m_widgets_egg_info, m_widgets_habitat_socket, m_widgets_system_unlocked, m_widgets_tier_type,
	       m_display_is_affected_by_perk, m_label_description, m_sets_tone)

	static constexpr float FLYOFF_DELAY_STEP = 0.25f; // seconds

	// What the widget was last populated with; null for other kinds of content.
	const Ptr<RewardDefinition>& Definition() const { return m_definition; }
	const Ptr<RewardBase>& Reward() const { return m_reward; }
	const Ptr<game::RewardBundle>& RewardBundle() const { return m_reward_bundle; }

	void populate(const Ptr<RewardBase>& reward);
	void populate(const Ptr<RewardDefinition>& definition);
	void populate(const Ptr<game::RewardBundle>& bundle); // shows its only reward, or else its tier
	void populate(const Ptr<RewardPool>& pool);           // shows its only definition, or else its tier
	void populate(const std::optional<CurrencyDelta>& delta);
	void populate(CurrencyType currency_type, double amount = 0); // 0 shows no amount; less shows nothing
	void populate(AnimalType animal_type);
	void populate(HabitatType habitat_type); // a new socket in that habitat
	void populate(SystemType system_type);   // a feature that was unlocked
	void populate(TierType tier_type);
	void reset();

	// Shows the widget with its tweens, then populates it.
	using WidgetBase::show;
	template<class... A> void show(const A&... content) requires requires { populate(content...); }
	{
		WidgetBase::show(/*is_tween_skipped=*/false);
		populate(content...);
	}

	// Flies animals, then candies, then currencies. Returns the seconds until the last fly-off has landed.
	float show_flyoffs(float delay, float delay_step = FLYOFF_DELAY_STEP);
	// Pauses the counter of the shown currency, with this widget as requester. For a bundle that is about to
	// be claimed, pauses those of all its currencies; the rewards screen takes over their pauses.
	void prep_currency_flyoffs();

private:
	void show_currency(const CurrencyDelta& delta);
	void show_if_filled();

	List<WidgetAnimalInfo> m_widgets_animal_info;
	List<WidgetBoardSocketInfo> m_widgets_board_socket;
	List<WidgetCandyInfo> m_widgets_candy_info;
	List<WidgetCurrencyDelta> m_widgets_currency_delta;
	List<WidgetEggInfo> m_widgets_egg_info;
	List<WidgetHabitatSocketUnlocked> m_widgets_habitat_socket;
	List<WidgetSystemUnlocked> m_widgets_system_unlocked;
	List<WidgetTierType> m_widgets_tier_type;
	List<engine::SceneObject> m_display_is_affected_by_perk;
	Label m_label_description; // the amount of soft currency
	bool m_sets_tone = false;  // gives the currency widgets the tone that suits their currency

	Ptr<RewardDefinition> m_definition;
	Ptr<RewardBase> m_reward;
	Ptr<game::RewardBundle> m_reward_bundle;
};

} // namespace game
