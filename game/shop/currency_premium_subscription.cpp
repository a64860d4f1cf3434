#include "game/shop/currency_premium_subscription.h"

#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/util/time_helper.h"

#include <cmath>

namespace game {

using Subscription = CurrencyPremiumSubscription;

static constexpr double DAY = TimeHelper::SECONDS_IN_DAYS_01;

bool Subscription::IsAvailable() { return PlayerManager::Level() < LEVEL_REQUIREMENT; }
bool Subscription::CanCollect() { return SecondsRemaining() >= 0 && SecondsUntilCollect() <= 0; }
double Subscription::SecondsRemaining() { return EndTime() - Main::CurrentTime(); }
double Subscription::DaysRemaining() { return std::floor(SecondsRemaining() / DAY); }
double Subscription::SecondsUntilCollect() { return CollectTime() - Main::CurrentTime(); }

double Subscription::AmountPerDay()
{
	return std::ceil(BASE_AMOUNT_DAILY + BASE_AMOUNT_DAILY * VIPManager::CoefficientCurrencyPremium());
}

void Subscription::start()
{
	if (SecondsRemaining() < 0) {
		s_end_time = Main::Midnight() + (NUM_DAYS - 1) * DAY; // today is the first day
		s_collect_time = Main::CurrentTime();
	} else
		s_end_time += NUM_DAYS * DAY;
	on_currency_premium_subscription_start_event();
}

void Subscription::collect()
{
	if (!CanCollect()) return;
	const double amount = AmountPerDay();
	s_amount_collected += amount;
	s_collected_days += 1;
	CurrencyManager::add_amount(CurrencyType::PremiumIAP, amount, CurrencySource::IAPSubscription);
	CurrencyManager::add_amount(CurrencyType::VIP, amount, CurrencySource::IAPSubscription);
	if (DaysRemaining() > 0) {
		s_collect_time = Main::Midnight();
		return;
	}
	s_end_time = 0;
	s_collect_time = 0;
	on_currency_premium_subscription_end_event();
}

} // namespace game
