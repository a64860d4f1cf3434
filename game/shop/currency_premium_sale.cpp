#include "game/shop/currency_premium_sale.h"

#include "game/app/main.h"
#include "game/economy/player/player_manager.h"

namespace game {

void CurrencyPremiumSale::setup()
{
	listen<&check_requirements>(PlayerManager::on_player_level_changed_event);
	s_end_date = END_DATE;
	s_end_time = (s_end_date - Main::BASE_DATE).total_seconds();
	check_requirements();
	if (IsAvailable()) on_currency_premium_sale_start_event();
}

void CurrencyPremiumSale::check_requirements()
{
	s_are_requirements_met = PlayerManager::Level() >= LEVEL_REQUIREMENT &&
	                         Main::SecondsSinceInstall() >= SECONDS_NEW_USER_RESTRICTION;
}

double CurrencyPremiumSale::SecondsRemaining()
{
	return s_are_requirements_met ? s_end_time - Main::CurrentTime() : 0;
}

} // namespace game
