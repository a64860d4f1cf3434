// What the framework's services are given by the product: servers, and the values they share with them.
#pragma once

#include "engine/core/class.h"

#include <string>
#include <vector>

namespace hadrix {

// Authored in content/data/FrameworkSettings.xml. Only tests change it at run time.
class FrameworkSettings : public engine::Record {
	RECORD(FrameworkSettings, engine::Record)

	static FrameworkSettings& Instance(); // empty when the file is missing

	std::vector<std::string> m_time_servers;
	std::string m_request_salt_characters; // 16 of them
	std::string m_install_key_suffix;

	std::string m_terms_of_service_url, m_privacy_policy_url, m_offerwall_support_url; // web pages
	std::string m_feedback_recipient, m_feedback_sender;                               // mail addresses
	std::string m_feedback_sender_host; // without it no mail is sent

	FIELDS(m_time_servers, m_request_salt_characters, m_install_key_suffix, m_terms_of_service_url,
	       m_privacy_policy_url, m_offerwall_support_url, m_feedback_recipient, m_feedback_sender,
	       m_feedback_sender_host)
};

} // namespace hadrix
