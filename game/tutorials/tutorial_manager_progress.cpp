// TutorialManager: completion, chains and skipping.
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/enums/ui_source.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/toasts/toaster.h"
#include "game/rules/source_rules.h"
#include "game/save/save_system.h"
#include "game/tutorials/chains/tutorial_intro.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/util/class_tests.h"

#include <algorithm>

namespace game {

using Names = std::map<std::string, std::string, std::less<>>; // by class name

static Names s_chain_names;
static Names s_save_keys;

const std::string& TutorialManager::get_chain_name(Type type)
{
	if (const auto at = s_chain_names.find(type); at != s_chain_names.end()) return at->second;
	return s_chain_names.emplace(type, type.substr(0, type.find('_'))).first->second;
}

const std::string& TutorialManager::get_save_key(Type type)
{
	if (const auto at = s_save_keys.find(type); at != s_save_keys.end()) return at->second;
	const std::string key = type.empty() ? std::string() : SAVE_KEY_TUTORIAL_PREFIX + std::string(type);
	return s_save_keys.emplace(type, key).first->second;
}

void TutorialManager::cache_types()
{
	if (!s_types.empty()) return;
	s_types = QuibHelper::get_types<TutorialBase>();
	std::erase_if(s_types, [](Type type) { return type.find('_') == type.npos; });
}

// ---- Completion

bool TutorialManager::is_complete(Type type)
{
	return !type.empty() && SaveSystem::get_bool(get_save_key(type));
}

void TutorialManager::set_complete(Type type, bool is_complete)
{
	SaveSystem::set_bool(get_save_key(type), is_complete);
}

static CompletionType get_completion_type(UISource dismiss_source)
{
	switch (dismiss_source) {
	case UISource::Invalid: return CompletionType::Invalid;
	case UISource::InvalidState:
	case UISource::NullReference: return CompletionType::Error;
	case UISource::TutorialSkip: return CompletionType::TutorialSkip;
	default: return CompletionType::Gameplay;
	}
}

void TutorialManager::complete_tutorial(TutorialBase* tutorial)
{
	if (!tutorial || is_complete(tutorial)) return;
	set_complete(tutorial->class_name(), true);
	unlock_systems();
	unpause_lucky_event(tutorial);
	on_tutorial_complete_event(tutorial, tutorial->class_name(),
	                           get_completion_type(tutorial->DismissSource()));
}

void TutorialManager::unlock_systems()
{
	if (is_complete<TutorialIntro_08>()) Toaster::set_IsUnlocked(true);
	HUD::refresh();
}

// ---- Chains

bool TutorialManager::is_complete_chain(std::string_view name)
{
	const std::string& chain_name = get_chain_name(name);
	cache_types();
	if (chain_name.empty() || s_types.empty()) return false;
	return std::ranges::all_of(
	    s_types, [&](Type type) { return get_chain_name(type) != chain_name || is_complete(type); });
}

bool TutorialManager::is_complete_chain(const TutorialBase* tutorial)
{
	if (!tutorial) return false;
	if (get_completion_type(tutorial->DismissSource()) == CompletionType::Error)
		skip_tutorial_chain(tutorial);
	return is_complete_chain(tutorial->class_name());
}

double TutorialManager::get_time_chain_start(std::string_view chain_name)
{
	const auto at = s_time_chain_start.find(chain_name);
	return at == s_time_chain_start.end() ? -1 : at->second;
}

void TutorialManager::start_chain(TutorialBase* tutorial)
{
	if (!tutorial) return;
	LuckyEventManager::pause_active_time_event();
	s_time_chain_start[tutorial->ChainName()] = Main::SecondsInGame();
	on_tutorial_chain_start_event(tutorial);
}

void TutorialManager::unpause_lucky_event(Type type)
{
	if (LuckyEventManager::IsPaused() && is_complete_chain(type))
		LuckyEventManager::unpause_active_time_event();
}

void TutorialManager::unpause_lucky_event(const TutorialBase* tutorial)
{
	if (LuckyEventManager::IsPaused() && is_complete_chain(tutorial))
		LuckyEventManager::unpause_active_time_event();
}

// ---- Skipping

void TutorialManager::skip(Type type)
{
	if (is_complete(type)) return;
	if (s_current_tutorial && s_current_tutorial->is_a(type))
		return s_current_tutorial->dismiss(UISource::TutorialSkip);
	set_complete(type, true);
	unlock_hint(type);
	unlock_systems();
	unpause_lucky_event(type);
	clear_restrictions_for_tutorial();
	on_tutorial_complete_event(nullptr, type, CompletionType::TutorialSkip);
}

void TutorialManager::skip_tutorial_chain(std::string_view class_name)
{
	if (class_name.size() <= SUFFIX_LENGTH) return; // an empty prefix would match every step
	class_name.remove_suffix(SUFFIX_LENGTH);
	toggle_all_tutorials(/*is_complete=*/true, class_name, /*exclusion=*/{});
}

void TutorialManager::toggle_all_tutorials(bool is_complete, std::string_view prefix,
                                           std::string_view exclusion)
{
	cache_types();
	if (s_types.empty()) return;
	dismiss_active();
	for (const Type type : s_types) {
		if (!exclusion.empty() && type.starts_with(exclusion)) continue;
		if (type.starts_with(prefix)) {
			set_complete(type, is_complete);
			remove_repeatable(type);
		}
		if (!is_complete) continue;
		unlock_hint(type); // also for steps outside the prefix
		unpause_lucky_event(type);
	}
	unlock_systems();
	clear_restrictions_for_tutorial();
}

bool TutorialManager::is_tutorial(const Ptr<BoardObject>& board_object)
{
	const BoardObject* const object = board_object.get();
	if (const auto* candy = dynamic_cast<const Candy*>(object))
		return EnumHelper::is_tutorial(candy->CandySource());
	if (const auto* box = dynamic_cast<const CandyBox*>(object))
		return EnumHelper::is_tutorial(box->CandySource());
	if (const auto* egg = dynamic_cast<const Egg*>(object)) return EnumHelper::is_tutorial(egg->EggSource());
	if (const auto* box = dynamic_cast<const EggBox*>(object))
		return EnumHelper::is_tutorial(box->EggSource());
	return false;
}

void TutorialManager::clear_restrictions_for_tutorial()
{
	for (int32_t index = 0; index < BoardManager::NumSockets(); ++index) {
		const BoardSocket* const socket = BoardManager::get_socket(index);
		if (socket && is_tutorial(socket->BoardObject())) socket->BoardObject()->clear_restrictions();
	}
}

} // namespace game
