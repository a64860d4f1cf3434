#include "game/economy/player/lock_texts.h"

#include "engine/values/format.h"
#include "framework/runtime/device/app_info.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/candy_source.h"
#include "game/util/quib_helper.h"

namespace game::StringHelper {

using engine::Texts;

std::string build_player_level_requirement(int32_t level)
{
	if (level > PlayerManager::MaxLevel()) return Texts::get("LABEL_COMING_SOON");
	return Texts::format("PHRASE_PLAYER_LEVEL_REQUIREMENT", {level});
}

std::string get_error_locked(int32_t player_level_requirement)
{
	if (PlayerManager::Level() >= player_level_requirement) return Texts::get("ERROR_LOCKED");
	if (player_level_requirement > PlayerManager::MaxLevel())
		return Texts::get("ERROR_FEATURE_LOCKED_COMING_SOON");
	return Texts::format("ERROR_LEVEL_LOCKED", {player_level_requirement});
}

std::string get_candy_flyoff_text(CandySource candy_source)
{
	using enum CandySource;
	if (QuibHelper::is_any_equal(candy_source, ProductUpgradeAccept, VideoUpgradeAccept, VideoUpgradeProduct,
	                             VideoUpgradeQuickBuy))
		return Texts::get("PHRASE_UPGRADED");
	return candy_source == Video ? Texts::get("LABEL_EARNED") : std::string();
}

std::string build_version_number()
{
	const hadrix::AppInfo* const info = hadrix::AppInfo::Instance();
	if (!info) return {};
	return Texts::format("LABEL_VERSION", {engine::format_number(double(info->Version()), "0.00") + "." +
	                                       info->RevisionString()});
}

} // namespace game::StringHelper
