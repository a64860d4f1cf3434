#include "game/ui/helpers/radial_layout.h"

#include "engine/core/scene_object.h"
