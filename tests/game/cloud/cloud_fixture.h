// Helpers for the tests of cloud saves and support patches.
#pragma once

#include "engine/system/cryptography.h"
#include "engine/ui/touch/button.h"
#include "framework/accounts/qv_cloud_data_handler.h"
#include "framework/accounts/qv_cloud_save_manager.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/popup_manager.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

inline std::string payload_of(const game::SaveData& data)
{
	return engine::to_base64(game::SaveStateExporter::build_serialized_bytes(data).value());
}

inline void wait_for_posts()
{
	run_until([] { return !hadrix::QVCloudDataHandler::IsPostProcessBusy(); });
}

// Stores a state for this player on the servers' stand-in.
inline void put_in_cloud(const char* save_type, const game::SaveData& data)
{
	hadrix::QVCloudSaveManager::post_state(game::CloudSaveHandler::PlayerID(), save_type, payload_of(data));
	wait_for_posts();
}
