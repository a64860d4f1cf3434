#include "framework/services/session/terms_of_service_manager.h"

#include "engine/system/preferences.h"
#include "engine/values/format.h"
#include "engine/values/number_text.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/metrics/metrics_keys.h"
#include "framework/services/variables/ab_test_manager.h"
#include "framework/services/variables/ab_variables.h"

#include <cctype>

namespace hadrix {

using engine::Preferences;
using Keys = MetricsKeysTermsOfService;

static constexpr const char* APPROVAL_VERSION_KEY =
    TermsOfServiceManager::TERMS_OF_SERVICE_MANAGER_LAST_APPROVAL_VERSION;
static constexpr int32_t NOT_APPROVED = -1;
static constexpr const char* GDPR_TYPE = "GDPR";

static std::string current_ad_id() { return UserIDs::AdvertiserID().value_or(""); }

static void track(const char* event_name, engine::ValueMap data)
{
	data.set(Keys::PARAM_TYPE, GDPR_TYPE);
	Metrics::track_event_normal(MetricEventData(event_name, std::move(data)));
}

int32_t TermsOfServiceManager::TotalGDPRRequests()
{
	return Preferences::get_int(TERMS_OF_SERVICE_MANAGER_GDPR_TOTAL_REQUESTS);
}
void TermsOfServiceManager::set_TotalGDPRRequests(int32_t count)
{
	Preferences::set_int(TERMS_OF_SERVICE_MANAGER_GDPR_TOTAL_REQUESTS, count);
}
std::string TermsOfServiceManager::AdIDAtTimeOfApproval()
{
	return Preferences::get_string(TERMS_OF_SERVICE_MANAGER_LAST_APPROVAL_AD_ID);
}
void TermsOfServiceManager::set_AdIDAtTimeOfApproval(const std::string& id)
{
	Preferences::set_string(TERMS_OF_SERVICE_MANAGER_LAST_APPROVAL_AD_ID, id);
}

void TermsOfServiceManager::initialize(bool local_control_enabled)
{
	adopt_old_permission();
	withdraw_when_advertiser_id_changed();
	s_local_control_enabled = local_control_enabled;
	StatusReport::subscribe(StatusReport::provider<&TermsOfServiceManager::on_request_status_listener>());
}

void TermsOfServiceManager::adopt_old_permission()
{
	if (Preferences::get_int(TERMS_OF_SERVICE_MANAGER_GDPR_PERMISSION) != 1) return;
	Preferences::set_int(APPROVAL_VERSION_KEY, ABVariables::GDPR_MESSAGE_VERSION);
	set_AdIDAtTimeOfApproval(current_ad_id());
	Preferences::remove(TERMS_OF_SERVICE_MANAGER_GDPR_PERMISSION);
}

void TermsOfServiceManager::withdraw_when_advertiser_id_changed()
{
	const std::string previous = AdIDAtTimeOfApproval();
	const bool is_approved = Preferences::get_int(APPROVAL_VERSION_KEY, NOT_APPROVED) != NOT_APPROVED;
	if (!is_approved || previous.empty() || previous == current_ad_id()) return;
	track(Keys::EVENT_INVALIDATED,
	      {{Keys::PARAM_PREVIOUS_AD_ID, previous}, {Keys::PARAM_CURRENT_AD_ID, current_ad_id()}});
	Preferences::set_int(APPROVAL_VERSION_KEY, NOT_APPROVED);
}

bool TermsOfServiceManager::IsGDPRPermissionGranted()
{
	const int32_t version = ABVariables::GDPR_MESSAGE_VERSION;
	const int32_t without_answer = ABVariables::GDPR_PROMPT_ENABLED ? NOT_APPROVED : version;
	return Preferences::get_int(APPROVAL_VERSION_KEY, without_answer) == version;
}

void TermsOfServiceManager::add_OnGDPRPermissionObtained(std::function<void(bool)> listener,
                                                         engine::AnyRef owner)
{
	if (IsGDPRPermissionGranted() || s_is_local_permission_approved) return listener(true);
	s_on_gdpr_permission_response.add(std::move(listener), owner);
	if (!s_is_gdpr_prompt_pending && !s_local_control_enabled) request_gdpr_permission();
}

void TermsOfServiceManager::request_gdpr_permission()
{
	if (!ABTestManager::Instance().IsInitialized()) return;
	set_TotalGDPRRequests(TotalGDPRRequests() + 1);
	s_is_gdpr_prompt_pending = true;
	track(Keys::EVENT_DISPLAYED, {{Keys::PARAM_TOTAL_REQUESTS, engine::number_text(TotalGDPRRequests())}});
	DeviceUtilities::show_native_dialog(GDPR_TITLE_TEXT, message(), GDPR_BUTTON_POSITIVE_TEXT,
	                                    ABVariables::GDPR_DECLINE_BUTTON_ENABLED ? GDPR_BUTTON_NEGATIVE_TEXT
	                                                                             : "",
	                                    /*should_negative_be_bold=*/false, on_accept, on_decline);
}

std::string TermsOfServiceManager::message()
{
	if (Preferences::get_int(APPROVAL_VERSION_KEY, NOT_APPROVED) != NOT_APPROVED)
		return ABVariables::GDPR_UPDATE_TEXT;
	const AppInfo* const app = AppInfo::Instance();
	std::string flavor = app ? app->ProductFlavorName() : "";
	if (!flavor.empty() && std::isalpha(static_cast<unsigned char>(flavor[0]))) flavor.insert(0, 1, ' ');
	return (app ? app->ProductName() : "") + flavor + ABVariables::GDPR_MESSAGE_TEXT.Value();
}

void TermsOfServiceManager::on_local_gdpr_permission(bool is_approved)
{
	if (!s_local_control_enabled) return;
	s_is_local_permission_approved = is_approved;
	is_approved ? on_accept() : on_decline();
}

void TermsOfServiceManager::on_accept()
{
	Preferences::set_int(APPROVAL_VERSION_KEY, ABVariables::GDPR_MESSAGE_VERSION);
	engine::ValueMap data{{Keys::PARAM_PREVIOUS_AD_ID, AdIDAtTimeOfApproval()},
	                      {Keys::PARAM_CURRENT_AD_ID, current_ad_id()},
	                      {Keys::PARAM_BUTTON, GDPR_BUTTON_POSITIVE_TEXT},
	                      {Keys::PARAM_TOTAL_REQUESTS, engine::number_text(TotalGDPRRequests())}};
	set_AdIDAtTimeOfApproval(current_ad_id());
	report_answer(std::move(data));
}

void TermsOfServiceManager::on_decline()
{
	Preferences::set_int(APPROVAL_VERSION_KEY, NOT_APPROVED);
	report_answer({{Keys::PARAM_BUTTON, GDPR_BUTTON_NEGATIVE_TEXT}});
}

void TermsOfServiceManager::report_answer(engine::ValueMap data)
{
	s_is_gdpr_prompt_pending = false;
	s_on_gdpr_permission_response(IsGDPRPermissionGranted());
	track(Keys::EVENT_PRESSED, std::move(data));
}

StatusReport::Status TermsOfServiceManager::on_request_status_listener()
{
	return {"Hadrix",
	        "TermsOfServiceManager",
	        engine::format("\tGDPR Prompt Enabled: {0}\n\tIsGDPRPermissionGranted: {1}\n"
	                       "\tIsLocalPermissionAproved: {2}\n",
	                       ABVariables::GDPR_PROMPT_ENABLED.Value(), IsGDPRPermissionGranted(),
	                       s_is_local_permission_approved),
	        {}};
}

} // namespace hadrix
