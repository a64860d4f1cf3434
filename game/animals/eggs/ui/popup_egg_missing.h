// Tells a player without an egg how to earn one.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupEggMissing : public PopupBase {
	COMPONENT(PopupEggMissing, PopupBase)

	UISource UISourceDismiss() const override;
};

} // namespace game
