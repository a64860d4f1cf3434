#include "game/rewards/ui/widget_reward.h"

#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/board/ui/widget_board_socket_info.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/economy/ui/widget_currency_delta.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/currency_source.h"
#include "game/enums/habitat_type.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/habitat/widget_habitat_socket_unlocked.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_pool.h"
#include "game/rewards/ui/ui_helper_rewards.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_tones.h"
#include "game/ui/widgets/widget_system_unlocked.h"
#include "game/ui/widgets/widget_tier_type.h"

namespace game {

using std::dynamic_pointer_cast;

// ---- Emptying and showing

// Deactivates the widgets too, because some kinds stay active without content or leave with a tween.
template<class W, class Nothing> static void clear(const WidgetBase::List<W>& widgets, const Nothing& nothing)
{
	UIHelper::populate(widgets, nothing);
	UIHelper::set_displayed(widgets, false);
}

void WidgetReward::reset()
{
	m_definition.reset();
	m_reward.reset();
	m_reward_bundle.reset();
	UIHelper::set_value(m_label_description, std::string());
	clear(m_widgets_animal_info, AnimalType::Invalid);
	clear(m_widgets_board_socket, Ptr<RewardBoardSocket>());
	clear(m_widgets_candy_info, Ptr<CandyDefinition>());
	clear(m_widgets_currency_delta, CurrencyType::Invalid);
	clear(m_widgets_egg_info, EggType::Invalid);
	clear(m_widgets_habitat_socket, HabitatType::Invalid);
	clear(m_widgets_system_unlocked, SystemType::Invalid);
	clear(m_widgets_tier_type, TierType::Invalid);
	UIHelper::set_displayed(m_display_is_affected_by_perk, false);
	object().set_active(false);
}

void WidgetReward::show_if_filled()
{
	const auto is_any_filled = [](const auto&... widgets) {
		return (... || QuibHelper::is_any_active(widgets, /*is_active_in_hierarchy=*/false));
	};
	object().set_active(is_any_filled(m_widgets_animal_info, m_widgets_board_socket, m_widgets_candy_info,
	                                  m_widgets_currency_delta, m_widgets_egg_info, m_widgets_habitat_socket,
	                                  m_widgets_system_unlocked, m_widgets_tier_type));
}

// ---- Plain content

static std::string_view get_tone(const CurrencyDelta& delta)
{
	if (delta.IsCurrencySoft()) return "blue";
	if (delta.IsCurrencyPremium()) return "purple";
	return delta.IsCurrencyTreat() ? "pink" : "green";
}

void WidgetReward::show_currency(const CurrencyDelta& delta)
{
	if (delta.IsCurrencySoft()) UIHelper::set_value(m_label_description, delta, /*sign=*/0);
	UIHelper::populate(m_widgets_currency_delta, delta);
	for (const auto& widget : m_widgets_currency_delta)
		if (widget && m_sets_tone) UIHelper::set_tone(&widget->object(), get_tone(delta));
}

void WidgetReward::populate(const std::optional<CurrencyDelta>& delta)
{
	reset();
	if (delta) show_currency(*delta);
	show_if_filled();
}

void WidgetReward::populate(CurrencyType currency_type, double amount)
{
	if (currency_type == CurrencyType::Invalid || amount < 0) return reset();
	populate(CurrencyDelta(currency_type, amount, CurrencySource::Invalid));
}

void WidgetReward::populate(AnimalType animal_type)
{
	reset();
	if (animal_type != AnimalType::Invalid) UIHelper::populate(m_widgets_animal_info, animal_type);
	show_if_filled();
}

void WidgetReward::populate(HabitatType habitat_type)
{
	reset();
	if (habitat_type != HabitatType::Invalid) UIHelper::populate(m_widgets_habitat_socket, habitat_type);
	show_if_filled();
}

void WidgetReward::populate(SystemType system_type)
{
	reset();
	if (system_type != SystemType::Invalid) UIHelper::populate(m_widgets_system_unlocked, system_type);
	show_if_filled();
}

void WidgetReward::populate(TierType tier_type)
{
	reset();
	if (tier_type == TierType::Invalid) return;
	UIHelper::populate(m_widgets_tier_type, tier_type,
	                   StringCache::DISPLAY_NAMES_TIER_TYPE_REWARD[tier_type]);
	show_if_filled();
}

// ---- Rewards and definitions

void WidgetReward::populate(const Ptr<RewardBase>& content)
{
	const Ptr<RewardBase> reward = content; // The argument may be the member that reset() clears.
	reset();
	if (const auto animal = dynamic_pointer_cast<RewardAnimal>(reward)) {
		if (!animal->IsClaimed())
			populate(animal->Definition());
		else if (animal->DuplicatePay().IsValid())
			show_currency(animal->DuplicatePay());
		else if (animal->Animal())
			UIHelper::populate(m_widgets_animal_info, animal->Animal());
		else
			UIHelper::populate(m_widgets_animal_info, animal); // its species, since the animal is gone
	} else if (const auto sockets = dynamic_pointer_cast<RewardBoardSocket>(reward)) {
		UIHelper::populate(m_widgets_board_socket, sockets);
	} else if (const auto candy_level = dynamic_pointer_cast<RewardCandyLevel>(reward)) {
		UIHelper::populate(m_widgets_candy_info, candy_level);
	} else if (const auto candy = dynamic_pointer_cast<RewardCandy>(reward)) {
		UIHelper::populate(m_widgets_candy_info, candy);
	} else if (const auto currency = dynamic_pointer_cast<RewardCurrency>(reward)) {
		show_currency(currency->CurrencyDelta());
	} else if (const auto egg = dynamic_pointer_cast<RewardEgg>(reward)) {
		UIHelper::populate(m_widgets_egg_info, egg);
	}
	m_reward = reward;
	show_if_filled();
}

void WidgetReward::populate(const Ptr<RewardDefinition>& content)
{
	const Ptr<RewardDefinition> definition = content;
	if (definition && definition->is_crate()) return populate(definition->TierType());

	reset();
	if (const auto animal = dynamic_pointer_cast<RewardDefinitionAnimal>(definition)) {
		UIHelper::populate(m_widgets_animal_info, animal);
	} else if (const auto sockets = dynamic_pointer_cast<RewardDefinitionBoardSocket>(definition)) {
		UIHelper::populate(m_widgets_board_socket, sockets);
	} else if (const auto candy_level = dynamic_pointer_cast<RewardDefinitionCandyLevel>(definition)) {
		UIHelper::populate(m_widgets_candy_info, candy_level);
	} else if (const auto candy = dynamic_pointer_cast<RewardDefinitionCandy>(definition)) {
		UIHelper::populate(m_widgets_candy_info, candy);
	} else if (const auto currency = dynamic_pointer_cast<RewardDefinitionCurrency>(definition)) {
		show_currency(RewardCurrency::build_currency(currency));
	} else if (const auto egg = dynamic_pointer_cast<RewardDefinitionEgg>(definition)) {
		UIHelper::populate(m_widgets_egg_info, egg);
	}
	m_definition = definition;
	show_if_filled();
}

void WidgetReward::populate(const Ptr<game::RewardBundle>& content)
{
	const Ptr<game::RewardBundle> bundle = content;
	if (!bundle) return reset();
	if (bundle->NumRewards() == 1) return populate(bundle->get_reward(0));
	populate(bundle->TierType());
	m_reward_bundle = bundle;
}

void WidgetReward::populate(const Ptr<RewardPool>& pool)
{
	if (!pool) return reset();
	if (pool->NumDefinitions() == 1) return populate(pool->Definitions().front());
	populate(pool->TierType());
}

// ---- Fly-offs

// Returns the longest duration. Each widget that flies something delays the following ones by one step.
template<class W, class Fly>
static float fly_in_turn(const WidgetBase::List<W>& widgets, float delay, float delay_step, Fly fly)
{
	float longest = 0;
	for (const engine::Ref<W>& widget : widgets) {
		const float duration = widget ? fly(*widget, delay) : 0;
		if (duration > 0) delay += delay_step;
		longest = std::max(longest, duration);
	}
	return longest;
}

float WidgetReward::show_flyoffs(float delay, float delay_step)
{
	const float animals =
	    fly_in_turn(m_widgets_animal_info, delay, delay_step,
	                [](WidgetAnimalInfo& widget, float at) { return widget.show_flyoffs(at, nullptr); });
	const float candies =
	    fly_in_turn(m_widgets_candy_info, animals, delay_step, [](WidgetCandyInfo& widget, float at) {
		    return widget.show_flyoffs(at, FlyoffManager::get_flyoff_destination_candy());
	    });
	const float currencies =
	    fly_in_turn(m_widgets_currency_delta, std::max(animals, candies), delay_step,
	                [this](WidgetCurrencyDelta& widget, float at) { return widget.show_flyoffs(this, at); });
	return std::max({animals, candies, currencies});
}

void WidgetReward::prep_currency_flyoffs()
{
	if (m_reward_bundle && !m_reward_bundle->IsClaimed())
		for (const Ptr<RewardBase>& reward : m_reward_bundle->Rewards())
			FlyoffManager::prep_currency_flyoffs(this, reward);
	if (const auto* const widget = QuibHelper::get_active<WidgetCurrencyDelta>(m_widgets_currency_delta))
		FlyoffManager::prep_currency_flyoffs(this, widget->CurrencyType());
}

} // namespace game
