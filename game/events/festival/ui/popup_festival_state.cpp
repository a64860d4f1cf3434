#include "game/events/festival/ui/popup_festival_state.h"

#include "engine/ui/label.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/ui/festival_ui_helper.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/widget_festival_display.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/save/saved.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/util/enum_helper.h"

namespace game {

static Saved<FestivalType> s_cached_festival_type{"PopupFestivalState::CachedFestivalType",
                                                  FestivalType::Invalid};

// Returns an empty key for a state that the popup does not announce.
static std::string get_save_key(FeatureState state)
{
	const bool is_announced =
	    state == FeatureState::Preview || state == FeatureState::Active || state == FeatureState::Concluding;
	return is_announced ? "PopupFestivalState::" + EnumHelper::get_string(state) : "";
}

bool PopupFestivalState::is_viewed(FeatureState state)
{
	if (s_cached_festival_type.get() != FestivalManager::ActiveFestivalType()) {
		SaveSystem::delete_matching_keys(CLASS_NAME);
		s_cached_festival_type = FestivalManager::ActiveFestivalType();
	}
	const std::string key = get_save_key(state);
	return !key.empty() && Saved<bool>(key);
}

bool PopupFestivalState::show_if_pending(UISource source)
{
	if (!IsPending() || !FestivalManager::IsUnlocked() || is_viewed(FestivalManager::FeatureState()))
		return false;
	PopupManager::show<PopupFestivalState>({source});
	set_IsPending(false);
	return true;
}

void PopupFestivalState::on_show_start()
{
	PopupBase::on_show_start();
	const FeatureState state = m_state = FestivalManager::FeatureState();
	if (state == FeatureState::Invalid) return dismiss(UISource::InvalidState);
	UIHelper::set_displayed(m_display_active, state == FeatureState::Active);
	UIHelper::set_displayed(m_display_concluding, state == FeatureState::Concluding);
	UIHelper::set_displayed(m_display_preview, state == FeatureState::Preview);
	show_featured_animal(m_widgets_animal_info);
	UIHelper::populate(m_widgets_festival_display);
}

void PopupFestivalState::on_dismiss_start()
{
	PopupBase::on_dismiss_start();
	if (const std::string key = get_save_key(m_state); !key.empty()) Saved<bool>{key} = true;
}

void PopupFestivalState::refresh()
{
	PopupBase::refresh();
	start_festival_timer(*this, m_label_timer);
}

double PopupFestivalState::get_timer_seconds(Label) { return FestivalManager::SecondsCountdown(); }

void PopupFestivalState::add_listeners()
{
	PopupBase::add_listeners();
	listen<&PopupFestivalState::on_festival_state_changed_listener>(
	    FestivalManager::on_festival_state_changed_event);
}

void PopupFestivalState::open_launcher(UISource source)
{
	dismiss(source);
	ScreenManager::show<ScreenFestivalLauncher>({source});
}

} // namespace game
