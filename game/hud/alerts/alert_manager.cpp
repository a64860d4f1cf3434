#include "game/hud/alerts/alert_manager.h"

#include "game/app/main.h"
#include "game/enums/tier_type.h"
#include "game/events/festival/festival_manager.h"
#include "game/util/enum_helper.h"

#include <algorithm>

namespace game {

static constexpr double DEFAULT_COOLDOWN = 31'536'000; // seconds: 365 days

void AlertManager::setup()
{
	add_listeners();
	for (const auto& member : engine::members_of<AlertType>()) {
		const auto type = AlertType(member.value);
		s_is_suppressed_session[type] = false;
		s_cooldowns_suppress[type] = DEFAULT_COOLDOWN;
		s_alerts[type] = 0;
	}
	s_cooldowns_suppress[AlertType::ProductPack] = std::max(0.0, Data()->m_cooldown_suppress_product_pack);
	s_cooldowns_suppress[AlertType::TapjoyIncent] = std::max(0.0, Data()->m_cooldown_suppress_tapjoy_incent);
	s_cooldowns_suppress[AlertType::VideoIncent] = std::max(0.0, Data()->m_cooldown_suppress_video_incent);
	s_is_suppressed_reward.clear();
}

void AlertManager::refresh()
{
	update_alerts();
	if (FestivalManager::FeatureState() == FeatureState::Active) set_active(AlertType::Festival, 1);
	start_coroutine(poll_coroutine(), s_coroutine_poll);
}

void AlertManager::update_alerts()
{
	update_achievements();
	update_animal_gacha();
	update_facebook();
	update_festival();
	update_fortune_wheel();
	update_offerwall_points();
	update_products();
	update_profit_boost();
	update_quest();
	update_queue_candy();
	update_queue_egg();
	update_reward();
	update_tapjoy_incent();
	update_video_event();
	update_video_incent();
	update_vip();
}

engine::Routine AlertManager::poll_coroutine()
{
	static constexpr void (*UPDATES[])() = {update_animal_gacha,  update_facebook,
	                                        update_fortune_wheel, update_offerwall_points,
	                                        update_products,      update_tapjoy_incent,
	                                        update_tournament,    update_video_event,
	                                        update_video_incent,  update_vip};
	while (true) {
		do co_await WAIT_FOR_POLL;
		while (Main::IsPaused());
		for (const auto update : UPDATES) {
			co_await WAIT_FOR_POLL;
			update();
		}
	}
}

// ---- Counts

void AlertManager::set_active(AlertType type, int32_t count)
{
	if (type == AlertType::Invalid) return;
	if (is_suppressed(type)) count = 0;
	if (std::exchange(s_alerts[type], count) != count) on_alert_active_event(type, count);
}

int32_t AlertManager::get_num_active(AlertType type)
{
	const auto at = s_alerts.find(type);
	return at == s_alerts.end() ? 0 : at->second;
}

AlertType AlertManager::get_active(const AlertTypes& types)
{
	const auto at = std::ranges::find_if(types, [](AlertType type) { return is_active(type); });
	return at == types.end() ? AlertType::Invalid : *at;
}

// ---- Suppression

SavedTime AlertManager::suppression_end(AlertType type)
{
	return {EnumHelper::get_save_key(s_save_keys_time_end_suppress, type, SAVE_KEY_TIME_END_SUPPRESS),
	        within(s_cooldowns_suppress[type])};
}

void AlertManager::suppress(AlertType type, SuppressionType suppression)
{
	if (type == AlertType::Invalid) return;
	if (suppression == SuppressionType::Session) s_is_suppressed_session[type] = true;
	if (suppression == SuppressionType::Cooldown)
		suppression_end(type) = Main::CurrentTime() + s_cooldowns_suppress[type];
	set_active(type, 0);
}

void AlertManager::suppress(const AlertTypes& types, SuppressionType suppression)
{
	for (const AlertType type : types) suppress(type, suppression);
}

void AlertManager::release(AlertType type, SuppressionType suppression)
{
	if (suppression == SuppressionType::Session) s_is_suppressed_session[type] = false;
	if (suppression == SuppressionType::Cooldown) suppression_end(type) = 0;
}

bool AlertManager::is_suppressed(AlertType type)
{
	return s_is_suppressed_session[type] || is_on_cooldown(type);
}

double AlertManager::get_suppress_seconds_remaining(AlertType type)
{
	return std::max(0.0, suppression_end(type) - Main::CurrentTime());
}

void AlertManager::set_reward_suppressed(TierType tier_type, bool is_suppressed)
{
	s_is_suppressed_reward[tier_type] = is_suppressed;
}

bool AlertManager::is_reward_suppressed(TierType tier_type) { return s_is_suppressed_reward[tier_type]; }

} // namespace game
