#include "game/animals/eggs/ui/popup_egg_missing.h"

#include "game/enums/ui_source.h"

namespace game {

// Defined here because a class is registered only if some source file of the game includes its header.
UISource PopupEggMissing::UISourceDismiss() const { return UISource::PopupEggMissingButtonDismiss; }

} // namespace game
