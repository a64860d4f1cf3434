#include "game/economy/ui/widget_currency_delta.h"

#include "engine/ui/label.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/currency_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/reward_kinds.h"
#include "game/text/number_texts.h"
#include "game/text/sprite_helper.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/widgets/widget_image.h"
#include "game/util/time_helper.h"

namespace game {

CurrencyType WidgetCurrencyDelta::CurrencyType() const
{
	return m_currency_delta ? m_currency_delta->CurrencyType() : game::CurrencyType::Invalid;
}

void WidgetCurrencyDelta::populate(game::CurrencyType type, double amount)
{
	populate(CurrencyDelta(type, amount, CurrencySource::Invalid));
}

void WidgetCurrencyDelta::populate(const Ptr<RewardCurrency>& reward)
{
	populate(reward ? std::optional(reward->CurrencyDelta()) : std::nullopt);
}

void WidgetCurrencyDelta::populate(const Ptr<RewardDefinitionCurrency>& definition)
{
	populate(definition ? std::optional(RewardCurrency::build_currency(definition)) : std::nullopt);
}

void WidgetCurrencyDelta::populate(const std::optional<CurrencyDelta>& delta, bool has_vip)
{
	m_currency_delta = delta;
	const game::CurrencyType type = CurrencyType();
	if (type == game::CurrencyType::Invalid) return dismiss();

	std::optional<double> seconds;
	if (delta->IsCurrencySoft() && m_convert_to_time)
		seconds = Amount() / std::max(1.0, ProfitManager::get_max_profit_per_second_no_timed_bonus(type));
	if (m_widget_image) {
		const std::string sprite = seconds ? SpriteHelper::get_sprite_name_currency_soft(*seconds)
		                                   : SpriteHelper::get_sprite_name(type);
		UIHelper::set_displayed(m_widget_image, m_widget_image->set_sprite(sprite));
	}
	UIHelper::set_displayed(m_display_currency_festival, type == game::CurrencyType::Festival);
	update_labels(has_vip, seconds);
	show();
}

void WidgetCurrencyDelta::update_labels(bool has_vip, std::optional<double> seconds_of_profit)
{
	const std::string number = Amount() >= 1 ? StringHelper::to_string(Amount()) : "";
	std::string text = number;
	if (seconds_of_profit)
		text = StringHelper::build_currency_soft_time_span(*seconds_of_profit);
	else if (Amount() >= 1 && (m_show_name || m_currency_delta->IsCurrencySoft()))
		text = StringHelper::build_string(m_currency_delta, /*sign=*/0);
	UIHelper::set_value(m_label_amount, text);
	UIHelper::set_value(m_label_vip, number);
	// After the texts, because setting a text activates its label.
	UIHelper::set_displayed(m_label_vip, has_vip);
	UIHelper::set_displayed(m_label_amount, !m_label_vip || !has_vip);

	if (CurrencyType() == game::CurrencyType::VIPTime)
		UIHelper::set_timer(m_label_timer, Amount() * TimeHelper::SECONDS_IN_HOURS_01);
}

float WidgetCurrencyDelta::show_flyoffs(engine::Component* requester, float delay)
{
	if (!requester || !m_currency_delta) return 0;
	engine::SceneObject* const origin = m_flyoff_origin ? m_flyoff_origin.get() : &object();
	return FlyoffManager::show_flyoffs(requester, *m_currency_delta, delay, origin, /*show_text=*/true,
	                                   /*add_duration_text=*/false);
}

} // namespace game
