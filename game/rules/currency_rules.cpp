#include "game/rules/currency_rules.h"

#include "game/enums/currency_source.h"
#include "game/enums/currency_statistic_type.h"
#include "game/enums/currency_type.h"
#include "game/util/quib_helper.h"

namespace game::EnumHelper {

using QuibHelper::is_any_equal;

// Compares the numbers of the enumeration's members; both ends are included.
static bool is_between(CurrencySource source, CurrencySource first, CurrencySource last)
{
	return source >= first && source <= last;
}

bool is_currency_premium(CurrencyType currency_type)
{
	using enum CurrencyType;
	return is_any_equal(currency_type, Premium, PremiumIAP, PremiumTapjoy, PremiumVideo);
}

bool is_currency_soft(CurrencyType currency_type) { return currency_type == CurrencyType::Soft; }

bool is_token(CurrencyType currency_type)
{
	using enum CurrencyType;
	return is_token_gacha(currency_type) || is_quest(currency_type) ||
	       is_any_equal(currency_type, TokenFortuneWheel, TokenProfitBoost, TokenProductCurrencySoft);
}

bool is_token_gacha(CurrencyType currency_type)
{
	using enum CurrencyType;
	return is_any_equal(currency_type, TokenGachaBronze, TokenGachaSilver, TokenGachaGold);
}

bool is_quest(CurrencyType currency_type)
{
	using enum CurrencyType;
	return is_any_equal(currency_type, TokenQuestRefresh, TokenQuestSkip);
}

bool is_same_category(CurrencyType a, CurrencyType b)
{
	return (is_currency_premium(a) && is_currency_premium(b)) ||
	       (is_currency_soft(a) && is_currency_soft(b)) || (is_token(a) && is_token(b));
}

bool matches(CurrencyStatisticType a, CurrencyStatisticType b) { return (int32_t(a) & int32_t(b)) != 0; }

CurrencyType get_currency_type(CurrencyType currency_type, CurrencySource source)
{
	if (!is_currency_premium(currency_type)) return currency_type;
	if (is_iap(source)) return CurrencyType::PremiumIAP;
	if (is_offerwall(source)) return CurrencyType::PremiumTapjoy;
	if (is_video(source)) return CurrencyType::PremiumVideo;
	return currency_type;
}

bool is_iap(CurrencySource source)
{
	using enum CurrencySource;
	return is_any_equal(source, IAP, IAPEntitlement, IAPSubscription);
}

bool is_offerwall(CurrencySource source)
{
	using enum CurrencySource;
	return is_any_equal(source, TapjoyNotEnoughCurrencySoft, TapjoyPopup, TapjoyShop, TapjoyTutorial);
}

bool is_video(CurrencySource source)
{
	using enum CurrencySource;
	return is_any_equal(source, VideoCandyBoxUpgrade, VideoEggAccelerate, VideoFestivalObjective,
	                    VideoFestivalRewardBundle, VideoFortuneWheel, VideoLuckyEvent,
	                    VideoNotEnoughCurrencyPremium, VideoProductCandyUpgrade, VideoProfitBoost, VideoShop,
	                    VideoTutorial, VideoWelcomeBack);
}

bool is_incentivized(CurrencySource source)
{
	using enum CurrencySource;
	return is_any_equal(source, IronSource, TapjoyNotEnoughCurrencySoft, TapjoyShop, TapjoyTutorial) ||
	       (is_between(source, VideoEggAccelerate, VideoWelcomeBack) && source != VideoNotEnoughCurrencySoft);
}

bool is_product(CurrencySource source)
{
	using enum CurrencySource;
	return is_between(source, ProductAnimal, ProductWelcomeBack) &&
	       !is_any_equal(source, ProductProfitMultiplier, ProductRefund);
}

bool is_reward(CurrencySource source)
{
	using enum CurrencySource;
	return is_any_equal(source, DailyReward, ProductFestivalRewardBundle, ProductRewardBundle, RewardKey,
	                    VideoFestivalRewardBundle);
}

} // namespace game::EnumHelper
