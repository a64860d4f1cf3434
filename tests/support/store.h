// Helps tests buy from the store's stand-in. Without a window it answers with platform::s_store_answer.
#pragma once

#include "framework/iap/iap_manager.h"
#include "platform/store/store_sheet.h"
#include "tests/support/game_run.h"

// Connects the game and returns once the products have their offers.
inline void open_the_store()
{
	go_online();
	run_until(&hadrix::IAPManager::IsInitialized);
}
