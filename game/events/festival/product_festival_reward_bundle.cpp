#include "game/events/festival/product_festival_reward_bundle.h"

#include "engine/content/texts.h"
#include "game/events/festival/festival_manager.h"
#include "game/rewards/reward_manager.h"
#include "game/text/string_cache.h"

namespace game {

Ptr<RewardBundle> ProductFestivalRewardBundle::create_rewards_random() const
{
	if (m_rewards && m_rewards->NumDefinitions() > 0)
		return RewardManager::create_rewards_random(m_tier_type, m_rewards, RewardSource::Festival);
	return RewardManager::create_rewards_random(m_tier_type, RewardSource::Festival);
}

std::string ProductFestivalRewardBundle::get_probability_info(bool hide_zero_weights) const
{
	return m_rewards ? m_rewards->get_probability_info(hide_zero_weights) : "";
}

void ProductFestivalRewardBundle::localize_strings()
{
	ProductStandard::localize_strings();
	set_DisplayName(engine::Texts::format(
	    "DISPLAY_NAME_PRODUCT_FESTIVAL_REWARD_BUNDLE",
	    {StringCache::DISPLAY_NAMES_TIER_TYPE[m_tier_type],
	     StringCache::DISPLAY_NAMES_FESTIVAL_TYPE[FestivalManager::ActiveFestivalType()]}));
	localize_title(StringCache::DISPLAY_NAMES_TIER_TYPE_REWARD[m_tier_type]);
}

void ProductFestivalRewardBundle::send_product_purchased_event(const CurrencyDelta& price,
                                                               ValidationBehavior* source,
                                                               const Arguments& arguments)
{
	on_product_festival_reward_bundle_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
