/*
 * Dismisses the popup first, then starts asking friends for CurrencyType::RewardKey.
 */
#include "game/social/ui/popup_facebook_no_requests.h"

#include "game/enums/ui_source.h"

namespace game {

void PopupFacebookNoRequests::on_facebook_request_click()
{
	dismiss(UISource::PopupFacebookNoRequestsButtonRequest);
	show_facebook_request(CurrencyType::RewardKey);
}

} // namespace game
