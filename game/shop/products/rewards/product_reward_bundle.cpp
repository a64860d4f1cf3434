#include "game/shop/products/rewards/product_reward_bundle.h"

#include "engine/content/texts.h"
#include "game/rewards/paid_rewards.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_manager.h"
#include "game/shop/product_manager.h"
#include "game/text/string_cache.h"
#include "game/text/timer_texts.h"

namespace game {

using engine::Texts;

double ProductRewardBundle::SecondsRemaining() const
{
	return PriceCached().IsFree() ? ProductManager::ProductRewardFreeSecondsRemaining() : 0;
}

// ---- Texts

void ProductRewardBundle::localize_strings()
{
	set_DisplayName(IsFree() ? Texts::get("PHRASE_FREE_GIFT")
	                         : StringCache::DISPLAY_NAMES_TIER_TYPE_REWARD[m_tier_type]);
	localize_title(DisplayName());
}

std::string ProductRewardBundle::get_free_text() const { return Texts::get("LABEL_CLAIM"); }
std::string ProductRewardBundle::get_unavailable_text() const { return Texts::get("PHRASE_NOT_READY"); }

std::string ProductRewardBundle::get_probability_info(bool hide_zero_weights) const
{
	return RewardManager::get_probability_info(m_tier_type, hide_zero_weights);
}

std::string ProductRewardBundle::get_unavailable_text_flyoff() const
{
	const double seconds = SecondsRemaining();
	if (seconds <= 0) return ProductStandard::get_unavailable_text_flyoff();
	return Texts::format("PHRASE_RETURN_IN_X_TO_CLAIM", {StringHelper::build_timer(seconds)});
}

// ---- Buying

bool ProductRewardBundle::deliver(const Arguments&, Arguments&)
{
	m_rewards = RewardManager::create_rewards_random(m_tier_type, RewardSource::ProductReward);
	if (!m_rewards || m_rewards->NumRewards() == 0) return false;
	PaidRewards::hold(m_rewards);
	return true;
}

void ProductRewardBundle::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                       const Arguments& arguments)
{
	on_product_reward_bundle_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
