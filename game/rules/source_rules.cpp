/*
 * Translates the source of a reward, candy or incentive into the matching value of another
 * enumeration, and groups incentives by provider and kind. The translations share same_name, which
 * carries a value across by its enumerator's name. Around it, each function first handles the
 * values whose names differ or that must not be carried over, and some admit only a chosen list.
 * The groups for Tapjoy nest: is_offerwall includes is_tapjoy, which includes is_tapjoy_place.
 */
#include "game/rules/source_rules.h"

#include "game/enums/animal_source.h"
#include "game/enums/candy_source.h"
#include "game/enums/currency_source.h"
#include "game/enums/currency_type.h"
#include "game/enums/egg_source.h"
#include "game/enums/incent_type.h"
#include "game/enums/reward_source.h"
#include "game/util/enum_helper.h"
#include "game/util/quib_helper.h"

namespace game::EnumHelper {

using QuibHelper::is_any_equal;

// Most sources are named alike in all enumerations.
template<class To, class From> static To same_name(From value)
{
	// The link between the enumerations is the spelling of the names, which the compiler can't
	// check. Renaming an enumerator in just one of them breaks the mapping without a build error.
	return parse_enum<To>(engine::name_of(value));
}

bool is_iron_source(IncentType incent_type) { return incent_type == IncentType::IronSource; }

// Leaves out the general value Tapjoy, which names no place; is_tapjoy adds it. The currency
// mappings below use this narrower test.
static bool is_tapjoy_place(IncentType incent_type)
{
	using enum IncentType;
	return is_any_equal(incent_type, TapjoyDebug, TapjoyMenu, TapjoyNotEnoughCurrencySoft, TapjoyPopup,
	                    TapjoyShop, TapjoyToast, TapjoyTutorial);
}

bool is_tapjoy(IncentType incent_type)
{
	return incent_type == IncentType::Tapjoy || is_tapjoy_place(incent_type);
}

bool is_offerwall(IncentType incent_type)
{
	return incent_type == IncentType::Offerwall || is_tapjoy(incent_type);
}

// An explicit list, so a new video incentive has to be added here to count.
bool is_video(IncentType incent_type)
{
	using enum IncentType;
	return is_any_equal(incent_type, Video, VideoCandyBoxUpgrade, VideoEggAccelerate,
	                    VideoFestivalRewardBundle, VideoFestivalObjective, VideoCandyFree, VideoFortuneWheel,
	                    VideoLuckyEvent, VideoNotEnoughCurrencyPremium, VideoNotEnoughCurrencySoft,
	                    VideoProfitBoost, VideoProductCandyUpgrade, VideoShop, VideoTutorial,
	                    VideoWelcomeBack);
}

bool is_tutorial(IncentType incent_type)
{
	return is_any_equal(incent_type, IncentType::TapjoyTutorial, IncentType::VideoTutorial);
}

IncentType get_incent_type(CurrencySource source)
{
	const auto incent_type = same_name<IncentType>(source);
	// The name alone is not enough: a currency source that shares its name with a video incentive
	// still gives Invalid, because only IronSource and the Tapjoy places pass.
	const bool is_known = is_iron_source(incent_type) || is_tapjoy_place(incent_type);
	return is_known ? incent_type : IncentType::Invalid;
}

CurrencySource get_currency_source(IncentType incent_type)
{
	using enum IncentType;
	// IronSource is dropped in this direction although get_incent_type accepts it, so the two
	// functions are not exact inverses.
	if (is_any_equal(incent_type, IronSource, VideoVIP)) return CurrencySource::Invalid;
	// The words of the name are in a different order in the two enumerations, so same_name could
	// not match them.
	if (incent_type == VideoCandyFree) return CurrencySource::VideoFreeCandy;
	return same_name<CurrencySource>(incent_type);
}

CurrencyType get_currency_type(IncentType incent_type)
{
	using enum IncentType;
	// All the Tapjoy places pay soft currency, but the general Tapjoy value falls through to
	// Invalid.
	if (is_tapjoy_place(incent_type) || incent_type == VideoNotEnoughCurrencySoft) return CurrencyType::Soft;
	if (is_any_equal(incent_type, VideoNotEnoughCurrencyPremium, VideoShop))
		return CurrencyType::PremiumVideo;
	return CurrencyType::Invalid;
}

CurrencySource get_currency_source(RewardSource reward_source)
{
	if (reward_source == RewardSource::UnitTest) return CurrencySource::Invalid;
	// This source has a longer name among the currency sources, so it is mapped by hand before the
	// match by name.
	if (reward_source == RewardSource::ProductReward) return CurrencySource::ProductRewardBundle;
	return same_name<CurrencySource>(reward_source);
}

AnimalSource get_animal_source(RewardSource reward_source)
{
	using enum RewardSource;
	// Only these four keep their own name as an animal source; the others are all recorded as
	// Reward.
	const bool has_own = is_any_equal(reward_source, Festival, Tournament, ProductPack, Tutorial);
	return has_own ? same_name<AnimalSource>(reward_source) : AnimalSource::Reward;
}

EggSource get_egg_source(RewardSource reward_source)
{
	using enum RewardSource;
	// The list differs from the one for animals: Tournament becomes Reward for an egg but stays
	// Tournament for an animal, while Quest does the opposite.
	const bool has_own = is_any_equal(reward_source, EggPoint, Quest, Festival, Tutorial);
	return has_own ? same_name<EggSource>(reward_source) : EggSource::Reward;
}

// Unlike the overload for incentives, this one counts VideoVIP.
bool is_video(RewardSource reward_source)
{
	using enum RewardSource;
	return is_any_equal(reward_source, VideoEvent, VideoExchange, VideoFortuneWheel, VideoFestival,
	                    VideoNotEnoughCurrencyPremium, VideoNotEnoughCurrencySoft, VideoVIP, VideoShop);
}

CurrencySource get_currency_source(CandySource candy_source)
{
	using enum CandySource;
	// Both ways of buying candy are recorded as one currency source.
	if (is_any_equal(candy_source, QuickBuy, Product)) return CurrencySource::ProductCandy;
	return candy_source == ReturnToPlayer ? CurrencySource::ReturnToPlayer : CurrencySource::Invalid;
}

bool is_tutorial(CandySource candy_source)
{
	return is_any_equal(candy_source, CandySource::Tutorial, CandySource::TutorialBox);
}

bool is_tutorial(EggSource egg_source)
{
	return is_any_equal(egg_source, EggSource::Tutorial, EggSource::TutorialBox);
}

} // namespace game::EnumHelper
