// The drop target for selling candies.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

#include <memory>

namespace game {

class Candy;
class WidgetCandy;

// Sells a candy that is dropped on it.
class WidgetCandySell : public WidgetBase {
	COMPONENT(WidgetCandySell, WidgetBase)
	FIELDS(m_collider)

	bool is_intersecting(const WidgetCandy* widget) const;
	void sell_candy(const Ptr<Candy>& candy);

protected:
	void add_listeners() override;

private:
	void on_widget_candy_drag_drop_end_listener(WidgetCandy& widget);

	engine::Ref<engine::BoxCollider2D> m_collider;
};

} // namespace game
