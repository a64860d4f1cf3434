/*
 * Builds leaderboard rows and the keys they are sorted by. The numeric key is worked out once, in
 * the constructor, from the profit, which has no setter, so the two cannot drift apart.
 */
#include "game/events/tournament/tournament_contestant.h"

#include "engine/values/number_text.h"
#include "framework/social/facebook/qv_facebook_friend.h"
#include "game/events/tournament/tournament_manager.h"

#include <cmath>
#include <utility>

namespace game {

// The profit is rounded to five digits, as in 1.2346e+006. The key is 10000 times that exponent plus the
// mantissa in thousandths.
static int32_t get_sort_order(double profit)
{
	// Infinite and NaN profits share the key 0 with those below 1.
	if (!std::isfinite(profit) || profit < 1) return 0;
	engine::Decimal decimal = engine::to_decimal(profit, /*significant_digits=*/5);
	// The added zero keeps the text a complete number even if there is just one digit: "5" becomes
	// "5.0".
	const float mantissa = engine::parse_float(decimal.digits.insert(1, ".") + "0").value_or(0);
	// The mantissa part stays below 10000, so a higher exponent always wins: 3000 gives 33000 and
	// 20000 gives 42000.
	return int32_t(std::floor(mantissa * 1000)) + 10000 * (decimal.point - 1);
}

TournamentContestant::TournamentContestant(Ptr<hadrix::QVFacebookFriend> social_friend,
                                           double profit_per_second, game::Percentile percentile)
    : TournamentContestant(TournamentManager::get_sub_id(social_friend),
                           social_friend ? social_friend->FullName : "", profit_per_second, percentile)
{
	// Moved only now, after the id and the name have been read from it.
	m_friend = std::move(social_friend);
}

TournamentContestant::TournamentContestant(std::string unique_id, std::string display_name,
                                           double profit_per_second, game::Percentile percentile)
    : m_unique_id(std::move(unique_id)),
      m_display_name(std::move(display_name)),
      m_profit_per_second(profit_per_second),
      m_percentile(percentile),
      m_sort_order(get_sort_order(profit_per_second))
{}

int32_t TournamentContestant::get_sort_int(SortType type) const
{
	// Other sort types get the same 0 for every row, so they do not tell rows apart.
	return type == SortType::SortOrder ? m_sort_order : 0;
}

std::string TournamentContestant::get_sort_string(SortType type) const
{
	if (type == SortType::UniqueID) return m_unique_id;
	return type == SortType::DisplayName ? m_display_name : std::string();
}

} // namespace game
