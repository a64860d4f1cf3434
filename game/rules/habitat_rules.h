// Maps a habitat to its category and its ambient visual effect.
#pragma once

#include <cstdint>

namespace game {

enum class HabitatCategory : int32_t;
enum class HabitatType : int32_t;
enum class VisualEffectType : int32_t;

namespace EnumHelper {

HabitatCategory get_habitat_category(HabitatType habitat_type);
VisualEffectType get_visual_effect_type(HabitatType habitat_type);

} // namespace EnumHelper
} // namespace game
