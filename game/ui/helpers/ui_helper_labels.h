// Texts, numbers and times on labels: one or many. Whoever is missing is passed over.
#pragma once

#include "engine/core/living.h"
#include "engine/core/value.h"
#include "game/util/math_helper_quib.h"

#include <string>
#include <type_traits>
#include <vector>

namespace engine {
struct Color;
class UILabel;
} // namespace engine

namespace game {

class CurrencyDelta;
enum class CurrencyType : int32_t;
enum class SubTier : int32_t;
enum class TierType : int32_t;

namespace UIHelper {

using engine::Ref;
using Label = Ref<engine::UILabel>;
using Labels = std::vector<Label>;

void set_value(Label label, const std::string& text);
void set_value(Label label, const std::string& text, const engine::Color& color);
void set_value(Label label, int32_t value); // "12,500"
void set_value(Label label, double value, int32_t precision, bool trim_zeros);

void set_value(Label label, const CurrencyDelta& delta, int32_t sign, int32_t precision, bool trim_zeros);
void set_value(Label label, CurrencyType type, double quantity, int32_t sign, int32_t precision,
               bool trim_zeros);
void set_value(Label label, TierType tier_type, SubTier sub_tier); // a league
void set_profit_per_second(Label label, CurrencyType type, double quantity, int32_t sign, int32_t precision,
                           bool trim_zeros);
void set_profit_per_minute(Label label, CurrencyType type, double quantity, int32_t sign, int32_t precision,
                           bool trim_zeros);

// By a key of the table of texts; an empty one changes nothing.
void set_loc(Label label, const std::string& key, const engine::ValueList& arguments = {});
void set_loc(Label label, const std::string& key, double value);

void set_percent(Label label, double fraction, int32_t sign, int32_t precision, bool trim_zeros); // "+25%"
void set_timer(Label label, double seconds);         // "-" when none are left
void set_timer_color(Label label, bool is_expiring); // one of the two that its colour tween joins

// "2 / 10", with a prefix "x2 / x10". Whole numbers when one of them is, and then none below 0.
void set_progress_text(Label label, const std::string& prefix, double current, double total);
void set_progress_text(Label label, const std::string& prefix, int32_t current, int32_t total);
template<class C, class T> requires std::is_arithmetic_v<C> && std::is_arithmetic_v<T>
void set_progress(Label label, const std::string& prefix, C current, T total)
{
	constexpr bool is_whole = (std::is_integral_v<C> || std::is_integral_v<T>) &&
	                          !std::is_same_v<C, double> && !std::is_same_v<T, double>;
	if constexpr (is_whole)
		set_progress_text(label, prefix, MathHelperQuib::to_int(double(current)),
		                  MathHelperQuib::to_int(double(total)));
	else
		set_progress_text(label, prefix, double(current), double(total));
}
template<class C, class T> requires std::is_arithmetic_v<C> && std::is_arithmetic_v<T>
void set_progress(Label label, C current, T total)
{
	set_progress(label, std::string(), current, total);
}

// ---- The same on many labels
template<class... A>
void set_value(const Labels& labels, const A&... values) requires requires { set_value(Label(), values...); }
{
	for (const Label& label : labels) set_value(label, values...);
}
void set_value(const Labels& labels,
               const std::vector<std::string>& texts); // one each, empty ones at the end
inline void set_loc(const Labels& labels, const std::string& key, const engine::ValueList& arguments = {})
{
	for (const Label& label : labels) set_loc(label, key, arguments);
}
inline void set_percent(const Labels& labels, double fraction, int32_t sign, int32_t precision,
                        bool trim_zeros)
{
	for (const Label& label : labels) set_percent(label, fraction, sign, precision, trim_zeros);
}
void set_timer(const Labels& labels, double seconds); // unlike a single one, they show that none are left
inline void set_timer_color(const Labels& labels, bool is_expiring)
{
	for (const Label& label : labels) set_timer_color(label, is_expiring);
}
template<class... A> void set_progress(const Labels& labels, const A&... values)
{
	for (const Label& label : labels) set_progress(label, values...);
}

} // namespace UIHelper
} // namespace game
