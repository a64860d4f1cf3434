// A box on the board that holds a lucky event.
#pragma once

#include "game/board/board_object.h"

namespace game {

// Placeholder: the box's content and saved fields are not implemented.
class LuckyEventBox : public BoardObject {
public:
	std::string_view SaveKeyBase() const override { return "LuckyEventBox::"; }
	int32_t Level() const override { return -1; }
};

} // namespace game
