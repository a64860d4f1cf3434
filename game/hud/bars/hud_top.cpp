#include "game/hud/bars/hud_top.h"

#include "engine/ui/label.h"
#include "game/base/scene_helpers.h"
#include "game/board/queue_manager.h"
#include "game/board/queued_candy.h"
#include "game/board/queued_egg.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/board/ui/widget_queued_objects.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/candy_box_type.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rules/currency_rules.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

// ---- Counters

WidgetCurrency* HUDTop::get_widget(CurrencyType type, bool include_inactive) const
{
	for (const bool is_exact : {true, false})
		for (const auto& widget : m_widgets_currency) {
			if (!widget || (!include_inactive && !QuibHelper::is_active(widget))) continue;
			const CurrencyType shown = widget->CurrencyType();
			if (is_exact ? shown == type : EnumHelper::is_same_category(shown, type)) return widget.get();
		}
	return nullptr;
}

bool HUDTop::is_updating(CurrencyType type) const
{
	const WidgetCurrency* const widget = get_widget(type);
	return widget && widget->IsUpdating();
}

void HUDTop::pause(SceneNode requester, CurrencyType type)
{
	if (WidgetCurrency* const widget = get_widget(type); widget && requester) widget->pause(requester);
}

void HUDTop::unpause(SceneNode requester, CurrencyType type)
{
	if (WidgetCurrency* const widget = get_widget(type)) widget->unpause(requester);
}

engine::SceneObject* HUDTop::get_flyoff_destination(CurrencyType type) const
{
	const WidgetCurrency* const widget = get_widget(type);
	return widget ? widget->FlyoffDestination() : nullptr;
}

void HUDTop::show_shop(UISource source)
{
	// Placeholder: the shop lock and its text, and the scroll target.
	if (!ScreenManager::is_active("ScreenShop") && !ScreenManager::is_active("ScreenVIP"))
		ScreenManager::show("ScreenShop", {source});
}

void HUDTop::refresh()
{
	// Placeholder: the profit label, the status displays and the routine that updates the widgets.
	UIBase::refresh();
	if (m_label_profit_per_minute) m_label_profit_per_minute->set_text("");
	toggle_queued_objects(true);
}

// ---- The queue

void HUDTop::toggle_queued_objects(bool is_visible)
{
	// Placeholder: the delayed toggles.
	if (!m_widget_queued_objects) return;
	if (is_visible && QueueManager::NumQueued() > 0 && ScreenManager::is_active<ScreenHabitat>())
		m_widget_queued_objects->show();
	else
		m_widget_queued_objects->dismiss();
}

engine::SceneObject* HUDTop::FlyoffOriginQueuedObjects() const { return FlyoffDestinationQueuedObjects(); }
engine::SceneObject* HUDTop::FlyoffDestinationQueuedObjects() const
{
	return SceneNode(m_widget_queued_objects).get();
}

void HUDTop::on_queue_candy_changed_listener(const std::shared_ptr<QueuedCandy>& candy, bool is_queued)
{
	toggle_queued_objects(true);
	if (is_queued && candy) show_flyoff(*candy);
}

// Most candies fly there by themselves.
void HUDTop::show_flyoff(const QueuedCandy& candy)
{
	// Placeholder: the fly-offs of the other queue sources.
	const FlyoffOptions options{.end = FlyoffDestinationQueuedObjects()};
	switch (candy.Source()) {
	case CandySource::Enqueue:
	case CandySource::LuckyEvent:
	case CandySource::QuickBuy:
	case CandySource::Product:
	case CandySource::ReturnToPlayer:
	case CandySource::Reward: return;
	default: FlyoffManager::show_flyoff<FlyoffCandyBox>(options, CandyBoxType::Default);
	}
}

void HUDTop::add_listeners()
{
	UIBase::add_listeners();
	listen<&HUDTop::on_queue_candy_changed_listener>(QueueManager::on_queue_candy_changed_event);
	listen<&HUDTop::refresh>(QueueManager::on_queue_egg_changed_event);
	listen<&HUDTop::refresh>(PopupBase::on_popup_show_event);
	listen<&HUDTop::refresh>(PopupBase::on_popup_dismiss_event);
	listen<&HUDTop::refresh>(ScreenBase::on_screen_show_event);
	listen<&HUDTop::refresh>(ScreenBase::on_screen_dismiss_event);
}

} // namespace game
