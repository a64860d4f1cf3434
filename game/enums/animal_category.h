// The families of animals.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(AnimalCategory, Invalid = -1, Bear = 200, Bird = 240, Canine = 300, Dragon = 400, Feline = 600,
     Hoofed = 800, Hybrid = 890, Monkey = 1300, Pachyderm = 1600, Reptile = 1810, Rodentia = 1850,
     Global = 999999999)

} // namespace game
