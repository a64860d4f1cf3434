/*
 * Stands in for the server with an invented field of contestants and a start date.
 * build_contestants() fills s_contestants with random profits for a league, sorts it best first
 * and gives each contestant a percentile bucket; the lookups depend on that order and those
 * buckets. get_percentile() places a profit within the field, and get_leaderboard() combines the
 * player's bucket, the friends and the nearest contestants of the adjacent buckets. Until a field
 * is built, the bucket lists are empty and get_percentile() gives TopHundred unless an override is
 * set.
 */
#include "game/events/tournament/tournament_emulator.h"

#include "engine/values/format.h"
#include "engine/values/number_text.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/numbers/math_helper.h"
#include "framework/runtime/numbers/random_helper.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/events/tournament/tournament_leaderboard.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/rules/event_rules.h"
#include "game/util/sorting_helper.h"

#include <algorithm>
#include <iterator>

namespace game {

using hadrix::QVFacebookManager;
using hadrix::RandomHelper;
using hadrix::UserIDs;
using hadrix::UserIDType;

// Floor for a generated exponent, even where a league begins lower: a range of 3 to 20 is drawn
// from 10 to 20.
static constexpr int32_t EXPONENT_MIN = 10;
static constexpr int32_t EXPONENT_MAX_FRIENDS = 150;
static constexpr std::ptrdiff_t WINDOW_SIZE = 5; // rows of the global list

static constexpr const char* NAMES[] = {
    "Abel",  "Ada",   "Aiko",  "Alba",  "Amir", "Anya",  "Arlo",   "Asha",  "Basil", "Bea",
    "Bodhi", "Bruno", "Cara",  "Cato",  "Chen", "Cleo",  "Dara",   "Dev",   "Dina",  "Dario",
    "Edda",  "Eli",   "Elsa",  "Emre",  "Enzo", "Esme",  "Farah",  "Felix", "Finn",  "Freya",
    "Gia",   "Goran", "Greta", "Gus",   "Hana", "Hugo",  "Ida",    "Idris", "Ines",  "Ivo",
    "Jade",  "Jonas", "Juno",  "Kai",   "Kaya", "Kenji", "Kira",   "Lars",  "Lea",   "Leif",
    "Lina",  "Luca",  "Mabel", "Malik", "Mara", "Mateo", "Mei",    "Milo",  "Nadia", "Nia",
    "Nico",  "Noor",  "Odile", "Olga",  "Omar", "Otto",  "Paloma", "Pavel", "Pia",   "Priya",
    "Quinn", "Rafa",  "Ravi",  "Remy",  "Rosa", "Ruben", "Sana",   "Silas", "Sofia", "Sven",
    "Talia", "Tariq", "Tess",  "Theo",  "Uma",  "Ulric", "Vera",   "Vidar", "Viola", "Wanda",
    "Wim",   "Wren",  "Xavi",  "Xenia", "Yara", "Yuki",  "Yusuf",  "Zane",  "Zara",  "Zoe"};
static_assert(std::size(NAMES) == 100);

static SavedDate s_date_active{TournamentEmulator::SAVE_KEY_DATE_ACTIVE, unlimited};

// get_percentile() and get_global_contestant() rely on this direction: the first entry is the
// best.
static void sort_best_first(TournamentContestants& contestants)
{
	SortingHelper::sort(contestants, SortType::SortOrder, /*ascending=*/false);
}

// Sorts the contestants and gives each the bucket of its rank.
static void rank(TournamentContestants& contestants)
{
	sort_best_first(contestants);
	// The fraction is the position over the count, so of 500 contestants the best gets 0 and the
	// last 499/500, never 1. An empty list skips the loop and with it the division.
	for (size_t i = 0; i < contestants.size(); ++i)
		contestants[i]->set_Percentile(
		    TournamentManager::calculate_percentile(float(i) / float(contestants.size())));
}

engine::Date TournamentEmulator::DateActive()
{
	// Without a stored date each call gives the present moment, so each emulated request for dates
	// starts the tournament again from now.
	return s_date_active.is_stored() ? s_date_active.get() : Main::Date();
}

void TournamentEmulator::set_DateActive(engine::Date date) { s_date_active = date; }

void TournamentEmulator::cycle_percentile_override()
{
	const int32_t value = int32_t(PercentileOverride);
	// 99 still steps to 100, the last bucket; 100 steps to Invalid, which ends the override.
	PercentileOverride = value > 99 ? Percentile::Invalid : Percentile(value + 1);
}

// ---- The field

double TournamentEmulator::get_random_profit_per_second(int32_t exponent_min, int32_t exponent_max)
{
	const int32_t exponent = RandomHelper::random(std::max(EXPONENT_MIN, exponent_min), exponent_max);
	// The number is put together as text and then parsed: 0.25 and 12 give 0.2500e12, which is
	// 2.5e11. Text that does not parse counts as 0.
	const std::string fraction = engine::format_number(RandomHelper::random(0.00001f, 0.99999f), "N4");
	return engine::parse_double(engine::format("{0}e{1}", fraction, exponent)).value_or(0);
}

double TournamentEmulator::get_random_profit_per_second(const TournamentLeauge& league)
{
	return get_random_profit_per_second(hadrix::MathHelper::get_exponent(league.ProfitMin()),
	                                    hadrix::MathHelper::get_exponent(league.ProfitMax()));
}

const TournamentContestants* TournamentEmulator::build_contestants(const Ptr<TournamentLeauge>& league)
{
	if (!league) return nullptr;
	s_contestants.clear();
	for (int32_t i = 0; i < NUM_CONTESTANTS; ++i) {
		const char* const name = NAMES[RandomHelper::random(0, int32_t(std::size(NAMES)))];
		const char initial = char(RandomHelper::random(int32_t('A'), int32_t('Z')));
		// The id is the loop index padded to five digits, such as 00007, so it is unique within
		// the field even when two names match. The bucket stays Invalid until rank(), which needs
		// the whole field.
		s_contestants.push_back(std::make_shared<TournamentContestant>(
		    engine::format_number(i, "00000"), engine::format("{0} {1}.", name, initial),
		    get_random_profit_per_second(*league), Percentile::Invalid));
	}
	rank(s_contestants);
	// This points to the shared field itself, so the next build changes what the caller sees
	// through it.
	return &s_contestants;
}

Percentile TournamentEmulator::get_percentile(double profit_per_second)
{
	if (PercentileOverride != Percentile::Invalid) return PercentileOverride;
	// The first contestant that the profit equals or beats lends its bucket. In a field of 9e12,
	// 5e12 and 1e12, a profit of 6e12 passes over the first and takes the bucket of the second.
	for (const Ptr<TournamentContestant>& contestant : s_contestants)
		if (contestant->ProfitPerSecond() <= profit_per_second) return contestant->Percentile();
	return Percentile::TopHundred;
}

TournamentContestants TournamentEmulator::get_global_contestants(const Ptr<TournamentLeauge>&,
                                                                 Percentile percentile)
{
	TournamentContestants bucket;
	// Copying in field order keeps the bucket best first. Only the pointers are copied, so the
	// contestants are shared with the field.
	std::ranges::copy_if(s_contestants, std::back_inserter(bucket),
	                     [&](const auto& each) { return each->Percentile() == percentile; });
	return bucket;
}

Ptr<TournamentContestant> TournamentEmulator::get_global_contestant(const Ptr<TournamentLeauge>& league,
                                                                    Percentile percentile, bool is_first)
{
	const TournamentContestants bucket = get_global_contestants(league, percentile); // already sorted
	if (bucket.empty()) return nullptr;
	// The front is the best of the bucket and the back the worst.
	return is_first ? bucket.front() : bucket.back();
}

// ---- The leaderboard

TournamentContestants TournamentEmulator::get_friends()
{
	TournamentContestants friends;
	if (TournamentManager::IsEnrolled())
		friends.push_back(std::make_shared<TournamentContestant>(QVFacebookManager::CurrentUser(),
		                                                         TournamentManager::ProfitPerSecondMax(),
		                                                         TournamentManager::Percentile()));
	for (const auto& each : QVFacebookManager::Friends())
		friends.push_back(std::make_shared<TournamentContestant>(
		    each, get_random_profit_per_second(EXPONENT_MIN, EXPONENT_MAX_FRIENDS), Percentile::Invalid));
	// This ranks the player among friends only and replaces the tournament bucket passed in above.
	// The friends' profits are drawn anew on each call, so the order can change between requests.
	rank(friends);
	return friends;
}

// Returns the rows around the player, or the first rows if the player is not among them.
static TournamentContestants get_window(const TournamentContestants& rows,
                                        const Ptr<TournamentContestant>& player)
{
	const std::ptrdiff_t size = std::min(WINDOW_SIZE, std::ssize(rows));
	// The search compares pointers, so the player must be the very object that was put into the
	// rows.
	const std::ptrdiff_t center = player ? std::ranges::find(rows, player) - rows.begin() : 0;
	// The clamp keeps the window full at both ends. Of 20 rows, a player at index 10 gets rows 8
	// to 12, at index 0 rows 0 to 4, and at index 19 rows 15 to 19. With fewer than five rows the
	// upper bound is 0 and all of them are returned.
	const auto first = rows.begin() + std::clamp(center - WINDOW_SIZE / 2, {0}, std::ssize(rows) - size);
	return {first, first + size};
}

Ptr<TournamentLeaderboard> TournamentEmulator::get_leaderboard()
{
	const Percentile percentile = TournamentManager::Percentile();
	const Ptr<TournamentLeauge> league = TournamentManager::ActiveLeague();
	// This list is a copy, so adding the player does not touch the field.
	TournamentContestants rows = get_global_contestants(league, percentile);
	Ptr<TournamentContestant> player;
	if (TournamentManager::IsEnrolled()) {
		player = std::make_shared<TournamentContestant>(UserIDs::get_user_id(UserIDType::PlayerID),
		                                                UserIDs::get_user_id(UserIDType::Username),
		                                                TournamentManager::ProfitPerSecondMax(), percentile);
		rows.insert(rows.begin(), player);
	}
	sort_best_first(rows);

	const auto leaderboard = std::make_shared<TournamentLeaderboard>();
	leaderboard->Friends = get_friends();
	leaderboard->Global = get_window(rows, player);
	// The last of the better bucket and the first of the worse one are the closest rivals outside
	// the player's own bucket. Either is null if its bucket is empty.
	leaderboard->ContestantAbove =
	    get_global_contestant(league, EnumHelper::get_percentile_above(percentile), /*is_first=*/false);
	leaderboard->ContestantBelow =
	    get_global_contestant(league, EnumHelper::get_percentile_below(percentile), /*is_first=*/true);
	return leaderboard;
}

} // namespace game
