// The analytics service's stand-in, started as the game starts it, and what it hears.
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
		for (int i = 0; i < 1000 && !hadrix::Metrics::Initialized(); ++i) { // its start takes another thread
			engine::Loop::current().step(0.1f);
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		}
	}
	// Each with its parameter "Type" when it has one.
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
