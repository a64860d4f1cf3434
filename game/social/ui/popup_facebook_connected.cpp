#include "game/social/ui/popup_facebook_connected.h"
