#include "game/ui/popup_timed.h" // data can name the class
