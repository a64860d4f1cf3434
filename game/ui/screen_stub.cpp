#include "game/ui/screen_stub.h" // data can name the class
