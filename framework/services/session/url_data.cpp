#include "framework/services/session/url_data.h"

#include "framework/runtime/device/framework_settings.h"

namespace hadrix {

namespace {
struct AppData {
	std::string URL;
	std::string Package; // the store's id of an app; empty for a web page
};
} // namespace

static bool has_table(Platform platform)
{
	switch (platform) {
	case Platform::Android:
	case Platform::iPhone:
	case Platform::iPhoneRetina:
	case Platform::iPad:
	case Platform::iPadRetina: return true;
	default: return false;
	}
}

static AppData find_app_data(URLType type, Platform platform)
{
	if (!has_table(platform == Platform::Standalone ? Platforms::platform() : platform)) return {};
	const FrameworkSettings& settings = FrameworkSettings::Instance();
	switch (type) {
	case URLType::TermsOfService: return {settings.m_terms_of_service_url, ""};
	case URLType::PrivacyPolicy: return {settings.m_privacy_policy_url, ""};
	default: return {};
	}
}

std::string URLData::get_url_by_app_type(URLType type)
{
	return find_app_data(type, Platform::Standalone).URL;
}

std::string URLData::get_package_by_app_type(URLType type, Platform platform)
{
	return find_app_data(type, platform).Package;
}

} // namespace hadrix
