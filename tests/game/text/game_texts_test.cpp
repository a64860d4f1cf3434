// Texts of currency amounts and locked features, values appended to ids, and banned player names.
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/system/languages.h"
#include "framework/runtime/device/app_info.h"
#include "game/economy/player/lock_texts.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/candy_source.h"
#include "game/enums/lineage_type.h"
#include "game/enums/product_type.h"
#include "game/enums/sub_tier.h"
#include "game/enums/tier_type.h"
#include "game/text/id_texts.h"
#include "game/text/string_banned.h"
#include "game/text/string_cache.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

using namespace game;
using namespace game::StringHelper;

TEST_CASE("currency amounts have the right sign, unit and plural")
{
	StringCache::cache();
	using enum CurrencyType;
	struct Case {
		CurrencyType type;
		double quantity;
		int32_t sign;
		const char* text;
	};
	const Case cases[] = {{Soft, 1.5e6, 0, "$1.5 mil"},
	                      {Soft, 1.5e6, 1, "+$1.5 mil"},
	                      {Soft, 0, 1, "$0"},
	                      {EggPoint, 20, -1, "-$20"},
	                      {PremiumVideo, 1, 0, "1 gem"},
	                      {Premium, 250, 1, "+250 gems"},
	                      {VIP, -1, 0, "-1 VIP points"},
	                      {TokenGachaGold, 2.5, 0, "2.5 gold tickets"}};
	for (const Case& c : cases) CHECK(build_string(c.type, c.quantity, c.sign, 2, true) == c.text);

	CHECK(build_string(std::nullopt, 0, 2, true) == "TODO");
	CurrencyDelta delta;
	delta.set_CurrencyType(Soft);
	delta.set_Amount(500);
	CHECK(build_string(ProductType::CurrencySoft, LineageType::Earth, delta) == "$500");
	CHECK(build_string(ProductType::ProfitMultiplier, LineageType::Earth, delta) ==
	      "Profits on Earth grow by $500");
	CHECK(build_string(ProductType::Egg, LineageType::Earth, delta).empty());
	CHECK(build_string(TierType::Silver, SubTier::_02) == "Silver 3");
	CHECK(build_bonus_string(Premium, 5) == "[12ff00]+ 5 Bonus Gems");

	CHECK(build_currency_soft_time_span(60) == "1 hour of cash");
	CHECK(build_currency_soft_time_span(3601) == "2 hours of cash");
	CHECK(build_currency_soft_time_span(86400) == "1 day of cash");
	CHECK(build_currency_soft_time_span(86400 * 2 + 1) == "3 days of cash");
}

TEST_CASE("texts about locked features name the level that unlocks them")
{
	const DataFolder folder; // The save of whoever runs the tests may have a higher level.
	engine::SceneObject& levels =
	    engine::Templates::instantiate("PlayerManager", engine::Loop::current().root());
	levels.set_active(true);
	CHECK(build_player_level_requirement(61) == "Coming soon");
	CHECK(get_error_locked(1) == "Not ready yet");
	CHECK(get_error_locked(12) == "Opens at level 12");
	CHECK(build_player_level_requirement(12) == "Level 12");
	CHECK(get_candy_flyoff_text(CandySource::Video) == "Earned!");
	CHECK(get_candy_flyoff_text(CandySource::Merge).empty());
	// The Debian package and --version say the same.
	const hadrix::AppInfo& info = *hadrix::AppInfo::Instance();
	CHECK(build_version_number() ==
	      "Version " + info.VersionString() + "." + std::to_string(info.ReleaseNumber()));
	levels.destroy();
	engine::Loop::current().step(0);
}

TEST_CASE("append() adds values to an id in their fixed form")
{
	CHECK(append("a", true, false, true) == "a|True");
	CHECK(append("a", 5, 10, false, true) == "a|005-010");
	CHECK(append("a", 5, 5, false, false) == "a005");
	CHECK(append("a", 7.9, false, true) == "a|007");
	CHECK(append("a", 1.5e12, false, true) == "a|1.500000e012");
	CHECK(append("a", 5.0, 1.5e12, false, true) == "a|5.000000e000-1.500000e012");
	CHECK(append_time("a", 0, true, true) == "a");
	CHECK(append_time("a", 60, true, true) == "a|1min");
	CHECK(append("", "Invalid", true, true) == "Invalid");
}

TEST_CASE("player names with banned words are refused, but not names that only resemble them")
{
	CHECK(StringBanned::LIST().size() > 20);
	for (const std::string& word : StringBanned::LIST()) CHECK(word == engine::to_lower(word));
	for (const char* name : {"Ann", "Peacock", "Cassandra", "Éva", "Grape Suspicious", "Sextant"})
		CHECK(StringBanned::is_valid_name(name));
	for (const char* name : {"", " ab ", "Éa", "xXFucKXx", "B1TCH"})
		CHECK_FALSE(StringBanned::is_valid_name(name));
}
