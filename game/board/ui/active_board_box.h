// State of a box's opening animation. BoardManager has already opened the box.
#pragma once

#include "engine/objects/living.h"
#include "game/economy/wallet/currency_delta.h"

#include <memory>
#include <optional>

namespace game {

class BoardObject;
class Candy;
class Egg;
class LuckyEvent;
class WidgetBoardBox;
class WidgetBoardSocket;
enum class VisualEffectType : int32_t;

struct ActiveBoardBox {
	ActiveBoardBox(WidgetBoardBox* box, WidgetBoardSocket* socket);

	bool IsOpening() const;
	bool is_alive() const; // false if the widget is destroyed or shows another object
	VisualEffectType get_visual_effect_type() const;

	engine::Ref<WidgetBoardBox> Box;
	engine::Ref<WidgetBoardSocket> Socket;
	std::shared_ptr<BoardObject> Opened; // the box that the widget still shows
	// The box's content; at most one of these is set.
	std::shared_ptr<game::Candy> Candy;
	std::optional<game::CurrencyDelta> CurrencyDelta;
	std::shared_ptr<game::Egg> Egg;
	std::shared_ptr<game::LuckyEvent> LuckyEvent;
};

} // namespace game
