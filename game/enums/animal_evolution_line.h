// The lines along which animals evolve.
#pragma once

#include "engine/values/enum.h"

namespace game {

// The lines stand in alphabetical order and their numbers rise with them, with gaps in between, so
// a new line can be inserted without changing an existing number. Invalid at -1 and Global at
// 999999999 lie below and above the numbers of the lines themselves.
ENUM(AnimalEvolutionLine, Invalid = -1, Bearbex = 20322, BearGolden = 20333, BearNanook = 20366,
     BearPanda = 20388, Chimpanzee = 30822, Chimpaw = 30833, DogAfricanWild = 41533, DragonGreen = 41822,
     DragonPink = 41833, Elephant = 51233, FoxArctic = 61533, Giraffe = 70922, Girapir = 70933,
     Giriger = 70944, Gorilla = 71533, Hippopotamus = 80922, HorseArabian = 81533, Ibex = 90222,
     Inugami = 91433, Lemur = 120522, Lion = 120933, LionZodiac = 120977, Loribear = 121522, Loribex = 121533,
     Lorikeet = 121566, MacawMilitary = 130133, Mastodon = 130166, Panther = 160144, Phoenix = 160833,
     Raiju = 180133, Rhinoceros = 180833, Sasquatch = 190133, Sphinx = 191633, Tager = 200122,
     Tiganzee = 200922, Tigaw = 200933, Tiger = 200944, Unicorn = 211422, WolfAurora = 231533,
     WolfGrey = 231544, Wolpir = 231555, Wolraffe = 231566, Yeti = 250533, Zebra = 260533, Global = 999999999)

} // namespace game
