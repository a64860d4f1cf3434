// Product-specific settings for the framework's services: server addresses and values shared with the
// servers.
#pragma once

#include "engine/objects/class.h"

#include <string>
#include <vector>

namespace hadrix {

// Authored in content/data/FrameworkSettings.xml. Only tests change it at run time.
class FrameworkSettings : public engine::Record {
	RECORD(FrameworkSettings, engine::Record)

	static FrameworkSettings& Instance(); // all fields are empty if the file is missing

	std::vector<std::string> m_time_servers;
	std::string m_request_salt_characters; // 16 characters
	std::string m_install_key_suffix;
	std::string m_default_server_url;   // for a server call that is given no address
	std::string m_unit_test_server_url; // see NetworkEnvironmentManager::UnitTestURLActive
	int32_t m_receipt_validation_key = 0;

	std::string m_terms_of_service_url;
	std::string m_privacy_policy_url;
	std::string m_offerwall_support_url;
	std::string m_feedback_recipient;   // mail address
	std::string m_feedback_sender;      // mail address
	std::string m_feedback_sender_host; // if empty, mail goes to the outbox folder

	// Encrypts the save states in the cloud. Changing it makes all stored ones unreadable.
	std::string m_data_obfuscation_key;

	FIELDS(m_time_servers, m_request_salt_characters, m_install_key_suffix, m_default_server_url,
	       m_unit_test_server_url, m_receipt_validation_key, m_terms_of_service_url, m_privacy_policy_url,
	       m_offerwall_support_url, m_feedback_recipient, m_feedback_sender, m_feedback_sender_host,
	       m_data_obfuscation_key)
};

} // namespace hadrix
