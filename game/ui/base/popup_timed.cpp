#include "game/ui/base/popup_timed.h" // data can name the class
