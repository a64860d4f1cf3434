// URLs of the terms of service and the privacy policy.
#pragma once

#include "framework/runtime/device/framework_settings.h"

namespace hadrix {

class URLData {
public:
	static const std::string& TermsOfServiceURL()
	{
		return FrameworkSettings::Instance().m_terms_of_service_url;
	}
	static const std::string& PrivacyPolicyURL()
	{
		return FrameworkSettings::Instance().m_privacy_policy_url;
	}
};

} // namespace hadrix
