#include "game/habitat_ui/collection/screen_animal_acquired.h"

#include "engine/ui/label.h"
#include "game/animals/animal.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/widget_festival_display.h"
#include "game/habitat_ui/collection/animal_reveal.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_rarity.h"

namespace game {

// ---- Showing

void ScreenAnimalAcquired::show(const Arguments& arguments)
{
	if (arguments.size() >= 2) invoke_show(QuibHelper::get<Animal>(arguments), arguments);
}

void ScreenAnimalAcquired::invoke_show(const Ptr<Animal>& animal, const Arguments& arguments)
{
	m_animal = animal;
	ScreenBase::show(arguments);
}

void ScreenAnimalAcquired::on_show_start()
{
	ScreenBase::on_show_start();
	if (!m_animal) return dismiss(UISource::NullReference);
	start_coroutine(animal_routine(), m_coroutine_animal);
}

void ScreenAnimalAcquired::on_dismiss_start()
{
	ScreenBase::on_dismiss_start();
	m_animal = nullptr;
}

void ScreenAnimalAcquired::on_tombstone()
{
	ScreenBase::on_tombstone();
	m_animal = nullptr;
}

double ScreenAnimalAcquired::get_currency_festival() const
{
	return FestivalManager::IsActive() ? FestivalManager::get_currency_festival_per_animal(m_animal) : 0;
}

// ---- The sequence

engine::Routine ScreenAnimalAcquired::animal_routine()
{
	AnimalReveal::show_rarity(m_widgets_star_rarity, m_animal->Rarity());
	if (m_widget_animal_info) m_widget_animal_info->populate(m_animal);
	UIHelper::set_value(m_label_profit_per_minute, CurrencyType::Soft, m_animal->ProfitPerSecond() * 60, 0);
	while (m_widget_animal_info && m_widget_animal_info->IsLoading()) co_await engine::next_frame;
	AnimalReveal::celebrate(m_widget_animal_info.get());
	start_coroutine(flyoffs_routine(), m_coroutine_flyoffs);
	co_await m_coroutine_flyoffs;
	co_await engine::after(m_delay_dismiss);
	dismiss(UISource::ScreenAnimalAcquiredDismiss);
}

engine::Routine ScreenAnimalAcquired::flyoffs_routine()
{
	const double festival = get_currency_festival();
	const double treats = get_currency_treat();
	if (festival > 0) FlyoffManager::prep_currency_flyoffs(this, CurrencyType::Festival);
	co_await engine::after(m_delay_flyoffs);
	AnimalReveal::show_currency_festival(this, m_widget_festival_display.get(),
	                                     m_flyoff_origin_currency_festival, festival);
	if (treats > 0)
		FlyoffManager::show_flyoffs(this, CurrencyType::Treat, treats, m_flyoff_origin_currency_treat,
		                            /*show_text=*/true, /*add_duration_text=*/false);
}

// ---- Buttons

void ScreenAnimalAcquired::on_dismiss_click()
{
	ScreenBase::on_dismiss_click();
	ScreenManager::show<ScreenShop>({UISource::ScreenAnimalAcquiredButtonDismiss});
}

void ScreenAnimalAcquired::on_habitat_click()
{
	if (!m_animal) return;
	HabitatManager::set_active_habitat(m_animal->HabitatType());
	ScreenManager::go_back_to<ScreenHabitat>({UISource::ScreenAnimalAcquiredButtonHabitat});
}

void ScreenAnimalAcquired::on_info_click()
{
	if (m_animal) ScreenManager::show<ScreenAnimalInfo>({m_animal, UISource::ScreenAnimalAcquiredButtonInfo});
}

} // namespace game
