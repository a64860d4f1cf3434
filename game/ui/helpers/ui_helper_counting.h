// Numbers, times and bars that count to their new value instead of jumping there.
#pragma once

#include "engine/core/function.h"
#include "engine/objects/living.h"

#include <string>
#include <vector>

namespace engine {
class UIBasicSprite;
class UILabel;
} // namespace engine

namespace game {

enum class CurrencyType : int32_t;

namespace UIHelper {

using engine::Ref;

// Describes a count from `current` to `target`: linear over 1 / frame_delta seconds, or easing out. The
// callback runs on arrival. On a hidden widget no count starts and the callback never runs.
struct Count {
	double current = 0;
	double target = 0;
	float frame_delta = 5;
	bool is_linear = false;
	std::function<void()> callback = {};
};

// A label runs one count at a time. A new count replaces the old one, whose callback never runs.
void increment_text(Ref<engine::UILabel> label, Count count, int32_t precision = 2, bool trim_zeros = true,
                    std::string formatted_string = {}); // "{0}" in it is the number
void increment_timer(Ref<engine::UILabel> label, Count count);
void increment_profit_per_second(Ref<engine::UILabel> label, CurrencyType type, Count count, int32_t sign,
                                 int32_t precision = 2, bool trim_zeros = true);
void increment_fill(Ref<engine::UIBasicSprite> sprite, Count count, int32_t max_width = 0);
void stop(Ref<engine::UILabel> label); // leaves the current value displayed
bool is_incrementing(Ref<engine::UILabel> label);

using Labels = std::vector<Ref<engine::UILabel>>;
void increment_text(const Labels& labels, const Count& count, int32_t precision = 2, bool trim_zeros = true,
                    const std::string& formatted_string = {});
void increment_timer(const Labels& labels, const Count& count); // the callback runs once per label
void stop(const Labels& labels);
bool is_any_incrementing(const Labels& labels);

// ---- Bars. Filled sprites get a fill amount; other sprites are resized to a fraction of `max_width` (view
// units). An empty bar is hidden.
void set_fill(Ref<engine::UIBasicSprite> sprite, double fraction, int32_t max_width = 0);
float get_fill(Ref<engine::UIBasicSprite> sprite, int32_t max_width = 0);
template<class T> void set_fill(const std::vector<Ref<T>>& sprites, double fraction, int32_t max_width = 0)
{
	for (const Ref<T>& sprite : sprites) set_fill(sprite, fraction, max_width);
}
template<class T>
void set_fill(const std::vector<Ref<T>>& sprites, double fraction, const std::vector<int32_t>& max_widths)
{
	for (size_t i = 0; i < sprites.size(); ++i)
		set_fill(sprites[i], fraction, i < max_widths.size() ? max_widths[i] : 0);
}

} // namespace UIHelper
} // namespace game
