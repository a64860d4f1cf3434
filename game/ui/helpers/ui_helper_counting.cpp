#include "game/ui/helpers/ui_helper_counting.h"

#include "engine/core/loop.h"
#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "engine/values/format.h"
#include "game/base/scene_helpers.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/util/math_helper_quib.h"

#include <algorithm>
#include <cmath>

namespace game::UIHelper {

constexpr double ARRIVED = 0.01; // distance at which a count jumps to its target

static int sign_of(double value) { return (value > 0) - (value < 0); }

// The progress of one count.
struct Way {
	explicit Way(Count count) : count(std::move(count)), distance(this->count.target - this->count.current) {}
	bool is_over() const { return count.current == count.target; }
	double left() const { return count.target - count.current; }
	bool has_arrived(double within) const
	{
		return std::abs(left()) <= within || sign_of(left()) != sign_of(distance);
	}
	void step()
	{
		const double seconds = engine::Loop::current().time().delta;
		const double change = (count.is_linear ? distance : left()) * count.frame_delta * seconds;
		const double next = count.current + change;
		// Near a very large target the change is lost in rounding, and the count would never end.
		count.current = change != 0 && next == count.current ? count.target : next;
	}
	void arrive() { count.current = count.target; }
	void finish() const
	{
		if (count.callback) count.callback();
	}

	Count count;
	double distance;
};

using Write = std::function<void(double /*value*/)>;

// Writes a value each frame. The callback runs one frame after the target was written.
static engine::Routine count_up(Count count, double arrives_within, Write write)
{
	Way way(std::move(count));
	while (!way.is_over()) {
		way.step();
		if (way.has_arrived(arrives_within)) way.arrive();
		write(way.count.current);
		co_await engine::next_frame;
	}
	way.finish();
}

// Unlike count_up(), writes a value that has passed the target before it jumps to the target.
static engine::Routine count_time(Count count, Write write)
{
	Way way(std::move(count));
	while (!way.is_over()) {
		way.has_arrived(ARRIVED) ? way.arrive() : way.step();
		write(way.count.current);
		co_await engine::next_frame;
	}
	way.finish();
}

static bool is_seen(const engine::Component* component)
{
	return component && component->object().active_in_hierarchy();
}

// Numbers with a fixed precision jump to the target when at most 1 is missing.
static double arrival_of(int32_t precision) { return precision >= 0 ? 1 : ARRIVED; }

void increment_text(Ref<engine::UILabel> label, Count count, int32_t precision, bool trim_zeros,
                    std::string formatted_string)
{
	if (!is_seen(label.get())) return;
	const Write write = [=](double value) {
		const std::string number = StringHelper::to_string(value, precision, trim_zeros);
		set_value(label, formatted_string.empty() ? number : engine::format(formatted_string, number));
	};
	label->start_incrementing(count_up(std::move(count), arrival_of(precision), write));
}

void increment_timer(Ref<engine::UILabel> label, Count count)
{
	if (!is_seen(label.get())) return;
	const Write write = [=](double value) { set_timer(label, value); };
	label->start_incrementing(count_time(std::move(count), write));
}

void increment_profit_per_second(Ref<engine::UILabel> label, CurrencyType type, Count count, int32_t sign,
                                 int32_t precision, bool trim_zeros)
{
	if (!is_seen(label.get())) return;
	const Write write = [=](double value) {
		set_profit_per_second(label, type, value, sign, precision, trim_zeros);
	};
	label->start_incrementing(count_up(std::move(count), arrival_of(precision), write));
}

static void set_part(engine::UIBasicSprite& sprite, float part, int32_t max_width)
{
	if (sprite.type() == engine::UIBasicSprite::Type::Filled)
		sprite.set_fill_amount(part);
	else if (max_width > 0)
		sprite.set_width(float(MathHelperQuib::to_int(part * float(max_width))));
}

// Shows the bar first, because an empty bar is hidden and hidden widgets run no routines. set_fill() hides it
// again at the end if it is empty.
void increment_fill(Ref<engine::UIBasicSprite> sprite, Count count, int32_t max_width)
{
	if (!sprite || !QuibHelper::is_parent_active(sprite)) return;
	sprite->object().set_active(true);
	const Write write = [=](double value) {
		set_part(*sprite, std::clamp(float(value), 0.f, 1.f), max_width);
	};
	count.callback = [=, target = count.target, callback = std::move(count.callback)] {
		set_fill(sprite, target, max_width);
		if (callback) callback();
	};
	sprite->start_filling(count_up(std::move(count), ARRIVED, write));
}

void stop(Ref<engine::UILabel> label)
{
	if (label) label->stop_incrementing();
}
bool is_incrementing(Ref<engine::UILabel> label) { return label && label->IsIncrementing(); }

void increment_text(const Labels& labels, const Count& count, int32_t precision, bool trim_zeros,
                    const std::string& formatted_string)
{
	for (const auto& label : labels) increment_text(label, count, precision, trim_zeros, formatted_string);
}
void increment_timer(const Labels& labels, const Count& count)
{
	for (const auto& label : labels) increment_timer(label, count);
}
void stop(const Labels& labels)
{
	for (const auto& label : labels) stop(label);
}
bool is_any_incrementing(const Labels& labels)
{
	return std::ranges::any_of(labels, [](const auto& label) { return is_incrementing(label); });
}

// ---- Bars

void set_fill(Ref<engine::UIBasicSprite> sprite, double fraction, int32_t max_width)
{
	if (!sprite) return;
	const float part = std::clamp(float(fraction), 0.f, 1.f);
	set_part(*sprite, part, max_width);
	sprite->object().set_active(part > 0);
}

float get_fill(Ref<engine::UIBasicSprite> sprite, int32_t max_width)
{
	if (!sprite) return 0;
	if (sprite->type() == engine::UIBasicSprite::Type::Filled) return sprite->fill_amount();
	return max_width > 0 ? sprite->width() / float(max_width) : 0;
}

} // namespace game::UIHelper
