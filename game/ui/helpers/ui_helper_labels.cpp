#include "game/ui/helpers/ui_helper_labels.h"

#include "engine/content/texts.h"
#include "engine/motion/tween_values.h"
#include "engine/objects/scene_object.h"
#include "engine/system/languages.h"
#include "engine/ui/label.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/text/number_texts.h"
#include "game/text/timer_texts.h"
#include "game/util/time_helper.h"

namespace game::UIHelper {

void set_value(Label label, const std::string& text)
{
	if (label) label->set_text(text);
}

void set_value(Label label, const std::string& text, const engine::Color& color)
{
	if (!label) return;
	label->set_text(text);
	label->set_color(color);
}

void set_value(Label label, int32_t value) { set_value(label, engine::player_number(value)); }

void set_value(Label label, double value, int32_t precision, bool trim_zeros)
{
	set_value(label, StringHelper::to_string(value, precision, trim_zeros));
}

void set_value(Label label, const CurrencyDelta& delta, int32_t sign, int32_t precision, bool trim_zeros)
{
	set_value(label, delta.CurrencyType(), delta.Amount(), sign, precision, trim_zeros);
}

void set_value(Label label, CurrencyType type, double quantity, int32_t sign, int32_t precision,
               bool trim_zeros)
{
	set_value(label, StringHelper::build_string(type, quantity, sign, precision, trim_zeros));
}

void set_value(Label label, TierType tier_type, SubTier sub_tier)
{
	set_value(label, StringHelper::build_string(tier_type, sub_tier));
}

void set_profit_per_second(Label label, CurrencyType type, double quantity, int32_t sign, int32_t precision,
                           bool trim_zeros)
{
	const std::string amount = StringHelper::build_string(type, quantity, sign, precision, trim_zeros);
	set_loc(label, "LABEL_PROFIT_PER_SECOND", engine::ValueList{amount});
}

void set_profit_per_minute(Label label, CurrencyType type, double quantity, int32_t sign, int32_t precision,
                           bool trim_zeros)
{
	const std::string amount = StringHelper::build_string(type, quantity, sign, precision, trim_zeros);
	set_loc(label, "LABEL_PROFIT_PER_MINUTE", engine::ValueList{amount});
}

void set_value(const Labels& labels, const std::vector<std::string>& texts)
{
	for (size_t i = 0; i < labels.size(); ++i) set_value(labels[i], i < texts.size() ? texts[i] : "");
}

void set_loc(Label label, const std::string& key, const engine::ValueList& arguments)
{
	if (label && !key.empty())
		label->set_text(arguments.empty() ? engine::Texts::get(key) : engine::Texts::format(key, arguments));
}

void set_loc(Label label, const std::string& key, double value)
{
	set_loc(label, key, engine::ValueList{StringHelper::to_string(value)});
}

void set_percent(Label label, double fraction, int32_t sign, int32_t precision, bool trim_zeros)
{
	set_value(label, StringHelper::build_percent(fraction, sign, precision, trim_zeros));
}

void set_timer(Label label, double seconds)
{
	// Below an hour the text changes each second, and digits of different widths would shift its letters.
	if (label) label->set_equal_digits(seconds < TimeHelper::SECONDS_IN_HOURS_01);
	set_value(label, seconds > 0 ? StringHelper::build_timer(seconds) : "-");
}

void set_timer(const Labels& labels, double seconds)
{
	set_value(labels, StringHelper::build_timer(seconds));
}

void set_timer_color(Label label, bool is_expiring)
{
	if (!label) return;
	for (engine::TweenValues* const tween : label->object().get_all<engine::TweenValues>()) {
		if (!tween->moves_color()) continue;
		tween->stop();
		label->set_color(is_expiring ? tween->color_to() : tween->color_from());
		return;
	}
}

void set_progress_text(Label label, const std::string& prefix, double current, double total)
{
	set_value(label, StringHelper::build_progress(prefix, current, total));
}

void set_progress_text(Label label, const std::string& prefix, int32_t current, int32_t total)
{
	set_value(label, StringHelper::build_progress(prefix, current, total));
}

} // namespace game::UIHelper
