// Numbers, times and bars that count to their new value instead of jumping there.
#pragma once

#include "engine/core/function.h"
#include "engine/core/living.h"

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

// How a value gets from where it is to its target: linearly in 1 / frame_delta seconds, or ever slower. When
// it is there, the callback runs. On what is hidden nothing starts, and no callback runs.
struct Count {
	double current = 0, target = 0;
	float frame_delta = 5;
	bool is_linear = false;
	std::function<void()> callback = {};
};

// One count a label: a new one takes the place of the old, whose callback never runs.
void increment_text(Ref<engine::UILabel> label, Count count, int32_t precision, bool trim_zeros,
                    std::string formatted_string = {}); // "{0}" in it is the number
void increment_timer(Ref<engine::UILabel> label, Count count);
void increment_profit_per_second(Ref<engine::UILabel> label, CurrencyType type, Count count, int32_t sign,
                                 int32_t precision, bool trim_zeros);
void increment_fill(Ref<engine::UIBasicSprite> sprite, Count count, int32_t max_width = 0);
void stop(Ref<engine::UILabel> label); // where it is
bool is_incrementing(Ref<engine::UILabel> label);

using Labels = std::vector<Ref<engine::UILabel>>;
void increment_text(const Labels& labels, const Count& count, int32_t precision, bool trim_zeros,
                    const std::string& formatted_string = {});
void increment_timer(const Labels& labels, const Count& count); // each calls back
void stop(const Labels& labels);
bool is_any_incrementing(const Labels& labels);

// ---- Bars. Filled sprites show a part of themselves; all others take a part of the greatest width, in
// units. An empty bar is hidden.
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
