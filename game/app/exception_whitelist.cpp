/*
 * Tests an error message against fixed fragments, so that the error display can be told which ones
 * to disregard.
 */
#include "game/app/exception_whitelist.h"

#include <algorithm>

namespace game {

static constexpr const char* HARMLESS[] = {
    "TrackGooglePlayPurchase",
    "QVGooglePlayGamesManager",
    "50002:ServerError",
    "graph.facebook.com",
    "Tapjoy doesn't support WindowsEditor",
    "TrackIOSInAppPurchase is not supported on the current platform",
    "ABVariableFileOverrides: overwriting previous",
    "No active tournaments",
    "queueing for later tracking",
    "DownloadManager: get_bundle_size_in_bytes:",
};

bool ExceptionWhitelist::is_whitelisted(const std::string& message)
{
	// Matches anywhere in the message and respects case.
	const auto contains = [&](const char* part) { return message.find(part) != message.npos; };
	// Neither of the last two words is enough alone; both must occur, in any order.
	return std::ranges::any_of(HARMLESS, contains) || (contains("Prime31") && contains("Destroy"));
}

} // namespace game
