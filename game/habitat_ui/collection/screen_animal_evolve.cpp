#include "game/habitat_ui/collection/screen_animal_evolve.h"

#include "engine/motion/tween.h"
#include "engine/ui/touch/late_taps.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/widget_festival_display.h"
#include "game/fx/animation/animation_helper.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/collection/animal_reveal.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_rarity.h"

namespace game {

static constexpr float MUSIC_DELAY = 1; // seconds

static void change_music(SoundType music)
{
	SoundManager::stop_music(/*fade_out=*/true);
	SoundManager::play_music(music, /*fade_in=*/true, MUSIC_DELAY, /*loop=*/true);
}

static bool is_waiting_for_model(const engine::Ref<WidgetAnimalInfo>& card)
{
	return card && card->IsLoading() && !card->WorldObjectAnimal();
}

// ---- Showing

void ScreenAnimalEvolve::show(const Arguments& arguments)
{
	if (arguments.size() >= 2) invoke_show(QuibHelper::get<Animal>(arguments), arguments);
}

void ScreenAnimalEvolve::invoke_show(const Ptr<Animal>& animal, const Arguments& arguments)
{
	m_animal = animal;
	ScreenBase::show(arguments);
}

void ScreenAnimalEvolve::on_show_start()
{
	ScreenBase::on_show_start();
	if (!m_animal) return dismiss(UISource::NullReference);
	const auto line = AnimalManager::get_definition_evolution(m_animal->AnimalType());
	m_animal_type_previous = line ? line->get_previous(m_animal->AnimalType()) : AnimalType::Invalid;
	if (m_animal_type_previous == AnimalType::Invalid) return dismiss(UISource::InvalidState);

	UIHelper::set_displayed(m_widget_animal_info_previous, false);
	UIHelper::set_displayed(m_widget_animal_info_new, false);
	UIHelper::set_displayed(m_widget_festival_display, false);
	AnimationHelper::reset(m_animation_evolve);
	AnimalReveal::show_rarity(m_widgets_star_rarity, m_animal->Rarity());
	if (get_currency_festival() > 0) FlyoffManager::prep_currency_flyoffs(this, CurrencyType::Festival);
	change_music(SoundType::MusicEggHatch);
	start_coroutine(evolve_routine(), m_coroutine_evolve);
}

void ScreenAnimalEvolve::on_dismiss_start()
{
	ScreenBase::on_dismiss_start();
	clear();
}

void ScreenAnimalEvolve::on_tombstone()
{
	ScreenBase::on_tombstone();
	clear();
}

void ScreenAnimalEvolve::clear()
{
	m_animal = nullptr;
	m_animal_type_previous = AnimalType::Invalid;
	if (!SoundManager::is_playing(SoundType::MusicMap)) change_music(SoundType::MusicMap);
}

double ScreenAnimalEvolve::get_currency_festival() const
{
	return FestivalManager::IsActive() ? FestivalManager::get_currency_festival_per_animal_evolve(m_animal)
	                                   : 0;
}

// ---- The sequence

engine::Routine ScreenAnimalEvolve::evolve_routine()
{
	ScopedLock lock = disable_input_scoped();
	UIHelper::play(m_tween_label);
	AnimationHelper::play(m_animation_evolve);
	if (m_widget_animal_info_previous) m_widget_animal_info_previous->populate(m_animal_type_previous);
	while (is_waiting_for_model(m_widget_animal_info_previous)) co_await engine::next_frame;
	if (m_widget_animal_info_new) m_widget_animal_info_new->populate(m_animal);
	while (is_waiting_for_model(m_widget_animal_info_new)) co_await engine::next_frame;

	if (Statistics::get_num_animals_evolved() > 1)
		lock.release(); // Only the first evolution must be watched.
	co_await engine::after(m_delay_animal_show);
	start_coroutine(animal_routine(/*is_animation_skipped=*/false), m_coroutine_animal);
}

engine::Routine ScreenAnimalEvolve::animal_routine(bool is_animation_skipped)
{
	m_coroutine_evolve.stop();
	pause_input(m_delay_enable_input);
	if (is_animation_skipped) AnimationHelper::skip(m_animation_evolve);
	AnimalReveal::celebrate(m_widget_animal_info_new.get());
	AnimalReveal::show_currency_festival(this, m_widget_festival_display.get(),
	                                     m_flyoff_origin_currency_festival, get_currency_festival());
	co_await engine::after(m_delay_dismiss);
	engine::ignore_late_taps();
	ScreenManager::show<ScreenAnimalInfo>({m_animal, UISource::ScreenAnimalEvolveAutoDismiss});
}

// ---- Touch

void ScreenAnimalEvolve::on_click()
{
	if (m_coroutine_evolve)
		start_coroutine(animal_routine(/*is_animation_skipped=*/true), m_coroutine_animal);
	else if (m_animal)
		ScreenManager::show<ScreenAnimalInfo>({m_animal, UISource::ScreenAnimalEvolveButtonDismiss});
}

void ScreenAnimalEvolve::add_listeners()
{
	ScreenBase::add_listeners();
	listen<&ScreenAnimalEvolve::on_world_object_animal_click_listener>(
	    WorldObjectAnimal::on_world_object_animal_click_event);
}

void ScreenAnimalEvolve::on_world_object_animal_click_listener()
{
	if (!IsInputDisabled()) on_click();
}

} // namespace game
