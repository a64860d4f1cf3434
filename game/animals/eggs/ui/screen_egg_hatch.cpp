#include "game/animals/eggs/ui/screen_egg_hatch.h"

#include "engine/core/loop.h"
#include "engine/motion/animation.h"
#include "engine/motion/clip.h"
#include "engine/motion/tween.h"
#include "engine/ui/label.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/widget_festival_display.h"
#include "game/fx/animation/tween_controller.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/helpers/ui_helper_tones.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_image.h"
#include "game/ui/widgets/widget_rarity.h"

namespace game {

static constexpr float DELAY_FLYOFFS_FESTIVAL = 0.25f; // seconds

static void play_music(SoundType music)
{
	SoundManager::stop_music(/*fade_out=*/true, 0);
	SoundManager::play_music(music, /*fade_in=*/true, 1, /*loop=*/true);
}

// ---- Arriving

void ScreenEggHatch::show(const Arguments& arguments)
{
	if (arguments.size() >= 2) invoke_show(QuibHelper::get<Egg>(arguments), arguments);
}

void ScreenEggHatch::invoke_show(Ptr<Egg> egg, const Arguments& arguments)
{
	m_egg = std::move(egg);
	ScreenBase::show(arguments);
}

bool ScreenEggHatch::IsIdle() const
{
	return !m_coroutine_egg && !m_coroutine_animal && !m_coroutine_duplicate && !m_coroutine_flyoffs &&
	       ScreenBase::IsIdle();
}

void ScreenEggHatch::on_show_start()
{
	ScreenBase::on_show_start();
	if (!m_egg) return dismiss(UISource::NullReference);
	if (!hatch()) return dismiss(UISource::InvalidState);

	SoundManager::stop_sound(SoundType::UIEggReadyToHatch);
	play_music(SoundType::MusicEggHatch);
	reset_displays();
	hold_counter(CurrencyType::Festival, m_amount_festival);
	hold_counter(CurrencyType::Treat, m_amount_treat);
	start_coroutine(egg_routine(), m_coroutine_egg);
}

// The listeners of the hatch credit both currencies; the screen only shows them.
bool ScreenEggHatch::hatch()
{
	const Ptr<Egg> egg = m_egg;
	const bool is_festival = FestivalManager::FeatureState() == FeatureState::Active;
	m_egg_definition = egg->Definition();
	m_amount_festival = is_festival ? FestivalManager::get_currency_festival_per_egg_hatch(egg) : 0;
	if (!egg->hatch(m_animal, m_is_duplicate) || !m_animal) return false;
	m_amount_treat = m_is_duplicate ? AnimalManager::get_currency_treat_amount(m_animal) : 0;
	return true;
}

void ScreenEggHatch::reset_displays()
{
	for (const SceneNode part : std::initializer_list<SceneNode>{
	         m_tween_button_container, m_tween_controller_animal, m_tween_controller_duplicate,
	         m_tween_label_dismiss, m_widget_animal_info, m_widget_egg_info, m_widget_festival_display,
	         m_display_profit})
		UIHelper::set_displayed(part, false);
	if (m_animation && m_animation_clip_egg) { // Shows the first frame: the whole egg.
		m_animation->stop();
		m_animation->play(m_animation_clip_egg->name());
		m_animation->sample();
		m_animation->stop();
	}
	UIHelper::reset(UIHelper::TweenControllers{m_tween_controller_animal, m_tween_controller_duplicate});
	m_pull_currency_treat = false;
	if (m_widget_button_habitat) m_widget_button_habitat->set_IsAvailable(!m_is_duplicate);

	if (m_widget_image_egg_bottom)
		m_widget_image_egg_bottom->set_texture(m_egg_definition->TextureNameBottom());
	if (m_widget_image_egg_top) m_widget_image_egg_top->set_texture(m_egg_definition->TextureNameTop());
	if (m_widget_image_egg_whole) m_widget_image_egg_whole->set_texture(m_egg_definition->TextureNameWhole());
	UIHelper::set_tone(&object(), m_animal->Rarity()); // Covered until the egg bursts.
	m_timer_egg = 0;
	m_timer_duplicate = 0;
}

void ScreenEggHatch::hold_counter(CurrencyType currency_type, double amount)
{
	if (amount > 0) m_held_counters.push_back(FlyoffManager::prep_currency_flyoffs(this, currency_type));
}

// ---- The sequence

engine::Routine ScreenEggHatch::egg_routine()
{
	ScopedLock lock = disable_input_scoped();
	co_await engine::next_frame;
	if (m_animation && m_animation_clip_egg) m_animation->play(m_animation_clip_egg->name());
	m_timer_egg = m_delay_egg;
	if (m_widget_egg_info) m_widget_egg_info->populate(m_egg_definition);
	co_await engine::next_frame;

	if (Statistics::get_num_eggs_hatched() > 1) lock.release(); // The very first hatch cannot be skipped.
	while (m_timer_egg > 0) {
		co_await engine::next_frame;
		m_timer_egg -= engine::Loop::current().time().delta;
	}
	if (m_is_duplicate)
		start_coroutine(duplicate_routine(), m_coroutine_duplicate);
	else
		start_coroutine(animal_routine(), m_coroutine_animal);
}

void ScreenEggHatch::show_animal()
{
	for (const engine::Ref<WidgetRarity>& stars : m_widgets_rarity_star)
		UIHelper::set_displayed(stars, stars && stars->Rarity() == m_animal->Rarity());
	if (m_widget_animal_info) m_widget_animal_info->populate(m_animal);
	UIHelper::set_profit_per_minute(m_label_profit_per_minute, CurrencyType::Soft,
	                                m_animal->ProfitPerSecond() * 60, 0);
}

engine::Routine ScreenEggHatch::animal_routine()
{
	show_animal();
	while (m_widget_animal_info && m_widget_animal_info->IsLoading()) co_await engine::next_frame;

	if (m_tween_controller_animal) m_tween_controller_animal->play();
	UIHelper::set_displayed(m_display_profit, true);
	SoundManager::play_sound(SoundType::UIAnimalReveal, 0, 1);
	if (m_widget_animal_info) m_widget_animal_info->play_animation(AnimationType::Celebrate);
	start_coroutine(flyoffs_routine(), m_coroutine_flyoffs);
	co_await engine::RoutineHandle(m_coroutine_flyoffs);

	const bool is_at_home = m_animal->HabitatType() == HabitatManager::ActiveHabitatType();
	show_way_out(is_at_home ? m_tween_label_dismiss : m_tween_button_container);
	co_await engine::after(m_delay_dismiss);
	dismiss(UISource::ScreenEggHatchAutoDismiss);
}

void ScreenEggHatch::show_duplicate()
{
	UIHelper::set_displayed(m_widget_animal_info, false);
	UIHelper::set_displayed(m_widgets_rarity_star, false);
	UIHelper::set_value(m_label_treat, CurrencyType::Treat, m_amount_treat, 1);
	m_pull_currency_treat = true;
	m_timer_duplicate = m_delay_duplicate;
	if (m_tween_controller_duplicate) m_tween_controller_duplicate->play();
	if (HUD::Top()) HUD::Top()->refresh();
}

engine::Routine ScreenEggHatch::duplicate_routine()
{
	show_duplicate();
	while (m_timer_duplicate > 0) {
		co_await engine::next_frame;
		m_timer_duplicate -= engine::Loop::current().time().delta;
	}
	if (m_animation && m_animation_clip_duplicate) m_animation->play(m_animation_clip_duplicate->name());
	start_coroutine(flyoffs_routine(), m_coroutine_flyoffs);
	co_await engine::RoutineHandle(m_coroutine_flyoffs);

	show_way_out(m_tween_label_dismiss);
	co_await engine::after(m_delay_dismiss);
	dismiss(UISource::ScreenEggHatchAutoDismiss);
}

engine::Routine ScreenEggHatch::flyoffs_routine()
{
	co_await engine::after(m_delay_flyoffs);
	if (m_amount_festival > 0) {
		if (m_widget_festival_display)
			m_widget_festival_display->populate(StringHelper::to_string(m_amount_festival));
		co_await engine::next_frame; // The display has its place in the row only then.
		FlyoffManager::show_flyoffs(this, CurrencyType::Festival, m_amount_festival, DELAY_FLYOFFS_FESTIVAL,
		                            m_flyoff_origin_festival, /*show_text=*/true,
		                            /*add_duration_text=*/false);
	}
	if (m_amount_treat > 0)
		FlyoffManager::show_flyoffs(this, CurrencyType::Treat, m_amount_treat, m_flyoff_origin_treat,
		                            /*show_text=*/true, /*add_duration_text=*/false);
}

void ScreenEggHatch::show_way_out(engine::Ref<engine::Tween> tween)
{
	UIHelper::set_displayed(tween, true);
	UIHelper::play(tween);
	pause_input();
}

// ---- Taps

void ScreenEggHatch::on_click()
{
	if (m_timer_duplicate > 0) {
		if (m_tween_controller_duplicate) m_tween_controller_duplicate->skip();
		m_timer_duplicate = 0;
	}
	if (m_timer_egg > 0) {
		if (m_animation && m_animation_clip_egg)
			if (engine::AnimationState* const state = m_animation->state(m_animation_clip_egg->name()))
				state->set_normalized_time(1);
		SoundManager::stop_sound(SoundType::EventEggHatch); // Its cracks are timed to the clip.
		m_timer_egg = 0;
	}
}

void ScreenEggHatch::on_habitat_click()
{
	if (!m_animal) return;
	HabitatManager::set_active_habitat(m_animal->HabitatType());
	ScreenManager::go_back_to<ScreenHabitat>({UISource::ScreenEggHatchButtonHabitat});
}

void ScreenEggHatch::add_listeners()
{
	ScreenBase::add_listeners();
	listen<&ScreenEggHatch::on_world_object_animal_click_listener>(
	    WorldObjectAnimal::on_world_object_animal_click_event);
}

void ScreenEggHatch::on_world_object_animal_click_listener()
{
	if (!IsInputDisabled()) on_click();
}

// ---- Leaving

void ScreenEggHatch::on_dismiss_start()
{
	ScreenBase::on_dismiss_start();
	leave();
}

void ScreenEggHatch::on_tombstone()
{
	ScreenBase::on_tombstone();
	leave();
}

void ScreenEggHatch::leave()
{
	m_egg.reset();
	m_animal.reset();
	UIHelper::unpause(std::exchange(m_held_counters, {}), this);
	SoundManager::stop_sound(SoundType::EventEggHatch);
	if (!SoundManager::is_playing(SoundType::MusicMap)) play_music(SoundType::MusicMap);
}

} // namespace game
