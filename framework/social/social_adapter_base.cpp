/*
 * Builds the account entries for requests and passes login results on through the main-thread
 * dispatcher.
 */
#include "framework/social/social_adapter_base.h"

#include "framework/runtime/lifecycle/main_thread_dispatcher.h"

#include <utility>

namespace hadrix {

engine::ValueMap SocialAdapterBase::form_social_account_info_dict() const
{
	if (UserID().empty() || SessionToken().empty()) return {};
	return {{server_id_key(), UserID()}, {server_token_key(), SessionToken()}};
}

void SocialAdapterBase::report_login(ErrorCode code, std::string message)
{
	// The Ref lets the queued call notice that the adapter is gone and do nothing.
	MainThreadDispatcher::call_on_main([self = engine::Ref(this), code, message = std::move(message)] {
		if (!self) return;
		// Cleared before the event, because SocialManager polls this flag in its listener.
		self->set_IsAttemptingLogin(false);
		self->OnLoginCompleteEvent(self.get(), code, message);
	});
}

} // namespace hadrix
