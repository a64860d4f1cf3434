// Starts the analytics service's stand-in as the game does, and records the calls that it receives.
#pragma once

#include "engine/core/loop.h"
#include "framework/accounts/user_ids.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/session/session_manager.h"
#include "framework/services/variables/leanplum_manager.h"
#include "platform/recorder.h"

#include <chrono>
#include <thread>

struct Analytics {
	platform::Recorder calls;

	explicit Analytics(bool is_first = true)
	{
		hadrix::UserIDs::initialize();
		hadrix::SessionManager::initialize();
		const std::string id = hadrix::UserIDs::AdvertiserID().value_or("");
		hadrix::LeanplumManager::Instance().initialize(id, "player");
		hadrix::Metrics::initialize(id, is_first, true);
		for (int i = 0; i < 10'000 && !hadrix::Metrics::Initialized(); ++i) { // it starts on another thread
			engine::Loop::current().step(0.1f);
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		}
	}
	// Returns the names of the events, each followed by its parameter "Type" if it has one.
	std::vector<std::string> events() const
	{
		std::vector<std::string> names;
		for (const platform::Call& call : calls.of("track_event")) {
			if (call.plugin != "QVLeanplumAndroid") continue;
			const std::string type = call.arguments[2]["Type"].text();
			names.push_back(call.arguments[0].text() + (type.empty() ? "" : " " + type));
		}
		return names;
	}
};
