#include "game/economy/ui/widget_currency.h"

#include "engine/core/loop.h"
#include "engine/motion/tween.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/sprite.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rules/currency_rules.h"
#include "game/save/save_system.h"
#include "game/text/number_texts.h"
#include "game/text/sprite_helper.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_image.h"

#include <algorithm>
#include <cmath>

namespace game {

static const engine::FrameTime& frame_time() { return engine::Loop::current().time(); }

// ---- The currency

bool WidgetCurrency::IsCurrencyPremium() const { return EnumHelper::is_currency_premium(m_currency_type); }
bool WidgetCurrency::IsCurrencySoft() const { return EnumHelper::is_currency_soft(m_currency_type); }
bool WidgetCurrency::IsQuest() const { return EnumHelper::is_quest(m_currency_type); }
bool WidgetCurrency::IsTokenGacha() const { return EnumHelper::is_token_gacha(m_currency_type); }

double WidgetCurrency::get_amount() const
{
	return m_currency_type == game::CurrencyType::Invalid ? 0 : CurrencyManager::get_amount(m_currency_type);
}

void WidgetCurrency::change_currency_type(game::CurrencyType type)
{
	if (EnumHelper::is_currency_premium(type)) type = game::CurrencyType::Premium;
	if (type == m_currency_type) return;
	stop_routines();
	m_pull_delay = -1;
	if (m_mutex_pause) m_mutex_pause->clear();
	m_currency_type = type;
	if (m_widget_image) m_widget_image->set_sprite(SpriteHelper::get_sprite_name(type));
	reset_looks();
	remove_listeners();
	if (is_enabled()) add_listeners();
	restore_parent();
	update_display(/*is_immediate=*/true);
}

engine::SceneObject* WidgetCurrency::FlyoffDestination() const
{
	return m_flyoff_destination ? m_flyoff_destination.get() : &object();
}

// The authored place keeps the text off the counter. While a screen covers the HUD, that screen's main button
// is there, and the text would hide its words.
engine::SceneObject* WidgetCurrency::FlyoffTextOrigin() const
{
	const bool is_free = m_flyoff_text_origin && !ScreenManager::is_frame_covered();
	return is_free ? m_flyoff_text_origin.get() : &object();
}

// ---- The text

void WidgetCurrency::set_precision()
{
	const bool is_scientific = UIManager::NumberFormat() == NumberFormat::Scientific;
	m_current_precision = is_scientific ? m_precision_scientific : m_precision;
}

void WidgetCurrency::set_IsNameShowing(bool is_showing)
{
	if (std::exchange(m_show_resource_name, is_showing) != is_showing) update_text();
}

void WidgetCurrency::update_text()
{
	if (!IsUpdating()) m_value = m_goal = get_amount();
	show_value();
}

void WidgetCurrency::show_value()
{
	if (m_value == get_amount())
		UIHelper::set_displayed(m_display_max, CurrencyManager::is_amount_maxed(m_currency_type));
	update_progress_bar(m_value);
	if (m_currency_type == game::CurrencyType::XP || !m_label) return;

	const double quantity = std::trunc(m_value); // Balances are whole; only a running count has a fraction.
	std::string text = StringHelper::to_string(quantity, m_current_precision, m_trim_zeros);
	if (IsCurrencySoft())
		text = "$" + text;
	else if (m_show_resource_name)
		text = StringHelper::build_count(m_currency_type, quantity, text);
	m_label->set_text(std::move(text));
}

void WidgetCurrency::update_progress_bar(double progress, double total, bool is_max, bool is_percentage)
{
	if (is_max) {
		UIHelper::set_loc(m_label, "LABEL_MAXED_OUT");
		UIHelper::set_fill(m_progress_bar, 1, m_progress_bar_width_max);
		UIHelper::set_displayed(m_progress_bar, true);
		return;
	}
	if (total <= 0) return;
	const auto text = [&](double amount) {
		return StringHelper::to_string(amount, m_current_precision, m_trim_zeros);
	};
	if (is_percentage)
		UIHelper::set_percent(m_label, progress / total, /*sign=*/0, m_current_precision, m_trim_zeros);
	else
		UIHelper::set_value(m_label, text(progress) + " / " + text(total));
	UIHelper::set_fill(m_progress_bar, progress / total, m_progress_bar_width_max);
}

// ---- Counting

void WidgetCurrency::refresh()
{
	WidgetBase::refresh();
	if (!IsUpdating()) update_display(/*is_immediate=*/true);
}

void WidgetCurrency::update_display(bool is_immediate)
{
	if (IsPaused()) return;
	if (is_immediate || !is_enabled())
		update_immediate();
	else if (!IsUpdating())
		start_coroutine(update_routine(), m_coroutine_update);
}

void WidgetCurrency::update_immediate()
{
	m_coroutine_update.stop();
	update_text();
	stop_impact();
}

// A balance that changes while only the effects still play is counted by the same routine.
engine::Routine WidgetCurrency::update_routine()
{
	if (m_label) co_await engine::next_frame;
	for (;; co_await engine::next_frame) {
		if (m_value != get_amount()) {
			if (IsPaused()) continue;
			const bool is_reached = count_one_frame();
			update_text();
			if (!is_reached) {
				update_impact();
				continue;
			}
		}
		if (!IsImpactPlaying() || !update_impact()) break;
	}
	update_text();
	update_widgets();
	m_time_impact_end = m_time_particles_end = -1;
}

bool WidgetCurrency::count_one_frame()
{
	const double balance = m_goal = get_amount();
	const double rest = balance - m_value;
	const double step = std::max(REQUIRED_DELTA, std::abs(rest));
	const double distance = step * m_frame_delta * frame_time().delta;
	const double counted = m_value + std::copysign(distance, rest);
	const bool is_lost_in_rounding = distance > 0 && counted == m_value;
	const bool is_reached =
	    !m_label || step < m_frame_delta_threshold || distance >= std::abs(rest) || is_lost_in_rounding;
	m_value = is_reached ? balance : counted;
	return is_reached;
}

// ---- The pulse and the particles

bool WidgetCurrency::IsImpactPlaying() const
{
	return UIHelper::is_any_playing(m_impact_particles) || (m_tween_impact && m_tween_impact->is_playing());
}

bool WidgetCurrency::update_impact()
{
	const bool has_particles = update_impact_particles();
	return update_impact_tween() || has_particles;
}

bool WidgetCurrency::update_impact_particles()
{
	if (m_impact_particles.empty()) return false;
	const double now = frame_time().now;
	if (m_time_particles_end < 0 && !UIHelper::is_any_playing(m_impact_particles)) {
		m_time_particles_end = now + m_min_particle_time;
		UIHelper::play(m_impact_particles);
	} else if (m_time_particles_end >= 0 && now >= m_time_particles_end) {
		m_time_particles_end = -1;
		UIHelper::stop(m_impact_particles, /*clear=*/false);
	}
	return UIHelper::is_any_playing(m_impact_particles);
}

bool WidgetCurrency::update_impact_tween()
{
	if (!m_tween_impact) return false;
	const double now = frame_time().now;
	const bool is_flying = FlyoffManager::is_active(m_currency_type, FlyoffDepth::UI);
	if (m_time_impact_end < 0 && is_flying) m_time_impact_end = now + m_min_impact_time;

	if (now < m_time_impact_end || is_flying) {
		if (!m_tween_impact->is_playing()) UIHelper::play(m_tween_impact);
	} else if (m_tween_impact->is_playing()) {
		m_time_impact_end = -1;
		UIHelper::reset(m_tween_impact, /*is_relative=*/false);
	}
	return m_tween_impact->is_playing();
}

void WidgetCurrency::stop_impact()
{
	UIHelper::stop(m_impact_particles, /*clear=*/false);
	UIHelper::reset(m_tween_impact, /*is_relative=*/false);
	m_time_impact_end = m_time_particles_end = -1;
}

// ---- Pausing and lifting

Mutex& WidgetCurrency::MutexPause()
{
	if (!m_mutex_pause)
		m_mutex_pause = std::make_unique<Mutex>(this, [this](bool is_locked) { toggle_pause(is_locked); });
	return *m_mutex_pause;
}

void WidgetCurrency::pause(SceneNode requester, float pull_delay)
{
	m_pull_delay = std::max(pull_delay, m_pull_delay);
	MutexPause().latch(requester);
}

void WidgetCurrency::toggle_pause(bool is_locked)
{
	if (m_pull_delay >= 0) pull_to_foreground(m_pull_delay, /*disable_collision=*/true);
	if (!is_locked) return update_display(/*is_immediate=*/false);
	if (!IsUpdating()) return;
	// A count that stopped halfway would show a sum that the player never had. What was gained in this frame
	// is about to fly to the counter, and what was paid in it is gone.
	m_value = std::min(m_goal, get_amount());
	update_text();
}

bool WidgetCurrency::IsPulledToForeground() const
{
	return m_panel_foreground && object().parent() == &m_panel_foreground->object();
}

void WidgetCurrency::cache_transform_data()
{
	if (IsPulledToForeground()) return;
	m_home_parent = object().parent();
	m_home_position = object().position();
	m_home_index = object().sibling_index();
}

void WidgetCurrency::pull_to_foreground(float delay, bool disable_collision)
{
	if (!is_enabled()) return;
	wait_to_call([this, disable_collision] { pull_to_foreground(disable_collision); }, m_wait_to_pull, delay);
}

void WidgetCurrency::pull_to_foreground(bool /*disable_collision*/)
{
	m_pull_delay = -1;
	if (!m_panel_foreground || IsPulledToForeground()) return;
	cache_transform_data(); // The layout may have moved the counter since it woke.
	UIHelper::set_parent(this, m_panel_foreground);
	disable_input(SceneNode(this));
}

void WidgetCurrency::restore_parent()
{
	if (!m_home_parent) cache_transform_data();
	if (!m_home_parent || object().parent() == m_home_parent.get()) return;
	UIHelper::set_parent(this, m_home_parent);
	object().set_sibling_index(m_home_index);
	object().set_position(m_home_position);
	enable_input(SceneNode(this));
}

// ---- Life

void WidgetCurrency::reset_looks()
{
	stop_impact();
	UIHelper::set_value(m_label_name, StringHelper::build_plurality(m_currency_type, /*quantity=*/2));
}

void WidgetCurrency::on_wake()
{
	WidgetBase::on_wake();
	cache_transform_data();
	set_precision();
	if (m_label) m_label->set_equal_digits(true);
}

void WidgetCurrency::on_enable()
{
	WidgetBase::on_enable();
	set_precision(); // A hidden counter does not hear of a new number format.
	reset_looks();
}

void WidgetCurrency::on_disable()
{
	WidgetBase::on_disable();
	m_pull_delay = -1;
	if (m_mutex_pause) m_mutex_pause->clear();
}

void WidgetCurrency::on_show_start()
{
	WidgetBase::on_show_start();
	update_display(/*is_immediate=*/false);
}

void WidgetCurrency::on_dismiss_start()
{
	WidgetBase::on_dismiss_start();
	update_display(/*is_immediate=*/true);
}

void WidgetCurrency::add_listeners()
{
	WidgetBase::add_listeners();
	if (Currency::ChangeEvent* const event = Currency::changed_event(m_currency_type))
		listen<&WidgetCurrency::on_currency_changed_listener>(*event);
	listen<&WidgetCurrency::on_currency_patch_listener>(CurrencyManager::on_currency_patch_event);
	listen<&WidgetCurrency::on_number_format_changed_listener>(UIManager::on_number_format_changed_event);
	listen<&WidgetCurrency::refresh>(SaveSystem::on_save_system_load_finished_event);
}

void WidgetCurrency::on_number_format_changed_listener()
{
	set_precision();
	refresh();
}

} // namespace game
