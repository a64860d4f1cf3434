// Screenshot samples of a tournament, which the emulator runs because the sample game is offline.
#include "app/samples.h"
#include "engine/core/developer_build.h"
#include "framework/accounts/user_ids.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/tournament/tournament_emulator.h"
#include "game/events/tournament/tournament_save.h"
#include "game/events/tournament/ui/popup_animal_tournament.h"
#include "game/events/tournament/ui/popup_tournament_state.h"
#include "game/events/tournament/ui/popup_tournament_user_name.h"
#include "game/events/tournament/ui/screen_tournament_launcher.h"
#include "game/events/tournament/ui/screen_tournament_leaderboard.h"
#include "game/events/tournament/ui/screen_tournament_rewards.h"
#include "game/events/tournament/ui/toast_tournament_timer.h"

namespace game {

static void end_before_next_sample()
{
	Sample::undo_before_next([level = PlayerManager::Level(), is_developer = engine::is_developer_build(),
	                          days = hadrix::ABVariables::TOURNAMENT_DAYS.Value()] {
		TournamentManager::set_IsEmulating(false);
		TournamentManager::clear_data(/*is_silent=*/false);
		hadrix::ABVariables::TOURNAMENT_DAYS->var_value_changed_listener(days);
		engine::set_developer_build(is_developer);
		SaveSystem::set_int(PlayerManager::SAVE_KEY_LEVEL, level);
	});
}

static Arguments running_tournament()
{
	end_before_next_sample();
	// A festival would hide the tournament. Being enrolled unlocks it at any level.
	if (FestivalManager::IsUnlocked())
		SaveSystem::set_int(PlayerManager::SAVE_KEY_LEVEL, FestivalManager::PlayerLevelRequirement() - 1);
	hadrix::ABVariables::TOURNAMENT_DAYS->var_value_changed_listener(
	    "Sunday|Monday|Tuesday|Wednesday|Thursday|Friday|Saturday");
	hadrix::UserIDs::set_username("marigold");
	engine::set_developer_build(true);
	TournamentManager::set_IsEmulating(true);
	TournamentEmulator::set_DateActive(Main::Date().add_days(-0.25));
	TournamentSave::id = TournamentEmulator::TOURNAMENT_ID;
	TournamentSave::tier_type(LineageType::Earth) = TierType::Gold;
	TournamentSave::sub_tier(LineageType::Earth) = SubTier::_01;
	TournamentSave::percentile = Percentile::TopFifty;

	TournamentManager::check_asset_bundles();
	TournamentManager::clear_dates();
	TournamentManager::assign_definition(nullptr);
	TournamentEmulator::build_contestants(TournamentManager::ActiveLeague());
	TournamentSave::profit_max(LineageType::Earth) = 8.2e9;
	TournamentManager::request_dates();
	return {};
}
static const Sample s_launcher{ScreenTournamentLauncher::CLASS_NAME, &running_tournament};
static const Sample s_leaderboard{ScreenTournamentLeaderboard::CLASS_NAME, &running_tournament};
static const Sample s_rewards{ScreenTournamentRewards::CLASS_NAME, &running_tournament};
static const Sample s_animals{PopupAnimalTournament::CLASS_NAME, &running_tournament};
static const Sample s_state{PopupTournamentState::CLASS_NAME, &running_tournament};
static const Sample s_user_name{PopupTournamentUserName::CLASS_NAME, &running_tournament};
static const Sample s_toast{ToastTournamentTimer::CLASS_NAME, &running_tournament};

} // namespace game
