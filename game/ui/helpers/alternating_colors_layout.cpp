// Registers the class, so that templates can name it.
#include "game/ui/helpers/alternating_colors_layout.h"

#include "engine/objects/scene_object.h"
