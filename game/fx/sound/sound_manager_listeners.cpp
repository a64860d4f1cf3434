// The game events that the sound manager answers by itself.
#include "framework/services/session/session_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/products/real_money/product_token_fortune_wheel.h"
#include "game/shop/products/rewards/product_reward_bundle.h"

namespace game {

using enum SoundType;

// Each sound type yields its own function, because `listen` takes its handler as a template
// argument and leaves no room for a sound chosen at run time. The sound starts with the defaults
// of `play_sound`, a delay of 0 and a pitch of 1.
template<SoundType TYPE> static void play() { SoundManager::play_sound(TYPE); }

// Shared by the shop events below, so a different purchase sound needs a change in this one place.
static void play_purchase() { play<EventProductPurchase>(); }

// Only the egg decides whether the sound plays. The animal and the flag are there to match the
// event's signature.
static void on_egg_hatched_listener(const Ptr<Egg>& egg, const Ptr<Animal>&, bool)
{
	// An event that carries no egg stays silent.
	if (egg) play<EventEggHatch>();
}

static void on_egg_incubation_listener(const Ptr<Egg>& egg)
{
	if (egg) play<EventEggIncubation>();
}

// Ties each event to a handler whose signature suits it. An event without a line here gets no
// sound from this method.
void SoundManager::add_listeners()
{
	using hadrix::SessionManager;
	// Clears earlier registrations first. Otherwise a second call could leave two of each
	// listener, and one purchase would ask for its sound twice.
	remove_listeners();

	// Keep these two together: they call `toggle_world_sounds` with opposite flags, so without the
	// second one the sounds paused by the first would not be resumed by it.
	listen<&on_main_pause_listener>(Main::on_main_pause_event);
	listen<&on_main_unpause_listener>(Main::on_main_unpause_event);
	// The application's own pause is separate from the pause of the game above and has its own
	// pair of handlers.
	listen<&on_application_pause_listener>(SessionManager::OnApplicationPauseEvent());
	listen<&on_application_resume_listener>(SessionManager::OnApplicationResumeEvent());

	// Where an event maps straight to one sound, the template argument names it and no handler has
	// to be written.
	listen<&play<EventBoardObjectSwap>>(BoardManager::on_board_objects_swapped_event);
	listen<&play<UICandyDrag>>(WidgetCandy::on_widget_candy_drag_drop_start_event);
	listen<&play<UIAnimalDrag>>(WorldObjectAnimal::on_world_object_animal_drag_drop_start_event);
	// The two egg events go through handlers of their own because they check the egg before
	// playing.
	listen<&on_egg_hatched_listener>(Egg::on_egg_hatched_event);
	listen<&on_egg_incubation_listener>(Egg::on_egg_incubation_event);
	listen<&play<EventLuckyCollect>>(LuckyEventManager::on_lucky_event_claimed_event);

	// Buying premium currency has a reward sound of its own, unlike the products below, which
	// share one.
	listen<&play<EventReward_03>>(ProductCurrencyPremium::on_product_currency_premium_purchased_event);
	listen<&play_purchase>(ProductAnimal::on_product_animal_purchased_event);
	listen<&play_purchase>(ProductAnimalEvolve::on_product_animal_evolve_purchased_event);
	listen<&play_purchase>(ProductAnimalGacha::on_product_animal_gacha_purchased_event);
	listen<&play_purchase>(ProductTokenGacha::on_product_token_gacha_purchased_event);
	listen<&play_purchase>(ProductCandy::on_product_candy_purchased_event);
	listen<&play_purchase>(ProductCurrencySoft::on_product_currency_soft_purchased_event);
	listen<&play_purchase>(ProductCurrencySoftExchange::on_product_currency_soft_exchange_purchased_event);
	listen<&play_purchase>(ProductCurrencyTreat::on_product_currency_treat_purchased_event);
	listen<&play_purchase>(ProductEgg::on_product_egg_purchased_event);
	listen<&play_purchase>(ProductEggAccelerate::on_product_egg_accelerate_purchased_event);
	listen<&play_purchase>(ProductFestivalRewardBundle::on_product_festival_reward_bundle_purchased_event);
	listen<&play_purchase>(ProductRewardBundle::on_product_reward_bundle_purchased_event);
	listen<&play_purchase>(ProductSubscription::on_product_subscription_purchased_event);
	listen<&play_purchase>(ProductTokenFortuneWheel::on_product_token_fortune_wheel_purchased_event);
	listen<&play_purchase>(ProductWelcomeBack::on_product_welcome_back_double_purchased_event);
}

} // namespace game
