// One row of a tournament's leaderboard.
#pragma once

#include "game/enums/percentile.h"
#include "game/util/ptr.h"
#include "game/util/sortable.h"

#include <string>
#include <vector>

namespace hadrix {
class QVFacebookFriend;
}

namespace game {

class TournamentContestant : public ISortable {
public:
	static inline const std::vector<Ptr<TournamentContestant>> EMPTY_ARRAY;

	// Takes the name and the id from the friend; both stay empty for null.
	TournamentContestant(Ptr<hadrix::QVFacebookFriend> social_friend, double profit_per_second,
	                     game::Percentile percentile);
	TournamentContestant(std::string unique_id, std::string display_name, double profit_per_second,
	                     game::Percentile percentile);

	const Ptr<hadrix::QVFacebookFriend>& Friend() const { return m_friend; } // null for a stranger
	const std::string& UniqueID() const { return m_unique_id; } // usually the last four characters of an id
	const std::string& DisplayName() const { return m_display_name; }
	double ProfitPerSecond() const { return m_profit_per_second; }
	game::Percentile Percentile() const { return m_percentile; }
	void set_Percentile(game::Percentile percentile) { m_percentile = percentile; }

	// Rises with the profit, of which it keeps four digits: 1234567 gives 61234. It is 0 below a profit of 1.
	int32_t SortOrder() const override { return m_sort_order; }
	int32_t get_sort_int(SortType type) const override;
	std::string get_sort_string(SortType type) const override;

private:
	Ptr<hadrix::QVFacebookFriend> m_friend;
	std::string m_unique_id;
	std::string m_display_name;
	double m_profit_per_second;
	game::Percentile m_percentile;
	int32_t m_sort_order;
};

using TournamentContestants = std::vector<Ptr<TournamentContestant>>;

} // namespace game
