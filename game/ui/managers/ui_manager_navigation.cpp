// The back and menu keys, and shortcuts to screens, quests and web pages.
#include "framework/services/session/network_state_manager.h"
#include "game/ads/video_event_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/base/scene_helpers.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/economy/ui/screen_vip.h"
#include "game/enums/product_type.h"
#include "game/enums/product_type_iap.h"
#include "game/enums/quest_type.h"
#include "game/enums/reward_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/screens/screen_settings.h"
#include "game/quests/quest.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_no_internet.h"
#include "game/ui/popups/popup_quit_game.h"
#include "platform/device_utilities/web_pages.h"

namespace game {

// ---- Keys

bool UIManager::navigate_backwards()
{
	if (IsLoading() || ScreenManager::IsInstantiating() || IsInputLocked()) return false;
	if (TutorialManager::is_any_active()) return TutorialManager::navigate_backwards();
	if (PopupManager::is_any_active()) return PopupManager::navigate_backwards();
	UIBase* const bottom = HUD::Bottom();
	if (QuibHelper::is_active(bottom) && !bottom->is_occluded_by_any()) return bottom->navigate_backwards();
	if (PopupManager::is_any_recent() || ScreenManager::is_any_recent() || TutorialManager::is_any_recent())
		return false;
	if (ScreenManager::is_home_active())
		PopupManager::show<PopupQuitGame>({UISource::NavigateBackwards});
	else
		ScreenManager::navigate_backwards();
	return true;
}

void UIManager::on_input_back_button_listener()
{
	if (IsLoading() || ScreenManager::IsInstantiating()) return;
	SoundManager::play_sound(SoundType::UIButtonDismiss, 0, 1);
	navigate_backwards();
}

void UIManager::on_input_menu_button_listener()
{
	UIBase* const top = HUD::Top();
	if (IsLoading() || ScreenManager::IsInstantiating() || (top && top->IsInputDisabled()) ||
	    PopupManager::is_any_active() || TutorialManager::is_any_active() || !ScreenManager::is_home_idle())
		return;
	SoundManager::play_sound(SoundType::UIButtonDismiss, 0, 1);
	ScreenManager::show<ScreenSettings>({UISource::AndroidButtonMenu});
}

// ---- To the place of a quest

void UIManager::navigate_to_quest(const std::shared_ptr<Quest>& quest)
{
	if (!quest) return;
	s_target_quest = quest;
	PopupManager::dismiss_all();
	ScreenManager::go_back_to<ScreenHabitat>({UISource::UIManagerNavigateToQuest}, &go_on_to_quest);
}

static std::string_view screen_of(const Quest& quest)
{
	if (quest.CurrencyType() == CurrencyType::RewardKey) return ScreenRewards::CLASS_NAME;
	if (quest.CurrencyType() == CurrencyType::Premium) return ScreenShop::CLASS_NAME;
	switch (quest.RewardSource()) {
	case RewardSource::Festival: return ScreenFestivalObjectives::CLASS_NAME;
	case RewardSource::RewardKey: return ScreenRewards::CLASS_NAME;
	case RewardSource::FortuneWheel: return ScreenFortuneWheel::CLASS_NAME;
	case RewardSource::VideoEvent:
		return VideoEventManager::ActiveVideoEventType() == VideoEventType::FortuneWheel
		           ? ScreenFortuneWheel::CLASS_NAME
		           : "";
	default: return quest.CurrencyType() == CurrencyType::Festival ? ScreenFestivalLauncher::CLASS_NAME : "";
	}
}

// Starts the next stage of the way to the quest's lineage and habitat. Returns false if the map is there.
static bool travel_to(const Quest& quest, ScreenMap& map, void (*on_arrival)())
{
	const LineageType lineage = quest.LineageType();
	const HabitatType habitat = quest.HabitatType();
	const bool is_other_lineage =
	    lineage != LineageType::Invalid && lineage != LineageManager::ActiveLineageType();
	const bool is_other_habitat =
	    habitat != HabitatType::ComingSoon && map.get_data(habitat) && habitat != map.HabitatTypeVisible();
	if (!is_other_lineage && !is_other_habitat) return false;
	if (!ScreenManager::is_active<ScreenMap>()) // a hidden map cannot move
		ScreenManager::show<ScreenMap>({engine::Callback(on_arrival), UISource::QuestNavigation});
	else if (is_other_lineage)
		map.switch_lineage(lineage, on_arrival);
	else
		map.snap_to_habitat(habitat, on_arrival);
	return true;
}

// Called again after each stage, until the map shows the quest's habitat; then opens the quest's screen.
void UIManager::go_on_to_quest()
{
	if (!ScreenManager::is_instantiated<ScreenMap>()) s_target_quest.reset();
	const std::shared_ptr<Quest> quest = s_target_quest;
	if (!quest || travel_to(*quest, *ScreenManager::instantiate<ScreenMap>(), &go_on_to_quest)) return;
	s_target_quest.reset();

	const QuestType type = quest->QuestType();
	if (type == QuestType::ProfitBoostUpgraded || type == QuestType::ProfitBoostActivated)
		PopupManager::show<PopupProfitBoost>({UISource::QuestNavigation});
	else if (const std::string_view screen = screen_of(*quest); !screen.empty())
		ScreenManager::show(screen, {UISource::QuestNavigation});
}

// ---- To where a currency is had or used

void UIManager::force_navigation(CurrencyType type, UISource source)
{
	switch (type) {
	case CurrencyType::Premium:
		return ScreenManager::show<ScreenShop>({ProductTypeIAP::CurrencyPremium_08900_USD050, source});
	case CurrencyType::RewardKey: return ScreenManager::show<ScreenRewards>({source});
	case CurrencyType::TokenGachaBronze:
	case CurrencyType::TokenGachaSilver:
	case CurrencyType::TokenGachaGold: return ScreenManager::show<ScreenAnimalGacha>({source});
	case CurrencyType::TokenQuestRefresh:
	case CurrencyType::TokenQuestSkip: return ScreenManager::go_back_to<ScreenHabitat>({source});
	case CurrencyType::TokenProfitBoost: return PopupManager::show<PopupProfitBoost>({source});
	case CurrencyType::TokenProductCurrencySoft:
		return ScreenManager::show<ScreenShop>({ProductType::CurrencySoft, source});
	case CurrencyType::VIP:
	case CurrencyType::VIPTime: return ScreenManager::show<ScreenVIP>({source});
	default: return;
	}
}

// ---- To the web

void UIManager::open_url(const std::string& url)
{
	s_url_pending = url;
	const auto open = [] {
		const std::string address = std::exchange(s_url_pending, {});
		if (address.empty()) return;
		if (hadrix::NetworkStateManager::isConnected())
			platform::open_web_page(address);
		else
			PopupManager::show<PopupNoInternet>({UISource::UIManagerOpenURL});
	};
	wait_to_call(open, s_wait_to_open_url);
}

} // namespace game
