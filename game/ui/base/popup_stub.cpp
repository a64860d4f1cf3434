// Registers the header's classes, so that templates can name them.
#include "game/ui/base/popup_stub.h"
