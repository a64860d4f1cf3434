#include "tests/support/ads.h"

#include "framework/ads/ad_system_core.h"
#include "platform/house_ads/house_card.h"
#include "platform/house_ads/house_clip.h"
#include "platform/house_ads/house_offerwall.h"
#include "tests/support/game_run.h"

#include <algorithm>
#include <doctest/doctest.h>

using hadrix::AdSystem;
using platform::Overlay;

static constexpr double SECONDS_TO_OPEN = 10;

template<class View> static View* showing() { return dynamic_cast<View*>(Overlay::newest()); }

// Also waits for the view to spring into place.
template<class View> static View& wait_for()
{
	run_until([] { return showing<View>() != nullptr; }, SECONDS_TO_OPEN);
	View& view = *showing<View>();
	run_for(0.5);
	return view;
}

static void click_close(Overlay& view, bool (*is_active)())
{
	Player::click(*view.object().find("Close"));
	run_until([&] { return !is_active(); }, 1);
}

void start_ads()
{
	go_online();
	run_until([] {
		return AdSystem::IsInitialized() &&
		       std::ranges::all_of(AdSystem::AdapterNames(), &AdSystem::is_adapter_initialized);
	});
	Player::step();
}

void use_ad_profile(const std::string& json) { AdSystem::Core().load_profile(/*name=*/json, json); }

bool is_video_showing() { return showing<platform::HouseClip>(); }
bool is_offerwall_showing() { return showing<platform::HouseOfferwall>(); }
bool is_interstitial_showing() { return showing<platform::HouseCard>(); }

void watch_video()
{
	wait_for<platform::HouseClip>();
	run_until([] { return !AdSystem::is_incent_video_active(); }, platform::HouseClip::SECONDS);
}

void close_video_early() { click_close(wait_for<platform::HouseClip>(), &AdSystem::is_incent_video_active); }
void close_interstitial() { click_close(wait_for<platform::HouseCard>(), &AdSystem::is_interstitial_active); }

int32_t complete_offers(int count)
{
	auto& wall = wait_for<platform::HouseOfferwall>();
	int32_t points = 0;
	for (const engine::Ref<platform::HouseOffer>& offer : wall.Offers()) {
		const engine::SceneObject& button = *offer->object().find("Button");
		if (count == 0 || !button.active_in_hierarchy()) continue;
		Player::click(button);
		REQUIRE_FALSE(button.active_in_hierarchy());
		points += offer->Points();
		--count;
	}
	click_close(wall, &AdSystem::is_offerwall_active);
	Player::step(3); // the balance is requested and spent
	return points;
}
