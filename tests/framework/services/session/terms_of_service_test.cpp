// The player's consent to the terms of service, across restarts.
#include "engine/core/loop.h"
#include "engine/system/preferences.h"
#include "framework/accounts/user_ids.h"
#include "framework/services/session/terms_of_service_manager.h"
#include "framework/services/session/url_data.h"
#include "framework/services/variables/ab_test_manager.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "platform/device_utilities/native_dialog.h"
#include "platform/recorder.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

using namespace hadrix;
using Terms = TermsOfServiceManager;

namespace {

struct Outcome {
	std::string message; // of the dialog; empty if none was shown
	int answer = -1;     // 1 if the player has consented, 0 if not, -1 if nothing was reported
	bool operator==(const Outcome&) const = default;
};

// Starts the terms of service with that version of the message, and answers the dialog if one is shown.
Outcome ask(int32_t version, bool does_accept)
{
	UserIDs::initialize();
	ABTestManager::Instance().initialize("player", nullptr);
	ABVariables::GDPR_PROMPT_ENABLED->var_value_changed_listener(true);
	ABVariables::GDPR_DECLINE_BUTTON_ENABLED->var_value_changed_listener(true);
	ABVariables::GDPR_MESSAGE_VERSION->var_value_changed_listener(version);
	ABVariables::GDPR_MESSAGE_TEXT->var_value_changed_listener(" asks.");
	ABVariables::GDPR_UPDATE_TEXT->var_value_changed_listener("News.");
	platform::s_dialog_answer = does_accept;
	platform::Recorder calls;
	Outcome outcome;
	Terms::initialize(false);
	Terms::add_OnGDPRPermissionObtained([&](bool is_granted) { outcome.answer = is_granted; });
	for (int i = 0; i < 3; ++i) engine::Loop::current().step(0.1f);
	const auto dialogs = calls.of("show_generic_dialog_activity");
	if (!dialogs.empty()) outcome.message = dialogs[0].arguments[2].text();
	engine::Preferences::flush();
	return outcome;
}

} // namespace

TEST_CASE("Consent is requested once for each version, and again after a refusal or a new advertiser id")
{
	const ScratchFolder scratch;
	const auto start = [&](int32_t version, bool does_accept, const Outcome& expected) {
		return in_new_process(scratch.path, [&] { return ask(version, does_accept) == expected; });
	};
	CHECK(start(3, false, {"Tallowick asks.", false}));
	CHECK(start(3, true, {"Tallowick asks.", true}));
	CHECK(start(3, false, {"", true}));
	CHECK(start(4, false, {"News.", false}));
	CHECK(start(4, true, {"Tallowick asks.", true}));
	CHECK(in_new_process(scratch.path, [] {
		UserIDs::initialize();
		UserIDs::set_AdvertiserID("another");
		return ask(4, true) == Outcome{"Tallowick asks.", true} && Terms::TotalGDPRRequests() == 5 &&
		       Terms::AdIDAtTimeOfApproval() == "another";
	}));
}

TEST_CASE("A player who need not be asked counts as consenting")
{
	const DataFolder scratch;
	UserIDs::initialize();
	Terms::initialize(false);
	CHECK(Terms::IsGDPRPermissionGranted());
}

TEST_CASE("Consent can be given in the game's own prompt, and consent that an old version stored is kept")
{
	const DataFolder scratch;
	UserIDs::initialize();
	ABVariables::GDPR_PROMPT_ENABLED->var_value_changed_listener(true);
	Terms::on_local_gdpr_permission(true); // ignored: the native dialog is in use
	CHECK_FALSE(Terms::IsGDPRPermissionGranted());

	Terms::initialize(/*local_control_enabled=*/true);
	std::string answers;
	Terms::add_OnGDPRPermissionObtained([&](bool is_granted) { answers += is_granted ? "yes " : "no "; });
	Terms::on_local_gdpr_permission(false);
	Terms::add_OnGDPRPermissionObtained([&](bool is_granted) { answers += is_granted ? "yes " : "no "; });
	Terms::on_local_gdpr_permission(true);
	CHECK(answers == "no yes ");
	CHECK(Terms::IsGDPRPermissionGranted());

	Terms::on_local_gdpr_permission(false);
	engine::Preferences::set_int(Terms::TERMS_OF_SERVICE_MANAGER_GDPR_PERMISSION, 1);
	Terms::initialize(/*local_control_enabled=*/false);
	CHECK(Terms::IsGDPRPermissionGranted());
	CHECK_FALSE(engine::Preferences::has(Terms::TERMS_OF_SERVICE_MANAGER_GDPR_PERMISSION));
}

TEST_CASE("the legal pages have their links, and an unknown entry has none")
{
	CHECK(URLData::TermsOfServiceURL().ends_with("/terms"));
	CHECK(URLData::PrivacyPolicyURL().ends_with("/privacy"));
	CHECK(URLData::get_url_by_app_type(URLType::NONE).empty());
}
