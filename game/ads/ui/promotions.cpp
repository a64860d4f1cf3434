#include "game/ads/ui/promotions.h"
