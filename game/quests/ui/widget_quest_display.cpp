/*
 * Fills a row of slot widgets by index when the row is shown, and refills a slot after a quest is
 * activated in it or removed from it. Both events go to one listener, which collects slot indices
 * and starts one delayed call for the whole batch. The lookups by quest and by slot share one
 * access to the list that tolerates an index without a widget.
 */
#include "game/quests/ui/widget_quest_display.h"

#include "framework/runtime/collections/list_extensions.h"
#include "game/quests/quest_manager.h"
#include "game/quests/ui/widget_quest.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/util/collection_helper.h"

#include <utility>

namespace game {

static constexpr float DELAY_POPULATE = 1; // seconds

static Saved<bool> s_is_unlocked{WidgetQuestDisplay::SAVE_KEY_IS_UNLOCKED};

void WidgetQuestDisplay::set_IsUnlocked(bool is_unlocked) { s_is_unlocked = is_unlocked; }

void WidgetQuestDisplay::on_show_start()
{
	WidgetBase::on_show_start();
	set_IsUnlocked(true);
	for (size_t i = 0; i < m_widgets_quest.size(); ++i)
		if (m_widgets_quest[i]) m_widgets_quest[i]->populate(int32_t(i));
}

void WidgetQuestDisplay::refresh()
{
	WidgetBase::refresh();
	UIHelper::refresh(m_widgets_quest);
}

WidgetQuest* WidgetQuestDisplay::get_widget_at(int32_t index) const
{
	return hadrix::ListExtensions::value_or_default(m_widgets_quest, index).get();
}

WidgetQuest* WidgetQuestDisplay::get_widget(const Ptr<Quest>& quest) const
{
	return get_widget_at(QuestManager::get_index(quest));
}

WidgetQuest* WidgetQuestDisplay::get_widget(QuestCategory category) const
{
	if (category == QuestCategory::Invalid) return nullptr;
	for (const auto& widget : m_widgets_quest)
		if (widget && widget->QuestCategory() == category) return widget.get();
	return nullptr;
}

void WidgetQuestDisplay::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetQuestDisplay::on_slot_changed_listener>(QuestManager::on_quest_activated_event);
	listen<&WidgetQuestDisplay::on_slot_changed_listener>(QuestManager::on_quest_removed_event);
}

void WidgetQuestDisplay::on_slot_changed_listener(const Ptr<Quest>&, int32_t index)
{
	// Changes to slots 2, 0 and 2 within the delay leave 2 and 0 in the list, so slot 2 is
	// populated once.
	if (!CollectionHelper::contains(m_pending_indicies, index)) m_pending_indicies.push_back(index);
	wait_to_call([this] { populate_pending(); }, m_wait_to_populate, DELAY_POPULATE);
}

void WidgetQuestDisplay::populate_pending()
{
	// The member is emptied before the loop starts, so a slot change raised by populate() joins a
	// new batch instead of altering the list being walked.
	for (const int32_t index : std::exchange(m_pending_indicies, {}))
		if (WidgetQuest* const widget = get_widget_at(index)) widget->populate(index);
}

} // namespace game
