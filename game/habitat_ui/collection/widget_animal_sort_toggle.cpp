// Compiles the class, which registers it for templates.
#include "game/habitat_ui/collection/widget_animal_sort_toggle.h"

#include "engine/objects/scene_object.h"
