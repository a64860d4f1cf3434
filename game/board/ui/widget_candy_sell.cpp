#include "game/board/ui/widget_candy_sell.h"

#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_places.h"

namespace game {

bool WidgetCandySell::is_intersecting(const WidgetCandy* widget) const
{
	return widget && UIHelper::contains_2D(m_collider.get(), widget);
}

void WidgetCandySell::on_widget_candy_drag_drop_end_listener(WidgetCandy& widget)
{
	if (widget.State() == WidgetBoardObjectState::Dragging && widget.Candy() && is_intersecting(&widget))
		sell_candy(widget.Candy());
}

void WidgetCandySell::sell_candy(const Ptr<Candy>& candy)
{
	if (!EggManager::IsUnlocked()) return;
	const CurrencyDelta price = CandyManager::sell_candy(candy);
	if (!price.IsValid()) return;
	const CurrencyType type =
	    HabitatManager::ActiveObjective() ? CurrencyType::HabitatPoint : CurrencyType::EggPoint;
	FlyoffManager::show_flyoffs(this, type, price.Amount(), this, /*show_text=*/true,
	                            /*add_duration_text=*/false);
}

void WidgetCandySell::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetCandySell::on_widget_candy_drag_drop_end_listener>(
	    WidgetCandy::on_widget_candy_drag_drop_end_event);
}

} // namespace game
