// Reads sounds as designers write them. What is misspelt is reported with file and line and left out; the
// rest is read.
//
//     <sounds>
//       <part name="marimba"> ... </part>              heard only through the sounds that use it
//       <sound name="UITap" volume="0.7" room="0.2" echo="0.2 0.3">
//         <sine pitch="A5 E6" decay="0.1"/>             a layer: sine, triangle, square, saw or noise
//         <noise high="5000" decay="0.02" gain="0.3"/>
//         <notes by="marimba" step="0.1" play="C5 E5+G5 - C6:2"/>
//       </sound>
//       <sound name="UITapLow" like="UITap" transpose="-5" speed="0.9"/>
//     </sounds>
//
// Times are seconds. Pitches and edges of filters are notes or hertz, and where they move, several of them:
// `C4 G4` evenly or `0:C4 0.2:G4 1:C4` at parts of the layer's life. In `play`, `-` is silence, `x` is C4,
// `+` makes a chord,
// `:2` lasts two steps, and `|` ends a bar of `bar` steps. `at` names the bars at which they begin; `loop` is
// the number of bars after which the whole sound comes again.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {

struct SoundRecipe;

// Files as seen from the content folder.
std::vector<std::shared_ptr<const SoundRecipe>> read_sounds(const std::vector<std::string>& files);

} // namespace engine
