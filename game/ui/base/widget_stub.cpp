#include "game/ui/base/widget_stub.h"
