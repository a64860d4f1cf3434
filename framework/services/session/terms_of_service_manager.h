// Asks the player to accept the use of data for advertising, once for each version of the message.
#pragma once

#include "engine/core/function.h"
#include "engine/values/value.h"
#include "framework/runtime/diagnostics/status_report.h"
#include "framework/runtime/lifecycle/waiting_callbacks.h"

#include <string>

namespace hadrix {

// Remote variables control whether the prompt is shown, and its text. Approval is withdrawn if the advertiser
// id changes.
class TermsOfServiceManager {
public:
	static constexpr const char* GDPR_TITLE_TEXT = "";
	static constexpr const char* GDPR_BUTTON_POSITIVE_TEXT = "Accept";
	static constexpr const char* GDPR_BUTTON_NEGATIVE_TEXT = "Decline";
	static constexpr const char* TERMS_OF_SERVICE_MANAGER_GDPR_PERMISSION =
	    "Hadrix.TermsOfServiceManager.GDPRPermission"; // legacy key: 1 if accepted
	static constexpr const char* TERMS_OF_SERVICE_MANAGER_GDPR_TOTAL_REQUESTS =
	    "Hadrix.TermsOfServiceManager.GDPRPermissionTotalRequests";
	static constexpr const char* TERMS_OF_SERVICE_MANAGER_LAST_APPROVAL_AD_ID =
	    "Hadrix.TermsOfServiceManager.GDPRPermissionApprovalAdID";
	static constexpr const char* TERMS_OF_SERVICE_MANAGER_LAST_APPROVAL_VERSION =
	    "Hadrix.TermsOfServiceManager.GDPRPermissionApprovalVersion"; // -1 when declined or withdrawn

	// Call before each permission request. With local_control_enabled the caller shows its own prompt.
	static void initialize(bool local_control_enabled);
	static bool IsGDPRPermissionGranted(); // also true if the prompt is disabled and no answer is stored
	// Prompts the player if necessary. Calls the listener once with the answer; immediately if it is known.
	static void add_OnGDPRPermissionObtained(std::function<void(bool)> listener, engine::AnyRef owner = {});
	static void remove_OnGDPRPermissionObtained(engine::AnyRef owner)
	{
		s_on_gdpr_permission_response.remove(owner);
	}
	static void on_local_gdpr_permission(bool is_approved); // reports the answer to the caller's own prompt

	static bool IsGDPRPromptPending() { return s_is_gdpr_prompt_pending; } // the prompt is showing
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
	static void report_answer(engine::ValueMap data);
	static StatusReport::Status on_request_status_listener();

	static inline WaitingCallbacks<bool> s_on_gdpr_permission_response;
	static inline bool s_local_control_enabled = false;
	static inline bool s_is_gdpr_prompt_pending = false;
	static inline bool s_is_local_permission_approved = false;
};

} // namespace hadrix
