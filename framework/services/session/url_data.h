// URLs of the terms of service and the privacy policy.
#pragma once

#include "framework/runtime/device/platforms.h"

#include <string>

namespace hadrix {

ENUM(URLType, NONE = 0, TermsOfService = 21, PrivacyPolicy = 22)

// The links are authored in content/data/FrameworkSettings.xml and serve Android, iPhone and iPad alike.
class URLData {
public:
	static std::string TermsOfServiceURL() { return get_url_by_app_type(URLType::TermsOfService); }
	static std::string PrivacyPolicyURL() { return get_url_by_app_type(URLType::PrivacyPolicy); }

	// Both return an empty string if the table has no such entry. Standalone means the current platform.
	static std::string get_url_by_app_type(URLType type);
	static std::string get_package_by_app_type(URLType type, Platform platform = Platform::Standalone);
};

} // namespace hadrix
