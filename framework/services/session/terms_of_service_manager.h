// Asks the player to accept the use of data for advertising, once for each version of the message.
#pragma once

#include "engine/core/function.h"
#include "engine/core/value.h"
#include "framework/runtime/diagnostics/status_report.h"
#include "framework/runtime/lifecycle/waiting_callbacks.h"

#include <string>

namespace hadrix {

// Remote variables say whether to ask, and with what. Another advertiser id than at the time of the approval
// withdraws that.
class TermsOfServiceManager {
public:
	static constexpr const char* GDPR_TITLE_TEXT = "";
	static constexpr const char* GDPR_BUTTON_POSITIVE_TEXT = "Accept";
	static constexpr const char* GDPR_BUTTON_NEGATIVE_TEXT = "Decline";
	static constexpr const char* TERMS_OF_SERVICE_MANAGER_GDPR_PERMISSION =
	    "Hadrix.TermsOfServiceManager.GDPRPermission"; // of old versions: 1 when accepted
	static constexpr const char* TERMS_OF_SERVICE_MANAGER_GDPR_TOTAL_REQUESTS =
	    "Hadrix.TermsOfServiceManager.GDPRPermissionTotalRequests";
	static constexpr const char* TERMS_OF_SERVICE_MANAGER_LAST_APPROVAL_AD_ID =
	    "Hadrix.TermsOfServiceManager.GDPRPermissionApprovalAdID";
	static constexpr const char* TERMS_OF_SERVICE_MANAGER_LAST_APPROVAL_VERSION =
	    "Hadrix.TermsOfServiceManager.GDPRPermissionApprovalVersion"; // -1 when declined or withdrawn

	// Before each request. With local control the caller asks on a screen of its own.
	static void initialize(bool local_control_enabled);
	static bool IsGDPRPermissionGranted(); // also while nobody is to be asked and nobody has declined
	// Asks when need be. The listener is called once with the answer, at once when that is known.
	static void add_OnGDPRPermissionObtained(std::function<void(bool)> listener, engine::AnyRef owner = {});
	static void remove_OnGDPRPermissionObtained(engine::AnyRef owner)
	{
		s_on_gdpr_permission_response.remove(owner);
	}
	static void on_local_gdpr_permission(bool is_approved); // the answer on the caller's own screen

	static bool IsGDPRPromptPending() { return s_is_gdpr_prompt_pending; } // it is on the screen
	static bool IsLocalPermissionAproved() { return s_is_local_permission_approved; }
	static int32_t TotalGDPRRequests(); // over all runs
	static void set_TotalGDPRRequests(int32_t count);
	static std::string AdIDAtTimeOfApproval();
	static void set_AdIDAtTimeOfApproval(const std::string& id);

private:
	static void adopt_old_permission();
	static void withdraw_when_advertiser_id_changed();
	static void request_gdpr_permission();
	static std::string message();
	static void on_accept();
	static void on_decline();
	static void relay(engine::ValueMap data);
	static StatusReport::Status on_request_status_listener();

	static inline WaitingCallbacks<bool> s_on_gdpr_permission_response;
	static inline bool s_local_control_enabled = false, s_is_gdpr_prompt_pending = false;
	static inline bool s_is_local_permission_approved = false;
};

} // namespace hadrix
