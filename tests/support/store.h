// Helps tests buy from the store's stand-in. Without a window it answers with platform::s_store_answer.
#pragma once

#include "engine/system/files.h"
#include "framework/iap/iap_manager.h"
#include "framework/iap/iap_receipt_validator.h"
#include "platform/store/store_sheet.h"
#include "tests/support/game_run.h"
#include "tests/support/servers.h"

// Connects the game and returns once the products have their offers.
inline void open_the_store()
{
	go_online();
	run_until(&hadrix::IAPManager::IsInitialized);
}

// Brings about this outcome for every later receipt. For a refusal, the store forgets its orders.
inline void answer_receipts(hadrix::IAPReceiptValidator::Result result)
{
	using Result = hadrix::IAPReceiptValidator::Result;
	restore_servers();
	if (result == Result::NoAnswer) cut_off_servers();
	if (result == Result::Refused)
		platform::Servers::stand_in().before_action = [](const platform::ServerCall&) {
			engine::delete_recursively(engine::data_folder() + "/store/orders");
		};
}
