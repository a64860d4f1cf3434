// Screenshot samples of the egg screens.
#include "app/samples.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/animals/eggs/ui/screen_egg_info.h"

namespace game {

static Arguments new_egg() { return {EggManager::create_egg(EggType::Basic_01_05, EggSource::Debug)}; }
static const Sample s_hatch{ScreenEggHatch::CLASS_NAME, &new_egg};
static const Sample s_info{ScreenEggInfo::CLASS_NAME, &new_egg};

} // namespace game
