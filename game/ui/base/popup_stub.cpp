#include "game/ui/base/popup_stub.h" // data can name the class
