#include "game/economy/ui/widget_currency.h"

#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/rules/currency_rules.h"
#include "game/save/save_system.h"
#include "game/text/number_texts.h"
#include "game/text/sprite_helper.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_image.h"

#include <algorithm>
#include <cmath>

namespace game {

Mutex& WidgetCurrency::MutexPause()
{
	if (!m_mutex_pause)
		m_mutex_pause = std::make_unique<Mutex>(this, [this](bool is_locked) {
			if (!is_locked && is_enabled()) update_display(false);
		});
	return *m_mutex_pause;
}

engine::SceneObject* WidgetCurrency::FlyoffDestination() const
{
	return m_flyoff_destination ? m_flyoff_destination.get() : &object();
}
engine::SceneObject* WidgetCurrency::FlyoffTextOrigin() const
{
	return m_flyoff_text_origin ? m_flyoff_text_origin.get() : &object();
}

void WidgetCurrency::change_currency_type(game::CurrencyType type)
{
	if (EnumHelper::is_currency_premium(type)) type = game::CurrencyType::Premium;
	if (type == m_currency_type) return;
	stop_routines();
	if (m_mutex_pause) m_mutex_pause->clear();
	m_currency_type = type;
	if (m_widget_image) m_widget_image->set_sprite(SpriteHelper::get_sprite_name(type));
	if (is_enabled()) add_listeners();
	update_display(true);
}

// ---- Counting

double WidgetCurrency::get_amount() const
{
	return m_currency_type == game::CurrencyType::Invalid ? 0 : CurrencyManager::get_amount(m_currency_type);
}

void WidgetCurrency::update_text(double quantity)
{
	if (!m_label) return;
	const bool is_scientific = UIManager::NumberFormat() == NumberFormat::Scientific;
	const std::string text =
	    StringHelper::to_string(quantity, is_scientific ? m_precision_scientific : m_precision, m_trim_zeros);
	m_label->set_text(m_currency_type == game::CurrencyType::Soft ? "$" + text : text);
}

void WidgetCurrency::update_immediate()
{
	m_coroutine_update.stop();
	m_value = get_amount();
	if (m_display_max) m_display_max->set_active(CurrencyManager::is_amount_maxed(m_currency_type));
	update_text(m_value);
}

void WidgetCurrency::update_display(bool is_immediate)
{
	if (IsPaused()) return;
	if (is_immediate || !is_enabled())
		update_immediate();
	else if (!IsUpdating())
		hadrix::CoroutineHelper::start_coroutine(this, update_routine(), m_coroutine_update);
}

engine::Routine WidgetCurrency::update_routine()
{
	// Placeholder: the pulse and the particles.
	for (;;) {
		co_await engine::next_frame;
		if (IsPaused()) continue;
		const double rest = get_amount() - m_value;
		const double speed = m_frame_delta * engine::Loop::current().time().delta;
		const double step = std::max(REQUIRED_DELTA, std::abs(rest));
		if (step < m_frame_delta_threshold || step * speed >= std::abs(rest)) break;
		m_value += std::copysign(step * speed, rest);
		update_text(std::trunc(m_value)); // parts that change in every frame can't be read
	}
	m_value = get_amount();
	if (m_display_max) m_display_max->set_active(CurrencyManager::is_amount_maxed(m_currency_type));
	update_text(m_value);
}

void WidgetCurrency::refresh()
{
	// Placeholder: the currency name, the progress bar and the lift to the foreground.
	WidgetBase::refresh();
	if (!IsUpdating()) update_display(true);
}

// ---- Life

void WidgetCurrency::on_enable()
{
	WidgetBase::on_enable();
	update_immediate();
}

void WidgetCurrency::on_show_start()
{
	WidgetBase::on_show_start();
	update_display(false);
}

void WidgetCurrency::on_disable()
{
	// Placeholder: the immediate update on dismissal.
	WidgetBase::on_disable();
	if (m_mutex_pause) m_mutex_pause->clear();
}

void WidgetCurrency::add_listeners()
{
	WidgetBase::add_listeners();
	if (Currency::ChangeEvent* const event = Currency::changed_event(m_currency_type))
		listen<&WidgetCurrency::on_currency_changed_listener>(*event);
	listen<&WidgetCurrency::on_currency_patch_listener>(CurrencyManager::on_currency_patch_event);
	listen<&WidgetCurrency::on_refresh_listener>(UIManager::on_number_format_changed_event);
	listen<&WidgetCurrency::on_refresh_listener>(SaveSystem::on_save_system_load_finished_event);
}

} // namespace game
