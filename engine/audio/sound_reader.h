// Parses sound definition files. A mistake is reported with file and line and skipped; the rest of the file
// is still read.
//
//     <sounds>
//       <part name="marimba"> ... </part>              heard only through the sounds that use it
//       <sound name="UITap" volume="0.7" room="0.2" echo="0.2 0.3">
//         <sine pitch="A5 E6" decay="0.1"/>             a layer: sine, triangle, square, saw or noise
//         <noise high="5000" decay="0.02" gain="0.3"/>
//         <notes by="marimba" step="0.1" play="C5 E5+G5 - C6:2"/>
//       </sound>
//       <sound name="UITapLow" like="UITap" transpose="-5" speed="0.9"/>
//       <tune name="MusicMap" step="0.3" bar="8" loop="60" begin="28 44"> ... </tune>   made while it plays
//     </sounds>
//
// Times are in seconds. Pitches and filter cutoffs are note names or hertz. Several values make a slide: `C4
// G4` spaces them evenly, and `0:C4 0.2:G4 1:C4` places them at fractions of the layer's duration. In `play`,
// `-` is a rest, `x` is C4, `+` makes a chord, `:2` lasts two steps, and `|` ends a bar of `bar` steps. `at`
// lists the bars at which the notes begin; `loop` is the number of bars after which the whole sound repeats.
// A tune that was stopped goes on at the next bar in `begin`, or at its start. `volume` is the level of a
// sound's loudest moment; for a tune, whose loudest moment is unknown while it is made, it is a factor.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {

struct SoundRecipe;

// Paths are relative to the content folder.
std::vector<std::shared_ptr<const SoundRecipe>> read_sounds(const std::vector<std::string>& files);

} // namespace engine
