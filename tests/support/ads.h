// Helps tests play the adverts of the ad networks' stand-ins, by touch.
//
//	start_ads();
//	run_to_habitat();
//	Player::click(video_button);
//	watch_video();
#pragma once

#include "framework/ads/ad_system.h"
#include "platform/house_ads/ad_faults.h"

#include <cstdint>
#include <string>

using platform::AdOutcome;
using platform::AdStep;

// Connects the game and returns once every ad network is ready. It is quickest as a script's first step.
void start_ads();

// Makes a step of the stand-ins fail or hang from now on, or work again. Call it before the touch that
// requests the ad: set_ad_outcome(AdStep::LoadVideo, AdOutcome::Fails).
inline void set_ad_outcome(AdStep step, AdOutcome outcome) { platform::s_ad_outcomes[step] = outcome; }

// Replaces the shipped profile, which has no interstitials and no banners, by this JSON text.
void use_ad_profile(const std::string& json);

bool is_video_showing();
bool is_offerwall_showing();
bool is_interstitial_showing();

// Each of these waits for its advert to open, and returns when the game has been told that it closed.
void watch_video();
void close_video_early();
void close_interstitial();
// Completes the first `count` offers that are still open and closes the wall. Returns the points earned; they
// have reached the game unless a step was made to fail.
int32_t complete_offers(int count = 1);
