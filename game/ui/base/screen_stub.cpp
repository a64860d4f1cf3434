#include "game/ui/base/screen_stub.h" // data can name the class
