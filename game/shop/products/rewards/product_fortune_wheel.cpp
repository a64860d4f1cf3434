#include "game/shop/products/rewards/product_fortune_wheel.h"

#include "game/app/main.h"
#include "game/rewards/reward_base.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"

namespace game {

void ProductFortuneWheel::setup()
{
	ProductStandard::setup();
	m_time_available.set_key(m_save_key_base + "TimeAvailable");
}

double ProductFortuneWheel::SecondsRemaining() const
{
	return IsTimed() ? TimeAvailable() - Main::CurrentTime() : 0;
}

void ProductFortuneWheel::set_cooldown()
{
	set_TimeAvailable(Main::Midnight());
	on_product_fortune_wheel_time_changed_event(*this);
}

bool ProductFortuneWheel::deliver(const Arguments&, Arguments& goods)
{
	const Ptr<RewardBase> reward = FortuneWheelManager::create_reward();
	if (!reward || !reward->claim()) return false;
	if (IsTimed()) set_cooldown();
	goods.emplace_back(reward);
	return true;
}

void ProductFortuneWheel::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                       const Arguments& arguments)
{
	on_product_fortune_wheel_purchased_event(*this, QuibHelper::get<RewardBase>(arguments), price,
	                                         get_purchase_type(arguments), source);
}

} // namespace game
