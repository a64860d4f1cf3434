// Helpers for the tests of the Facebook features.
#pragma once

#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/social/facebook_reward_manager.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/managers/ui_template_manager.h"
#include "platform/facebook/scripted_facebook_module.h"
#include "tests/game/economy/economy_fixture.h"

namespace facebook_test {

using namespace economy_test;
using hadrix::QVFacebookManager;
using Module = platform::ScriptedFacebookModule;
using Ids = std::vector<std::string>;

inline const std::string ASK = "RewardKey";
inline const std::string GIFT = "AgreementRewardKey";

// Goes to the habitat, online, with the dormant Facebook pieces registered.
inline void start_online()
{
	go_online();
	run_to_habitat();
	run_until(&QVFacebookManager::IsInitialized, 5);
	UITemplateManager::register_dormant<FlyoffRewardKey>();
	for (const engine::ClassEntry* const entry :
	     engine::ClassRegistry::derived_from(UIBase::CLASS_NAME_UI_BASE))
		if (std::string_view(entry->name).find("Facebook") != std::string_view::npos)
			UITemplateManager::register_dormant(entry->name);
}

// Returns once the friends and the requests have been loaded.
inline void log_in()
{
	QVFacebookManager::login();
	run_until([] { return QVFacebookManager::FriendsLoaded(); }, 5);
	Player::step(2);
}

inline Module& start_with_friends(int32_t count)
{
	start_online();
	Module& module = Module::install();
	module.add_friends(count);
	log_in();
	return module;
}

} // namespace facebook_test
