#include "game/ui/popup_stub.h" // data can name the class
