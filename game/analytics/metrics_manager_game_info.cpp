// The summary of the player's state that is attached to feedback.
#include "engine/values/format.h"
#include "engine/values/utf8.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "game/analytics/metric_data.h"
#include "game/analytics/metrics_manager.h"
#include "game/analytics/metrics_vocabulary.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/incent_type.h"
#include "game/enums/reward_source.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/text/number_texts.h"
#include "game/ui/managers/ui_manager.h"
#include "game/util/enum_list.h"

#include <concepts>
#include <span>
#include <string_view>

namespace game {

using namespace MetricsVocabulary;
using engine::format;
using hadrix::UserIDs;
using hadrix::UserIDType;

namespace {

// The other overloads turn their value into text and end here, so the layout of a line is decided
// in this one place.
void append_line(std::string& text, std::string_view key, const std::string& value)
{
	text.append(key).append(":").append(value).append("\n");
}

// Text has to be passed as std::string: a bare const char* would choose this overload, because a
// pointer converts to bool by a standard conversion, which ranks above the conversion to
// std::string.
void append_line(std::string& text, std::string_view key, bool value)
{
	append_line(text, key, std::string(BOOL_NAME[value]));
}

// Takes signed types only, which leaves bool to the overload above. An unsigned value does not
// satisfy the constraint and would convert to bool, printing a truth value instead of the number,
// so cast it first.
void append_line(std::string& text, std::string_view key, std::signed_integral auto value)
{
	append_line(text, key, std::to_string(value));
}

// Uses the same formatter as set_global_data(), so fractions look the same here as in the global
// event values.
void append_line(std::string& text, std::string_view key, std::floating_point auto value)
{
	append_line(text, key, StringHelper::to_metric(value));
}

void append_line(std::string& text, std::string_view key, engine::Date date)
{
	append_line(text, key, hadrix::DateTimeUtilities::to_short_long_string(date));
}

// The lines come out in the map's own iteration order.
void append_lines(std::string& text, const engine::ValueMap& data)
{
	for (const auto& [key, value] : data) append_line(text, key, value.text());
}

// Skips the first value, so it relies on the invalid one being listed first and on the list not
// being empty: of four values the last three remain. The span does not own them, so all() has to
// return a list that outlives the loop using it.
template<class E> std::span<const E> all_but_invalid() { return std::span(EnumList::all<E>()).subspan(1); }

void append_player(std::string& text)
{
	append_line(text, DATA_KEY_USER_NAME, UserIDs::get_user_id(UserIDType::Username));
	append_line(text, DATA_KEY_USER_ID, UserIDs::get_user_id(UserIDType::PlayerID));
	append_line(text, GLOBAL_KEY_CURRENT_PLAYER_LEVEL, PlayerManager::Level());
	append_line(text, DATA_KEY_SECONDS_IN_APP, Main::SecondsInGame());
	append_line(text, DATA_KEY_SESSION_NUMBER, Main::Session());
	append_line(text, DATA_KEY_IS_AD_TRACKING_ENABLED, UserIDs::IsAdTrackingEnabled());
	for (const AssetBundleType type : all_but_invalid<AssetBundleType>())
		append_line(text, format("AssetBundle [{0}]", type), AssetBundleManager::is_available_on_disk(type));
}

void append_economy(std::string& text)
{
	append_lines(text, MetricData::build_currency_data());
	for (const LineageType type : all_but_invalid<LineageType>()) {
		// The vocabulary constants serve as patterns here and the type fills the placeholder, so a
		// lineage gets its own pair of keys.
		append_line(text, format(DATA_KEY_PROFIT_BOOST_DURATION, type),
		            ProfitBoostManager::get_duration(type));
		append_line(text, format(DATA_KEY_PROFIT_BOOST_MULTIPLIER, type),
		            ProfitBoostManager::get_multiplier(type, /*include_bonus=*/false));
	}
	for (const IncentType type : all_but_invalid<IncentType>()) {
		append_line(text, format(DATA_KEY_NUM_INCENT_POINTS, type), Statistics::get_num_incent_points(type));
		append_line(text, format(DATA_KEY_NUM_INCENT_POINTS_CURRENT_PLAYER_LEVEL, type),
		            Statistics::get_num_incent_points_current_player_level(type));
		append_line(text, format(DATA_KEY_NUM_INCENT_TYPE, type), Statistics::get_num_incent_type(type));
		append_line(text, format(DATA_KEY_NUM_INCENT_TYPE_CURRENT_PLAYER_LEVEL, type),
		            Statistics::get_num_incent_type_current_player_level(type));
	}
	append_line(text, DATA_KEY_SECONDS_CURRENT_LEVEL, Statistics::SecondsCurrentLevel());
	append_line(text, DATA_KEY_NUM_QUESTS, Statistics::NumQuestsComplete());
	append_line(text, DATA_KEY_NUM_QUEST_REWARDS, Statistics::get_num_rewards(RewardSource::Quest));
	append_line(text, DATA_KEY_NUM_PURCHASES_IAP, ProductManager::num_purchases<ProductCurrencyPremium>());
	append_line(text, ATTRIBUTE_KEY_HIGHEST_IAP_USD, ProductManager::HighestIAPUSD());
	append_line(text, ATTRIBUTE_KEY_TOTAL_IAP_USD, ProductManager::TotalIAPUSD());
	// Already text when it reaches append_line(), so the pattern given here decides its digits and
	// not the floating-point overload.
	append_line(text, DATA_KEY_CURRENCY_PREMIUM_REFUND,
	            engine::format_number(Statistics::NumCurrencyPremiumRefund(), "0"));
}

void append_settings(std::string& text)
{
	append_line(text, DATA_KEY_LANGUAGE, UIManager::Language());
	append_line(text, DATA_KEY_NUMBER_FORMAT_CURRENT, EnumHelper::get_string(UIManager::NumberFormat()));
	// The sound data comes from the same call as in the heartbeat event, so a change there shows
	// up in both.
	append_lines(text, MetricData().append_sound_data().Map());
}

// Puts readings of several clocks next to each other: Date and Login each have a device
// counterpart, and Date is also shown converted to local time. Comparing them shows how far the
// clocks differ.
void append_clock(std::string& text)
{
	append_line(text, "Date", Main::Date());
	append_line(text, "Date [Device]", Main::DateDevice());
	append_line(text, "Date [Local]", Main::Date().to_local());
	append_line(text, "Login", Main::DateLogin());
	append_line(text, "Login [Device]", Main::DateLoginDevice());
	append_line(text, "UTC Now", engine::Date::utc_now());
	append_line(text, "Installed on", Main::InstallDate());
	append_line(text, "Seconds OOS", Main::SecondsOutOfSync());
	append_line(text, DATA_KEY_CURRENT_TIME, Main::CurrentTime());
	append_line(text, DATA_KEY_SECONDS_SINCE_INSTALL, Main::SecondsSinceInstall());
	append_line(text, DATA_KEY_INSTALL_TIME, Main::InstallTime());
}

} // namespace

std::string MetricsManager::get_game_info()
{
	std::string text;
	append_player(text);
	append_economy(text);
	append_settings(text);
	append_clock(text);
	// This flag and the next are also sent by set_user_attributes(), under the same keys.
	append_line(text, ATTRIBUTE_KEY_CURRENCY_PREMIUM_CHEATER, CurrencyManager::IsCurrencyPremiumCheater());
	append_line(text, ATTRIBUTE_KEY_TIME_CHEATER, Main::IsTimeCheater());
	append_line(text, DATA_KEY_TIME_CHEAT_COUNTER, Main::TimeCheatCounter());
	// Removes the newline that the last append_line() left. The result is its own std::string, so
	// it does not depend on the local buffer.
	return std::string(engine::trimmed(text));
}

} // namespace game
