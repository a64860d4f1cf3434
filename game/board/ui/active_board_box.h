// A box that is opening on the screen. On the board it has happened already.
#pragma once

#include "engine/core/living.h"
#include "game/economy/wallet/currency_delta.h"

#include <memory>
#include <optional>

namespace game {

class BoardObject;
class Candy;
class Egg;
class WidgetBoardBox;
class WidgetBoardSocket;
enum class VisualEffectType : int32_t;

struct ActiveBoardBox {
	ActiveBoardBox(WidgetBoardBox* box, WidgetBoardSocket* socket);

	bool IsOpening() const;
	bool is_alive() const; // false when the widget is gone or shows something else
	VisualEffectType get_visual_effect_type() const;

	engine::Ref<WidgetBoardBox> Box;
	engine::Ref<WidgetBoardSocket> Socket;
	std::shared_ptr<BoardObject> Opened; // what the widget shows
	// What was in it: one of these.
	std::shared_ptr<game::Candy> Candy;
	std::optional<game::CurrencyDelta> CurrencyDelta;
	std::shared_ptr<game::Egg> Egg;
};

} // namespace game
