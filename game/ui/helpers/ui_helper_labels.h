// Sets texts, numbers and times on one label or a list of labels. Null labels are skipped.
#pragma once

#include "engine/objects/living.h"
#include "engine/values/value.h"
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
void set_value(Label label, double value, int32_t precision = 2, bool trim_zeros = true);

void set_value(Label label, const CurrencyDelta& delta, int32_t sign, int32_t precision = 2,
               bool trim_zeros = true);
void set_value(Label label, CurrencyType type, double quantity, int32_t sign, int32_t precision = 2,
               bool trim_zeros = true);
void set_value(Label label, TierType tier_type, SubTier sub_tier); // a league
void set_profit_per_second(Label label, CurrencyType type, double quantity, int32_t sign,
                           int32_t precision = 2, bool trim_zeros = true);
void set_profit_per_minute(Label label, CurrencyType type, double quantity, int32_t sign,
                           int32_t precision = 2, bool trim_zeros = true);

// Sets a localized text. An empty key leaves the label unchanged.
void set_loc(Label label, const std::string& key, const engine::ValueList& arguments = {});
void set_loc(Label label, const std::string& key, double value);

void set_percent(Label label, double fraction, int32_t sign, int32_t precision = 2,
                 bool trim_zeros = true);            // "+25%"
void set_timer(Label label, double seconds);         // shows "-" when no time is left
void set_timer_color(Label label, bool is_expiring); // picks one end of the label's color tween

// Shows "2 / 10", or "x2 / x10" with a prefix. If one value is an integer and neither is a double, both are
// shown as integers, clamped at 0.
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
               const std::vector<std::string>& texts); // one text per label; extra labels are cleared
inline void set_loc(const Labels& labels, const std::string& key, const engine::ValueList& arguments = {})
{
	for (const Label& label : labels) set_loc(label, key, arguments);
}
inline void set_percent(const Labels& labels, double fraction, int32_t sign, int32_t precision = 2,
                        bool trim_zeros = true)
{
	for (const Label& label : labels) set_percent(label, fraction, sign, precision, trim_zeros);
}
// Unlike the single-label overload, shows zero instead of "-".
void set_timer(const Labels& labels, double seconds);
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
