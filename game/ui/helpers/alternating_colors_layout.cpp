#include "game/ui/helpers/alternating_colors_layout.h"

#include "engine/core/scene_object.h"
