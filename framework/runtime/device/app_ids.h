// The ids and keys under which outside services know this app.
#pragma once

#include "engine/values/enum.h"

#include <optional>
#include <string>
#include <vector>

namespace hadrix {

ENUM(ValidAppIDs, AbbreviatedGameName = 1, AppGroupID = 2, InternalCrossPromotionID = 3, InternalGameID = 4,
     AppsFlyerDevelopmentKey = 6, GooglePlayGamesWebClientID = 17, IronSourceAppKey = 20, LeanPlumID = 21,
     LeanPlumDevelopmentKey = 22, LeanPlumProductionKey = 23, TapjoyPayPerActionIDs = 26, TapjoySdkKey = 27)

// Read from content/data/AppIDs/, from the file named after the platform's SKU.
class AppIDs {
public:
	static std::optional<std::string> get_string_id(ValidAppIDs id); // nullopt if the id is not configured
	static bool has_string_id_list(ValidAppIDs id);
	static std::vector<std::string> get_string_id_list(ValidAppIDs id);

	// Our own servers' names for this app; empty if not configured.
	static std::string AbbreviatedGameName()
	{
		return get_string_id(ValidAppIDs::AbbreviatedGameName).value_or("");
	}
	static std::string AppGroupID() { return get_string_id(ValidAppIDs::AppGroupID).value_or(""); }
	static std::string InternalCrossPromotionID()
	{
		return get_string_id(ValidAppIDs::InternalCrossPromotionID).value_or("");
	}
	static std::string InternalGameID() { return get_string_id(ValidAppIDs::InternalGameID).value_or(""); }

	static std::optional<std::string> LeanPlumID() { return get_string_id(ValidAppIDs::LeanPlumID); }
	static std::optional<std::string> LeanPlumDevelopmentKey()
	{
		return get_string_id(ValidAppIDs::LeanPlumDevelopmentKey);
	}
	static std::optional<std::string> LeanPlumProductionKey()
	{
		return get_string_id(ValidAppIDs::LeanPlumProductionKey);
	}
	static std::optional<std::string> AppsFlyerDevelopmentKey()
	{
		return get_string_id(ValidAppIDs::AppsFlyerDevelopmentKey);
	}
	static std::string GooglePlayGamesWebClientID()
	{
		return get_string_id(ValidAppIDs::GooglePlayGamesWebClientID).value_or("");
	}
	static std::optional<std::string> TapjoySdkKey() { return get_string_id(ValidAppIDs::TapjoySdkKey); }
	static std::vector<std::string> TapjoyPayPerActionIDs()
	{
		return get_string_id_list(ValidAppIDs::TapjoyPayPerActionIDs);
	}
};

} // namespace hadrix
