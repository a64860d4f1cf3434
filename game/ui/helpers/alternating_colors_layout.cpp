#include "game/ui/helpers/alternating_colors_layout.h"
