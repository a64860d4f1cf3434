// Registers the class, so that templates can name it.
#include "game/ui/base/widget_stub.h"
