#include "game/ui/helpers/radial_layout.h"
