#include "game/events/gacha/ui/toast_animal_gacha.h"

#include "game/enums/ui_source.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

bool ToastAnimalGacha::is_relevant()
{
	using enum AlertType;
	return m_remaining_wait > 0 ||
	       AlertManager::is_any_active({AnimalGacha, AnimalGachaBronze, AnimalGachaSilver});
}

void ToastAnimalGacha::on_click()
{
	ToastBase::on_click();
	ScreenManager::show<ScreenAnimalGacha>({UISource::ToastAnimalGacha});
}

} // namespace game
