// The states through which the gacha screen presents a spin. Each routine ends by starting the next.
#include "engine/core/loop.h"
#include "engine/motion/tween.h"
#include "engine/ui/particle_system.h"
#include "framework/runtime/numbers/random_helper.h"
#include "game/animals/animal_definition.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/ui_source.h"
#include "game/events/gacha/animal_gacha_entry.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/events/gacha/ui/widget_animal_gacha_polaroid.h"
#include "game/events/gacha/ui/widget_product_animal_gacha.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/collection/animal_reveal.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_fading.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_rarity.h"

#include <algorithm>
#include <limits>

namespace game {

using engine::next_frame;
using engine::Pose;
using hadrix::RandomHelper;

static constexpr float ENDLESS = std::numeric_limits<float>::max();
static constexpr float MUSIC_DELAY = 1; // seconds in which the previous music fades
static constexpr int32_t SPINS_BEFORE_INFO_BUTTON = 2;

// The cards always face the player, so only position and scale change.
static void move_between(SceneNode node, const Pose& from, const Pose& to, float t)
{
	if (node)
		node->set_local({lerp(from.position, to.position, t), to.rotation, lerp(from.scale, to.scale, t)});
}

static void play_at(const engine::Ref<engine::ParticleSystem>& effect, SceneNode place)
{
	if (!effect) return;
	if (place) effect->object().set_world_position(place->world_position());
	effect->play();
}

// ---- Running the states

void ScreenAnimalGacha::start_sequence(engine::Routine routine, bool is_input_locked)
{
	const engine::RoutineHandle previous = std::exchange(m_coroutine_locking, {});
	HUD::enable_input(this, previous);
	enable_input(this, previous);
	start_coroutine(std::move(routine), m_coroutine_sequence);
	if (!is_input_locked) return;
	m_coroutine_locking = m_coroutine_sequence;
	HUD::disable_input(this, m_coroutine_locking);
	disable_input(this, m_coroutine_locking);
}

void ScreenAnimalGacha::state_begin(State state, float duration, float offset)
{
	m_state_timer.begin(duration, offset);
	m_is_screen_tapped = false;
	m_state = state;
}

float ScreenAnimalGacha::tick() { return std::clamp(m_state_timer.tick(), 0.f, 1.f); }

void ScreenAnimalGacha::begin_spin(TierType tier_type)
{
	start_sequence(zoom_in_routine(tier_type), /*is_input_locked=*/true);
}

void ScreenAnimalGacha::collect(TierType tier_type)
{
	start_sequence(collect_routine(tier_type), /*is_input_locked=*/true);
}

engine::Routine ScreenAnimalGacha::showcase_routine()
{
	state_begin(State::Showcase, ENDLESS, 0);
	for (;;) {
		co_await next_frame;
		turn_showcase_to(m_showcase_yaw +
		                 m_showcase_spin_degrees_per_s * engine::Loop::current().time().delta);
		cycle(/*populate=*/true);
	}
}

// ---- Spinning

float ScreenAnimalGacha::roll_near_miss_offset() const
{
	const float half_chance = AnimalGachaManager::NearMissChance() * 0.5f;
	const float roll = RandomHelper::random_percent();
	const float place = roll < half_chance       ? RandomHelper::random(-1.f, -0.9f)
	                    : roll < 1 - half_chance ? RandomHelper::random(-0.9f, 0.9f)
	                                             : RandomHelper::random(0.9f, 1.f);
	return place * m_polaroid_half_arc_length * m_near_miss_adjustment;
}

ScreenAnimalGacha::SpinData ScreenAnimalGacha::prepare_spin(TierType tier_type)
{
	SpinData spin;
	spin.EntryCenter = AnimalGachaManager::SelectedEntry;
	spin.Entries = set_showcase_tier(tier_type);
	spin.SelectedIndex = std::max(0, AnimalGachaManager::get_random_showcase_index(
	                                     tier_type, spin.EntryCenter, spin.EntryLeft, spin.EntryRight));
	spin.NearMissOffset = roll_near_miss_offset();
	int32_t index_offset = 0;
	spin.SpinDegrees = calculate_spin_degrees(m_spin_cycles, spin.NearMissOffset, index_offset);
	UIHelper::play(m_tween_populate_polaroids_mask);
	populate_showcase(spin.SelectedIndex - index_offset - m_spin_cycles);
	set_background(tier_type);

	if (m_widget_animal_info) m_widget_animal_info->populate(AnimalGachaManager::AwardedAnimal);
	UIHelper::set_displayed(m_display_duplicate, !AnimalGachaManager::AwardedAnimal);
	populate_products(tier_type);
	UIHelper::set_displayed(m_widget_button_info,
	                        AnimalGachaManager::AwardedAnimal &&
	                            Statistics::get_num_gacha_spins() > SPINS_BEFORE_INFO_BUTTON);

	FlyoffManager::prep_currency_flyoffs(this, CurrencyType::Treat);
	FlyoffManager::prep_currency_flyoffs(this, CurrencyType::XP);
	if (get_currency_festival(tier_type) > 0)
		FlyoffManager::prep_currency_flyoffs(this, CurrencyType::Festival);
	if (HUD::Bottom()) HUD::Bottom()->dismiss(UISource::ScreenAnimalGachaPrepareSpin);
	set_premium_pulled(false);
	return spin;
}

engine::Routine ScreenAnimalGacha::zoom_in_routine(TierType tier_type)
{
	state_begin(State::ZoomIn, m_zoom_in_duration, 0);
	SoundManager::stop_music(/*fade_out=*/true);
	if (tier_type == TierType::Silver || tier_type == TierType::Bronze)
		SoundManager::play_music(tier_type == TierType::Silver ? SoundType::MusicGachaSilver
		                                                       : SoundType::MusicGachaBronze,
		                         /*fade_in=*/true, MUSIC_DELAY, /*loop=*/true);
	set_showcase_active(false, m_spin_fade_duration);
	const SpinData spin = prepare_spin(tier_type);
	do {
		co_await next_frame;
		set_zoom(tick());
	} while (!m_state_timer.IsDone());
	start_sequence(spin_routine(spin, m_state_timer.TimeRemaining()), /*is_input_locked=*/false);
}

engine::Routine ScreenAnimalGacha::spin_routine(SpinData spin, float offset)
{
	state_begin(State::Spin, m_spin_duration, offset);
	for (const Polaroid& polaroid : m_polaroids) fill(polaroid.get(), /*populate=*/false);
	SoundManager::play_sound(SoundType::EventAnimalGachaSpin);
	UIHelper::play(m_tweens_arrow);
	const double yaw_start = m_showcase_yaw;
	do {
		co_await next_frame;
		if (m_is_screen_tapped) {
			skip_spin(spin);
		} else {
			turn_showcase_to(yaw_start + spin.SpinDegrees * m_spin_curve.evaluate(tick()));
			cycle(/*populate=*/true);
		}
		UIHelper::fade(m_showcase, m_spin_alpha_curve.evaluate(m_state_timer.t()), 0);
	} while (!m_state_timer.IsDone());
	while (cycle(/*populate=*/true)) {} // slow frames leave cards waiting, perhaps the winning one
	start_sequence(tap_to_reveal_routine(spin, m_state_timer.TimeRemaining()), /*is_input_locked=*/false);
}

void ScreenAnimalGacha::skip_spin(const SpinData& spin)
{
	m_state_timer.process_skip(true);
	while (cycle(/*populate=*/false)) {} // cards that slow frames have left waiting
	int32_t index_offset = 0;
	turn_showcase_to(m_showcase_yaw + calculate_spin_degrees(0, spin.NearMissOffset, index_offset));
	const int32_t num_recycled = cycle(/*populate=*/false) ? 1 : 0;
	populate_showcase(spin.SelectedIndex + num_recycled - index_offset);
}

// ---- Revealing

// Returns the upper right corner of the card, in the world.
static engine::Vec3 corner_of(const engine::SceneObject& card)
{
	const engine::Ref<engine::UIWidget> widget = card.in_children<engine::UIWidget>();
	return card.world().apply(widget ? engine::Vec3{widget->size() / 2} : engine::Vec3{});
}

engine::Routine ScreenAnimalGacha::tap_to_reveal_routine(SpinData spin, float offset)
{
	state_begin(State::TapToReveal, m_tap_to_reveal_timeout, offset);
	SoundManager::duck_music();
	SoundManager::stop_sound(SoundType::EventAnimalGachaSpin);
	SoundManager::play_sound(SoundType::EventAnimalGachaTapToReveal);
	Polaroid left, right;
	m_polaroid_center = get_center_polaroid(left, right);
	if (left && spin.EntryLeft) left->develop(spin.EntryLeft->Definition());
	if (right && spin.EntryRight) right->develop(spin.EntryRight->Definition());

	const Node card = SceneNode(m_polaroid_center).get();
	const Node pulse = SceneNode(m_tween_source_tap_to_reveal_pulse).get();
	if (card) m_polaroid_pose_resting = card->local();
	play_at(m_fx_tap_to_reveal_glow, card);
	UIHelper::play(m_tweens_tap_to_reveal);
	UIHelper::play(m_tween_source_tap_to_reveal_pulse);
	UIHelper::fade(m_display_tap_prompt, 1, FADE_DURATION, m_tap_to_reveal_prompt_threshold);
	if (card && m_display_tap_prompt) m_display_tap_prompt->set_world_position(corner_of(*card));
	do {
		co_await next_frame;
		tick();
		if (m_is_screen_tapped) m_state_timer.process_skip(true);
		if (card && pulse) card->set_scale(m_polaroid_pose_resting.scale * pulse->scale());
	} while (!m_state_timer.IsDone());

	UIHelper::stop({m_fx_tap_to_reveal_glow}, /*clear=*/false);
	UIHelper::play(m_tweens_tap_to_reveal, /*forward=*/false);
	UIHelper::reset(m_tween_source_tap_to_reveal_pulse, /*is_relative=*/false);
	UIHelper::fade(m_display_tap_prompt, 0, FADE_DURATION);
	start_sequence(reveal_routine(m_state_timer.TimeRemaining()), /*is_input_locked=*/false);
}

engine::Routine ScreenAnimalGacha::reveal_routine(float offset)
{
	state_begin(State::Reveal, m_reveal_duration, offset);
	Pose start;
	if (m_polaroid_center) {
		UIHelper::set_parent(m_polaroid_center, m_attach_point_revealed);
		start = m_polaroid_center->object().local();
		m_polaroid_center->hide_rarity(FADE_DURATION);
		m_polaroid_center->hide_clothespins(FADE_DURATION);
		m_polaroid_center->set_shade(0);
	}
	UIHelper::play(m_tweens_arrow, /*forward=*/false);
	do {
		co_await next_frame;
		move_between(m_polaroid_center, start, {{}, {}, {m_reveal_scale, m_reveal_scale, 1}}, tick());
	} while (!m_state_timer.IsDone());

	state_begin(State::Revealed, ENDLESS, m_state_timer.TimeRemaining());
	show_revealed();
	co_await engine::after(show_flyoffs(m_showcase_tier_type));
}

void ScreenAnimalGacha::show_revealed()
{
	const Ptr<AnimalDefinition> definition = AnimalGachaManager::SelectedDefinition();
	UIHelper::set_displayed(m_display_animal_reveal, true);
	if (m_polaroid_center) m_polaroid_center->develop(definition);
	AnimalReveal::show_rarity(m_widgets_star_rarity, Rarity::Invalid); // so that the same stars arrive anew
	AnimalReveal::show_rarity(m_widgets_star_rarity, definition ? definition->Rarity() : Rarity::Invalid);

	play_at(m_fx_reveal_glow, m_polaroid_center);
	UIHelper::play(m_tweens_reveal);
	const float delay_buttons = UIHelper::get_duration(m_tweens_revealed);
	if (m_tween_spin_again) m_tween_spin_again->set_delay(delay_buttons);
	UIHelper::play(m_tweens_revealed);
	UIHelper::play(m_tween_spin_again);
	pause_input(delay_buttons);

	SoundManager::stop_sound(SoundType::EventAnimalGachaTapToReveal);
	SoundManager::play_sound(SoundType::EventAnimalGachaReveal);
	SoundManager::play_sound(SoundType::EventParticleBurst);
	UIHelper::play({m_fx_revealed_burst});
	set_premium_pulled(true);
}

// Returns the seconds until the last fly-off has landed.
float ScreenAnimalGacha::show_flyoffs(TierType tier_type)
{
	float delay = 0;
	if (const double xp = std::exchange(m_xp_acquired, 0); xp > 0)
		delay = FlyoffManager::show_flyoffs(this, CurrencyType::XP, xp, m_attach_point_revealed,
		                                    /*show_text=*/true,
		                                    /*add_duration_text=*/false);
	if (const double festival = get_currency_festival(tier_type); festival > 0)
		delay += FlyoffManager::show_flyoffs(this, CurrencyType::Festival, festival, delay, this,
		                                     /*show_text=*/true,
		                                     /*add_duration_text=*/false);
	return delay;
}

// ---- Collecting

void ScreenAnimalGacha::reset_collect_tweens()
{
	UIHelper::set_displayed(m_tweens_collect, false);
	UIHelper::reset(m_tweens_collect, /*is_relative=*/false);
}

engine::Routine ScreenAnimalGacha::collect_routine(TierType tier_type)
{
	state_begin(State::Collect, UIHelper::get_duration(m_tweens_collect), 0);
	SoundManager::stop_sound(SoundType::EventAnimalGachaReveal);
	SoundManager::play_sound_acquired(AnimalGachaManager::AwardedAnimal);
	SoundManager::play_sound(SoundType::EventAnimalGachaCollect);
	UIHelper::set_displayed(m_tweens_collect, true);
	UIHelper::play(m_tweens_collect);
	do co_await next_frame;
	while (tick() < 1);
	start_sequence(collected_routine(tier_type, m_state_timer.TimeRemaining()), /*is_input_locked=*/true);
}

engine::Routine ScreenAnimalGacha::collected_routine(TierType tier_type, float offset)
{
	state_begin(State::Collected, m_collected_timeout, offset);
	UIHelper::play({m_fx_collected_burst});
	do co_await next_frame;
	while (tick() < 1);
	if (tier_type == TierType::Invalid) {
		start_sequence(zoom_out_routine(m_state_timer.TimeRemaining()), /*is_input_locked=*/true);
		co_return;
	}

	SoundManager::lift_music();
	reset_collect_tweens();
	UIHelper::stop({m_fx_reveal_glow}, /*clear=*/false);
	UIHelper::set_parent(m_polaroid_center, m_showcase);
	place_polaroids();
	for (const Tweens& tweens : {m_tweens_reveal, m_tweens_revealed, Tweens{m_tween_spin_again}})
		UIHelper::reset(tweens, /*is_relative=*/false);
	start_sequence(spin_routine(prepare_spin(tier_type), m_state_timer.TimeRemaining()),
	               /*is_input_locked=*/false);
}

engine::Routine ScreenAnimalGacha::zoom_out_routine(float offset)
{
	state_begin(State::ZoomOut, m_zoom_out_duration, offset);
	SoundManager::stop_music(/*fade_out=*/true);
	SoundManager::play_music(SoundType::MusicMap, /*fade_in=*/true, MUSIC_DELAY, /*loop=*/true);
	UIHelper::stop({m_fx_reveal_glow}, /*clear=*/false);
	UIHelper::set_parent(m_polaroid_center, m_showcase);
	const Pose start = m_polaroid_center ? m_polaroid_center->object().local() : Pose{};
	reset_collect_tweens();
	UIHelper::play(m_tweens_reveal, /*forward=*/false);
	UIHelper::play(m_tweens_revealed, /*forward=*/false);
	if (m_tween_spin_again) m_tween_spin_again->set_delay(0);
	UIHelper::play(m_tween_spin_again, /*forward=*/false);
	do {
		co_await next_frame;
		const float t = tick();
		set_zoom(1 - t);
		move_between(m_polaroid_center, start, m_polaroid_pose_resting, t);
	} while (!m_state_timer.IsDone());

	UIHelper::play(m_tween_populate_polaroids_mask);
	populate_showcase(TierType::Silver, 0);
	set_background(TierType::Invalid);
	if (HUD::Bottom()) HUD::Bottom()->show({UISource::ScreenAnimalGachaZoomOut});
	set_premium_pulled(false);
	set_showcase_active(true, m_spin_fade_duration);
	for (const auto& widget : {m_widget_product_gacha_bronze, m_widget_product_gacha_silver})
		if (widget) widget->refresh_buttons();
	start_sequence(showcase_routine(), /*is_input_locked=*/false);
}

} // namespace game
