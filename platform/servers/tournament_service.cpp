// Weekly tournaments against made-up rivals.
#include "engine/values/date.h"
#include "engine/values/number_text.h"
#include "engine/values/split.h"
#include "platform/servers/servers.h"
#include "platform/servers/services.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <iterator>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <vector>

namespace platform {

namespace {

constexpr int64_t HOUR = 3600;
constexpr int64_t DAY = 24 * HOUR;
constexpr int64_t WEEK = 7 * DAY;
constexpr const char* TABLE = "tournament_entries"; // each player's latest entry, by user id
constexpr int NUM_RIVALS = 199;
constexpr std::ptrdiff_t NUM_NEIGHBOURS = 5; // rows around the player, the player's own included

// ---- The schedule

// A tournament is announced on Thursday at noon UTC, when the previous one ends, and runs from Friday noon to
// Sunday noon. Times are in seconds since 1970, which began on a Thursday.
struct Tournament {
	explicit Tournament(int64_t now) : preview((now - 12 * HOUR) / WEEK * WEEK + 12 * HOUR) {}

	int64_t preview;
	int64_t active = preview + DAY;
	int64_t scoring = active + 2 * DAY;
	int64_t concluding = scoring + 600;
	int64_t end = preview + WEEK;

	static std::string text(int64_t time, const char* pattern = "yyyy-MM-dd HH:mm:ss")
	{
		return engine::Date(engine::UNIX_EPOCH_TICKS).add_seconds(double(time)).text(pattern);
	}
	std::string token() const { return "tournament-" + text(active, "yyyy-MM-dd"); }
	const char* state(int64_t now) const
	{
		return now < active       ? "Preview"
		       : now < scoring    ? "Active"
		       : now < concluding ? "Scoring"
		                          : "Concluding";
	}
	double progress(int64_t now) const
	{
		return std::clamp(double(now - active) / double(scoring - active), 0.0, 1.0);
	}
};

// ---- The field

struct Row {
	std::string name;
	std::string sub_id;
	double profit;
	bool is_player = false;
	const char* percentile = nullptr; // set by rank()
};
using Rows = std::vector<Row>;

// Returns the league's number. Each tier has three leagues, counted from 0 for the first of Bronze.
int parse_league(const std::string& tier, const std::string& sub_tier)
{
	static constexpr const char* TIERS[] = {"Bronze", "Silver", "Gold", "Platinum"};
	static constexpr const char* SUB_TIERS[] = {"_00", "_01", "_02"};
	for (int league = 0; league < 12; ++league)
		if (tier == TIERS[league / 3] && sub_tier == SUB_TIERS[league % 3]) return league;
	throw ServerError{ServerError::InvalidData, "There is no such league."};
}

// Returns a number from 0 up to 1 that depends on the text alone, so that rivals need not be stored.
double draw(const std::string& text)
{
	uint64_t hash = 0;
	for (const unsigned char byte : text) {
		hash = (hash + byte + 1) * 0x9E3779B97F4A7C15;
		hash = (hash ^ hash >> 31) * 0xBF58476D1CE4E5B9;
	}
	return std::ldexp(double(hash >> 11), -53);
}

std::string get_sub_id(const std::string& id) { return id.size() > 4 ? id.substr(id.size() - 4) : id; }

// A rival starts within the league, which spans one doubling, and gains up to 30% until the scoring.
Row make_rival(const Tournament& tournament, int64_t now, int league, const std::string& id)
{
	static constexpr const char* TRAITS[] = {"amber", "brisk", "cosy",  "dusty",  "fuzzy", "jolly",
	                                         "lucky", "merry", "misty", "plucky", "rosy",  "sleepy",
	                                         "sunny", "tiny",  "wild",  "zesty"};
	static constexpr const char* ANIMALS[] = {"badger", "bison", "crane", "ferret", "finch", "gecko",
	                                          "hare",   "heron", "koala", "lemur",  "lynx",  "moose",
	                                          "otter",  "panda", "robin", "yak"};
	const std::string seed = tournament.token() + std::to_string(league) + id;
	const auto pick = [&](const auto& words, const char* part) {
		return std::string(words[size_t(draw(seed + part) * double(std::size(words)))]);
	};
	const double start = 2000 * std::exp2(league + draw(seed + "start"));
	const double gain = 0.3 * draw(seed + "gain") * tournament.progress(now);
	return {pick(TRAITS, "trait") + pick(ANIMALS, "animal"), get_sub_id(id), std::floor(start * (1 + gain))};
}

// Sorts the rows, best first, and gives each the bucket of its rank. An earlier row wins a tie.
void rank(Rows& rows)
{
	struct Bucket {
		size_t percent;
		const char* name;
	};
	static constexpr Bucket BUCKETS[] = {{1, "TopOne"},     {2, "TopTwo"},         {3, "TopThree"},
	                                     {10, "TopTen"},    {25, "TopTwentyFive"}, {50, "TopFifty"},
	                                     {80, "TopEighty"}, {90, "TopNinety"},     {100, "TopHundred"}};
	std::ranges::stable_sort(rows, std::ranges::greater(), &Row::profit);
	const Bucket* bucket = BUCKETS;
	for (size_t i = 0; i < rows.size(); ++i) {
		while (100 * i > bucket->percent * rows.size()) ++bucket;
		rows[i].percentile = bucket->name;
	}
}

Row make_player(const Json& entry, const std::string& id)
{
	return {entry.at("name"), get_sub_id(id), entry.at("profit"),
	        /*is_player=*/true};
}

Rows rank_league(const ServerCall& call, const Json& entry)
{
	Rows rows{make_player(entry, call.text("user_id"))};
	for (int i = 0; i < NUM_RIVALS; ++i) // the "r" keeps these ids from matching the end of a friend's
		rows.push_back(
		    make_rival(Tournament(call.now), call.now, entry.at("league"), "r" + std::to_string(100 + i)));
	rank(rows);
	return rows;
}

// "friends" lists social ids, of which the last is the player's. The friends' scores are made up too.
Rows rank_friends(const ServerCall& call, const Json& entry)
{
	const std::string ids = call.body.value("friends", "");
	Rows rows;
	for (const std::string& id : engine::split(ids, ","))
		if (!id.empty()) rows.push_back(make_rival(Tournament(call.now), call.now, entry.at("league"), id));
	if (!rows.empty()) rows.back() = make_player(entry, rows.back().sub_id);
	rank(rows);
	return rows;
}

Json describe(const Row& row)
{
	return {{"display_name", row.name},
	        {"profit_per_second", row.profit},
	        {"percentile", row.percentile},
	        {"user_sub_id", row.sub_id}};
}

Json describe(Rows::const_iterator first, Rows::const_iterator last)
{
	Json list = Json::array();
	for (; first != last; ++first) list.push_back(describe(*first));
	return list;
}

// Returns the player's neighbours within the bucket, and the nearest row of each adjoining bucket.
Json describe_neighbours(const Rows& rows)
{
	const auto player = std::ranges::find_if(rows, &Row::is_player);
	const auto is_same_bucket = [&](const Row& row) { return row.percentile == player->percentile; };
	const auto begin = std::ranges::find_if(rows, is_same_bucket);
	const auto end = std::find_if_not(player, rows.end(), is_same_bucket);
	const std::ptrdiff_t size = std::min(NUM_NEIGHBOURS, end - begin);
	const auto first =
	    begin + std::clamp<std::ptrdiff_t>(player - begin - NUM_NEIGHBOURS / 2, 0, end - begin - size);

	Json global{{"same", describe(first, first + size)}};
	if (begin != rows.begin()) global["above"] = describe(*std::prev(begin));
	if (end != rows.end()) global["below"] = describe(*end);
	return global;
}

// ---- The actions

// Returns the caller's entry in the current tournament, or null.
Json* find_entry(const ServerCall& call, Json& entries)
{
	const auto entry = entries.find(call.text("user_id"));
	return entry != entries.end() && entry->at("token") == Tournament(call.now).token() ? &*entry : nullptr;
}

void require_current_token(const ServerCall& call)
{
	if (call.text("token") != Tournament(call.now).token())
		throw ServerError{ServerError::NotAllowed, "No active tournaments have this token."};
}

Json get_tournament_state(const ServerCall& call)
{
	const Tournament tournament(call.now);
	return {{"tournament",
	         {{"date_preview", Tournament::text(tournament.preview)},
	          {"date_active", Tournament::text(tournament.active)},
	          {"date_scoring", Tournament::text(tournament.scoring)},
	          {"date_concluding", Tournament::text(tournament.concluding)},
	          {"date_end", Tournament::text(tournament.end)},
	          {"state", tournament.state(call.now)},
	          {"token", tournament.token()}}}};
}

// A repeated request keeps the player's score.
Json enroll(const ServerCall& call)
{
	const Tournament tournament(call.now);
	require_current_token(call);
	if (call.now >= tournament.scoring)
		throw ServerError{ServerError::NotAllowed, "The tournament is closed."};
	const int league = parse_league(call.text("tier_type"), call.text("sub_tier"));

	Json entries = call.store.load(TABLE);
	const Json* const earlier = find_entry(call, entries);
	const double profit = earlier ? earlier->at("profit").get<double>() : 0;
	entries[call.text("user_id")] = {{"token", tournament.token()},
	                                 {"league", league},
	                                 {"name", call.text("display_name")},
	                                 {"profit", profit}};
	call.store.save(TABLE, entries);
	return {{"token", tournament.token()}};
}

// Returns the bucket of the stored profit or of the one sent, whichever is higher. Only a post before the
// scoring stores the sent profit.
Json rank_profit(const ServerCall& call, bool is_post)
{
	require_current_token(call);
	const std::optional<double> profit = engine::parse_double(call.text("profit_per_second"));
	if (!profit || !std::isfinite(*profit) || *profit < 0)
		throw ServerError{ServerError::InvalidData, "The profit is not a valid number."};
	Json entries = call.store.load(TABLE);
	Json* const entry = find_entry(call, entries);
	if (!entry) throw ServerError{ServerError::UserDoesntExist, "The player is not enrolled."};

	if (*profit > entry->at("profit").get<double>()) {
		entry->at("profit") = *profit;
		if (is_post && call.now < Tournament(call.now).scoring) call.store.save(TABLE, entries);
	}
	const Rows rows = rank_league(call, *entry);
	return {{"results", {{"percentile", std::ranges::find_if(rows, &Row::is_player)->percentile}}}};
}

// A player who is not enrolled gets an empty leaderboard.
Json get_leaderboard(const ServerCall& call)
{
	Json entries = call.store.load(TABLE);
	const Json* const entry = find_entry(call, entries);
	if (!entry) return {{"friends", Json::array()}};
	const Rows friends = rank_friends(call, *entry);
	return {{"friends", describe(friends.begin(), friends.end())},
	        {"global", describe_neighbours(rank_league(call, *entry))}};
}

} // namespace

void add_tournament_service(Servers& servers)
{
	constexpr const char* PATH = "/tournaments";
	servers.add_action(PATH, "tournament/get_tournament_state", get_tournament_state);
	servers.add_action(PATH, "tournament/enroll", enroll);
	servers.add_action(PATH, "tournament/post_profit_per_second",
	                   [](const ServerCall& call) { return rank_profit(call, /*is_post=*/true); });
	servers.add_action(PATH, "tournament/get_percentile",
	                   [](const ServerCall& call) { return rank_profit(call, /*is_post=*/false); });
	servers.add_action(PATH, "tournament/get_leaderboard", get_leaderboard);
}

} // namespace platform
