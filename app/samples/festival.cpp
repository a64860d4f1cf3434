// Screenshot samples of the festival, a third of the way through its tracks.
#include "app/samples.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/popup_animal_festival.h"
#include "game/events/festival/ui/popup_festival_state.h"
#include "game/events/festival/ui/popup_festival_video.h"
#include "game/events/festival/ui/screen_festival_info.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/festival/ui/toast_festival_reward.h"
#include "game/events/festival/ui/toast_festival_timer.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/rewards/reward_kinds.h"
#include "game/shop/product_manager.h"
#include "game/ui/lists/scroll_view_layout.h"

namespace game {

// Starts a festival and moves the player partway into it; one function does this for the screens,
// the state popup, both toasts and the animal popup. The level and the shop unlock come before the
// refresh, so that the festival's conditions are met when the manager looks at them. The currency
// and the claimed reward follow, once a track can exist. The video popup needs only a reward as
// its argument.
static Arguments running_festival()
{
	PlayerManager::set_Level(FestivalManager::PlayerLevelRequirement());
	ProductManager::set_IsShopUnlocked(true);
	FestivalManager::refresh();
	// Comes after refresh(), so that a state popup which the refresh may have marked as pending
	// does not open over another picture.
	PopupFestivalState::set_IsPending(false);
	// The amount is set, not added, so each of the seven samples that share this function starts
	// from 340.
	CurrencyManager::set_amount(CurrencyType::Festival, 340, CurrencySource::Debug);
	// Without an active track nothing is claimed. With one, front() needs it to have at least one
	// objective.
	if (const Ptr<MetaObjective> track = FestivalManager::ActiveMetaObjective())
		track->claim_reward(track->Objectives().front());
	HUD::Bottom()->toggle_currency_festival(false);
	return {};
}
static const Sample s_launcher{ScreenFestivalLauncher::CLASS_NAME, &running_festival};
static const Sample s_info{ScreenFestivalInfo::CLASS_NAME, &running_festival};
static const Sample s_objectives{ScreenFestivalObjectives::CLASS_NAME, &running_festival};
static const Sample s_state{PopupFestivalState::CLASS_NAME, &running_festival};
static const Sample s_toast_reward{ToastFestivalReward::CLASS_NAME, &running_festival};
static const Sample s_toast_timer{ToastFestivalTimer::CLASS_NAME, &running_festival};

static Arguments some_treats()
{
	return {std::make_shared<RewardCurrency>(CurrencyType::Treat, 5, RewardSource::Debug)};
}
static const Sample s_video{PopupFestivalVideo::CLASS_NAME, &some_treats};

// No species counts as a festival animal, so the popup's own list is always empty.
static void list_some_animals(engine::SceneObject& popup)
{
	ScrollViewLayout::Entries species;
	// The entries are definitions, not owned animals, so none of the three has to be acquired.
	for (const AnimalType type : {AnimalType::Peacock, AnimalType::Bastet, AnimalType::DragonPink})
		species.push_back(AnimalManager::get_definition(type));
	popup.in_children<ScrollViewLayout>()->rebuild(species);
}
static const Sample s_animals{PopupAnimalFestival::CLASS_NAME, &running_festival, &list_some_animals};

} // namespace game
