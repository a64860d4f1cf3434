#include "game/ui/widget_stub.h"
