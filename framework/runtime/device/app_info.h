// What this build is: versions, names and the platform.
#pragma once

#include "engine/objects/class.h"

#include <string>

namespace hadrix {

// Authored in content/data/AppInfo.xml; nothing changes it at run time.
class AppInfo : public engine::Record {
	RECORD(AppInfo, engine::Record)

public:
	static constexpr const char* APP_INFO_FILENAME = "AppInfo";
	static constexpr const char* APP_INFO_PATH = "data/AppInfo";
	// Identifies the app on a device.
	static constexpr const char* PACKAGE_IDENTIFIER = "com.quorvane.tallowick";

	static const AppInfo* Instance(); // null if the file is missing

	float Version() const { return m_version; }
	const std::string& VersionString() const { return m_version_string; }
	int32_t ReleaseNumber() const { return m_release_number; }
	const std::string& RevisionString() const { return m_revision_string; }
	const std::string& BuildSuffix() const { return m_build_suffix; }
	const std::string& ProductName() const { return m_product_name; }
	const std::string& ProductFlavorName() const { return m_product_flavor_name; }
	const std::string& DataSyncSKU() const { return m_data_sync_sku; }

private:
	float m_version = 0;
	std::string m_version_string;
	int32_t m_release_number = 0;
	std::string m_revision_string;
	std::string m_build_suffix;
	std::string m_product_name;
	std::string m_product_flavor_name;
	std::string m_data_sync_sku;

	FIELDS(m_version, m_version_string, m_release_number, m_revision_string, m_build_suffix, m_product_name,
	       m_product_flavor_name, m_data_sync_sku)
};

} // namespace hadrix
