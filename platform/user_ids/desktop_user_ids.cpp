#include "engine/core/log.h"
#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "platform/recorder.h"
#include "platform/user_ids/qv_user_ids.h"

namespace platform {

namespace {

constexpr const char* PLUGIN = "QVUserIDs";

// Creates three random ids at the first start of this installation and keeps them in a file, one per line.
class DesktopUserIDs final : public QVUserIDs {
public:
	std::optional<std::string> get_advertiser_id() override
	{
		record(PLUGIN, "get_advertiser_id");
		return id(0);
	}
	bool is_ad_tracking_enabled() override
	{
		record(PLUGIN, "is_ad_tracking_enabled");
		return true;
	}
	std::string get_vendor_id() override
	{
		record(PLUGIN, "get_vendor_id");
		return id(1);
	}
	std::string system_info_device_unique_identifier() override
	{
		record(PLUGIN, "system_info_device_unique_identifier");
		return id(2);
	}

private:
	static constexpr size_t LENGTH = 36, LINE = LENGTH + 1;

	std::string id(size_t line) const { return m_ids.substr(line * LINE, LENGTH); }
	static std::string load()
	{
		const std::string path = engine::data_folder() + "/device_ids";
		std::string ids = engine::read_file(path).value_or("");
		if (ids.size() == 3 * LINE) return ids;
		ids.clear();
		for (int i = 0; i < 3; ++i) ids += engine::random_guid() + "\n";
		if (!engine::replace_file(path, ids))
			engine::log_warning("The ids of this device could not be kept: " + path);
		return ids;
	}
	const std::string m_ids = load();
};

} // namespace

std::unique_ptr<QVUserIDs> QVUserIDs::make_desktop() { return std::make_unique<DesktopUserIDs>(); }

} // namespace platform
