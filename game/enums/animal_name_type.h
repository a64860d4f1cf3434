// How an animal's name is built.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(AnimalNameType, Invalid = -1, Noun, Proper, TitleNoun, TitleProper)

} // namespace game
