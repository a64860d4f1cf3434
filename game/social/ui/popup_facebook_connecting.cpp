/*
 * Starts a Facebook login when the popup shows, then reacts to whatever the managers report back.
 * A completed login leads to the confirmation popup, while failures and the time-out go through
 * dismiss_on_failure, which closes this popup and hands the reason to another one. The listeners
 * added in add_listeners serve this popup; the cloud save listener is static and subscribed
 * separately, so it can still run when the popup is gone.
 */
#include "game/social/ui/popup_facebook_connecting.h"

#include "engine/content/texts.h"
#include "engine/values/format.h"
#include "framework/accounts/qv_cloud_save_manager.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/cloud/ui/popup_cloud_save_restore.h"
#include "game/enums/ui_source.h"
#include "game/social/ui/popup_facebook_connected.h"
#include "game/social/ui/popup_facebook_disconnected.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

using engine::Texts;
using hadrix::QVCloudSaveManager;
using hadrix::QVFacebookManager;

void PopupFacebookConnecting::on_show_start()
{
	PopupBase::on_show_start();
	// This subscription outlives the popup, because the cloud save is found only after the login.
	CloudSaveHandler::on_cloud_save_available_event.remove<&on_cloud_save_available_listener>();
	// Removing it first leaves a single subscription when the popup is shown again before any
	// cloud save was found.
	CloudSaveHandler::on_cloud_save_available_event.add<&on_cloud_save_available_listener>();
	// Called once the subscription is in place, so that a cloud save reported during the login is
	// not missed.
	QVFacebookManager::login();
	// Running out of time ends as a failed login with an empty message, so the player sees just
	// the general login error.
	wait_to_call([this] { on_wait_for_timeout_complete(); }, m_wait_for_timeout, m_time_out);
}

void PopupFacebookConnecting::add_listeners()
{
	using Self = PopupFacebookConnecting;
	PopupBase::add_listeners();
	listen<&Self::on_cloud_save_header_failed_listener>(QVCloudSaveManager::OnHeaderInfoLoadFailedEvent);
	listen<&Self::on_cloud_save_save_state_failed_listener>(QVCloudSaveManager::OnSaveStateLoadFailedEvent);
	listen<&Self::on_login_failed_listener>(QVFacebookManager::on_login_failed_event);
	listen<&Self::on_login_complete_listener>(QVFacebookManager::on_login_complete_event);
}

// CloudSaveHandler receives the event first and requests the cloud's copy. If that request fails at once,
// this popup is already being dismissed.
void PopupFacebookConnecting::on_login_complete_listener()
{
	constexpr UISource SOURCE = UISource::PopupFacebookConnectingLoginComplete;
	// Without this return the confirmation would be shown on top of the failure popup.
	if (IsDismissInProgress()) return;
	dismiss(SOURCE);
	PopupManager::show<PopupFacebookConnected>({SOURCE});
}

void PopupFacebookConnecting::on_login_failed_listener(const std::string& message)
{
	dismiss_on_failure(Texts::get("ERROR_FACEBOOK_CANNOT_LOGIN"), message);
}

void PopupFacebookConnecting::on_cloud_save_header_failed_listener(const std::string& message)
{
	dismiss_on_failure(Texts::get("ERROR_CLOUD_SAVE_HEADER"), message);
}

void PopupFacebookConnecting::on_cloud_save_save_state_failed_listener(const std::string& message)
{
	dismiss_on_failure(Texts::get("ERROR_CLOUD_SAVE_STATE"), message);
}

// Uses no popup instance. It unsubscribes itself first, so one subscription leads to at most one
// offer to restore.
void PopupFacebookConnecting::on_cloud_save_available_listener()
{
	CloudSaveHandler::on_cloud_save_available_event.remove<&on_cloud_save_available_listener>();
	// Set before the queueing, so that the restore popup already counts as pending when the queue
	// is worked through.
	PopupCloudSaveRestore::set_IsPending(true);
	PopupManager::queue_pending_popups(UISource::PopupFacebookConnectingCloudSaveAvailable, 0.1);
}

void PopupFacebookConnecting::dismiss_on_failure(const std::string& message_00, const std::string& message_01)
{
	constexpr UISource SOURCE = UISource::PopupFacebookConnectingFailure;
	dismiss(SOURCE);
	// A blank line separates the two texts: "A" and "B" give "A", an empty line and "B", while an
	// empty second text leaves plain "A".
	const std::string text =
	    engine::format("{0}{1}{2}", message_00, message_01.empty() ? "" : "\n\n", message_01);
	PopupManager::show<PopupFacebookDisconnected>({text, SOURCE});
}

} // namespace game
