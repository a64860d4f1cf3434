#include "game/hud/flyoff_texts.h"
