// Screenshot samples of the egg screens.
#include "app/samples.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/animals/eggs/ui/screen_egg_info.h"
#include "game/animals/eggs/ui/toast_egg_hybrid.h"
#include "game/economy/player/player_manager.h"

namespace game {

// Makes a new egg for the hatch and info screens, which receive it as their argument. The hybrid
// toast gets no argument and is prepared through the player's level and the unlock flag instead.
static Arguments new_egg() { return {EggManager::create_egg(EggType::Basic_01_05, EggSource::Debug)}; }
static const Sample s_hatch{ScreenEggHatch::CLASS_NAME, &new_egg};
static const Sample s_info{ScreenEggInfo::CLASS_NAME, &new_egg};

static Arguments hybrids_unlocked()
{
	// The required level is set along with the flag, so that the two agree.
	PlayerManager::set_Level(EggManager::PlayerLevelRequirementHybrid());
	EggManager::set_IsHybridUnlocked(true);
	return {};
}
static const Sample s_toast_hybrid{ToastEggHybrid::CLASS_NAME, &hybrids_unlocked};

} // namespace game
