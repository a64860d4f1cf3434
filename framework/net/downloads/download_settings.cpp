/*
 * Asks the engine for the authored record on each call, and falls back to one shared empty
 * instance.
 */
#include "framework/net/downloads/download_settings.h"

#include "engine/content/templates.h"

namespace hadrix {

DownloadSettings& DownloadSettings::Instance()
{
	static DownloadSettings s_empty;
	const auto authored = engine::load_record<DownloadSettings>("data/DownloadSettings");
	return authored ? *authored : s_empty;
}

} // namespace hadrix
