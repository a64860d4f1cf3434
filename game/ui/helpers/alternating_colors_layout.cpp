#include "game/ui/helpers/alternating_colors_layout.h"

#include "engine/objects/scene_object.h"
