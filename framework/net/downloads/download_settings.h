// The addresses of the content store, from which manifests and bundles are downloaded.
#pragma once

#include "engine/objects/class.h"

#include <string>

namespace hadrix {

// Authored in content/data/DownloadSettings.xml. Only tests change it at run time.
class DownloadSettings : public engine::Record {
	RECORD(DownloadSettings, engine::Record)

	static DownloadSettings& Instance(); // all fields are empty if the file is missing

	std::string m_base_production_aws_url; // the origin behind the content delivery network
	std::string m_base_cloudfront_url;     // the content delivery network; {0} is the abbreviated game name
	std::string m_base_development_url;    // the store of debug builds
	std::string m_manifest_production_url;
	std::string m_manifest_development_url;

	FIELDS(m_base_production_aws_url, m_base_cloudfront_url, m_base_development_url,
	       m_manifest_production_url, m_manifest_development_url)
};

} // namespace hadrix
