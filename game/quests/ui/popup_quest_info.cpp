/*
 * Shows the quest of one slot in a popup. The index is kept in m_index and the quest is looked up
 * when showing starts, so an emptied slot closes the popup. A progress event for a completed quest
 * closes it too.
 */
#include "game/quests/ui/popup_quest_info.h"

#include "game/enums/ui_source.h"
#include "game/quests/quest_manager.h"
#include "game/quests/ui/widget_quest.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

void PopupQuestInfo::show(const Arguments& arguments)
{
	// With fewer than two arguments nothing is shown; a first argument that is no integer gives
	// index -1.
	if (arguments.size() >= 2) invoke_show(QuibHelper::get_int(arguments, 0, -1), arguments);
}

void PopupQuestInfo::invoke_show(int32_t index, const Arguments& arguments)
{
	// Stored before the base call because on_show_start() reads it.
	m_index = index;
	PopupBase::show(arguments);
}

static const char* get_title_key(Difficulty difficulty)
{
	if (difficulty == Difficulty::Extreme) return "TITLE_EXTREME_QUEST";
	return difficulty == Difficulty::Hard ? "TITLE_HARD_QUEST" : "TITLE_QUEST_INFO";
}

void PopupQuestInfo::on_show_start()
{
	PopupBase::on_show_start();
	const Ptr<Quest> quest = QuestManager::get_quest_active(m_index);
	if (!quest) return dismiss(UISource::NullReference);
	if (m_widget_quest) m_widget_quest->populate(m_index);
	UIHelper::set_loc(m_label_title, get_title_key(quest->Difficulty()));
}

void PopupQuestInfo::add_listeners()
{
	PopupBase::add_listeners();
	listen<&PopupQuestInfo::on_quest_progress_listener>(Quest::on_quest_progress_event);
}

void PopupQuestInfo::on_quest_progress_listener(const Ptr<Quest>& quest)
{
	if (quest->IsComplete()) dismiss(UISource::PopupQuestInfoListener);
}

} // namespace game
