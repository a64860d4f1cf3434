#include "game/events/festival/ui/widget_scrollable_festival.h"

#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

void WidgetScrollableFestival::populate(const Entry& data)
{
	WidgetScrollableMetaObjective::populate(data);
	if (!m_meta_objective) return;
	const double prerequisite = m_meta_objective->Prerequisite();
	if (prerequisite <= 0 || CurrencyManager::has_amount(CurrencyType::Festival, prerequisite))
		return UIHelper::set_loc(m_label_locked, "ERROR_FEATURE_LOCKED_COMING_SOON");
	const std::string amount = StringHelper::build_string(CurrencyType::Festival, prerequisite, /*sign=*/0);
	UIHelper::set_loc(m_label_locked, "PHRASE_COLLECT", {amount});
}

void WidgetScrollableFestival::add_listeners()
{
	WidgetScrollableMetaObjective::add_listeners();
	listen<&WidgetScrollableFestival::on_currency_festival_changed_listener>(
	    Currency::on_currency_festival_changed_event);
}

void WidgetScrollableFestival::on_currency_festival_changed_listener()
{
	if (object().active_in_hierarchy() && m_meta_objective) refresh();
}

} // namespace game
