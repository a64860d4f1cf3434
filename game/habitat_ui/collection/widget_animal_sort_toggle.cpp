// Registers the class, so that templates can name it.
#include "game/habitat_ui/collection/widget_animal_sort_toggle.h"

#include "engine/objects/scene_object.h"
