#include "game/events/festival/ui/screen_festival_info.h"
#include "game/economy/wallet/currency_texts.h"

#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

void ScreenFestivalInfo::on_show_start()
{
	ScreenBase::on_show_start();
	UIHelper::set_displayed(m_display_animal_gacha, AnimalGachaManager::can_award_new(TierType::Bronze) ||
	                                                    AnimalGachaManager::can_award_new(TierType::Silver));
	UIHelper::set_displayed(m_display_prize,
	                        FestivalManager::IsPreview() || FestivalManager::can_use_currency());
	const Label label = m_label_currency_festival_per_currency_premium;
	const double amount = FestivalManager::get_currency_festival_per_currency_premium(1);
	if (amount <= 0) return UIHelper::set_value(label, std::string());
	UIHelper::set_loc(label, "PHRASE_SPEND_CURRENCY_PREMIUM",
	                  {StringHelper::build_name_within_text(CurrencyType::Premium),
	                   StringHelper::to_string(amount),
	                   StringHelper::build_name_within_text(CurrencyType::Premium, 1)});
}

void ScreenFestivalInfo::add_listeners()
{
	ScreenBase::add_listeners();
	listen<&ScreenFestivalInfo::on_festival_state_changed_listener>(
	    FestivalManager::on_festival_state_changed_event);
	listen<&ScreenFestivalInfo::on_festival_state_changed_listener>(FestivalManager::on_festival_ended_event);
}

void ScreenFestivalInfo::on_animal_gacha_click()
{
	ScreenManager::show<ScreenAnimalGacha>({UISource::ScreenFestivalInfoButtonAnimalGacha});
}

void ScreenFestivalInfo::on_objectives_click()
{
	ScreenManager::show<ScreenFestivalObjectives>({UISource::ScreenFestivalInfoButtonObjectives});
}

} // namespace game
