/*
 * Shows one exchange with a friend as a list row. populate() takes the data, picks the display for
 * its state and fills the currency widgets, while refresh() writes the message and the tick. The
 * data object keeps the selection, and the toggle and the data are copied to each other. A
 * portrait that is not loaded yet is requested, and a routine replaces the placeholder later.
 */
#include "game/social/ui/widget_scrollable_facebook.h"

#include "engine/ui/label.h"
#include "engine/ui/texture.h"
#include "engine/ui/touch/toggle.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/economy/player/perk_manager.h"
#include "game/economy/ui/widget_currency_delta.h"
#include "game/enums/perk_type.h"
#include "game/social/facebook_exchange_data.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"

#include <optional>

namespace game {

WidgetScrollable::Entry WidgetScrollableFacebook::Data() const { return m_data; }

void WidgetScrollableFacebook::populate(const Entry& data)
{
	// The cast gives null for another type of entry, so a dismissed row also lets go of its former
	// data.
	m_data = std::dynamic_pointer_cast<FacebookExchangeData>(data);
	if (!m_data) return dismiss();
	const bool has_portrait = set_portrait_texture();
	if (!has_portrait) hadrix::QVFacebookManager::load_friend_picture(m_data->Friend);
	show_state();
	// Runs over the widgets, not the data: with three widgets and two deltas, the third widget
	// gets nullopt.
	for (size_t i = 0; i < m_widgets_currency_delta.size(); ++i) {
		const auto delta =
		    i < m_data->CurrencyDelta.size() ? std::optional(m_data->CurrencyDelta[i]) : std::nullopt;
		if (m_widgets_currency_delta[i]) m_widgets_currency_delta[i]->populate(delta, m_data->IsVIP);
	}
	show();
	// After show(), because a hidden row cannot run routines.
	if (!has_portrait && is_enabled()) start_coroutine(picture_routine(), m_coroutine_picture);
}

// Needs m_data to be set. An active perk swaps one accept display for the other and has no effect
// on the other states.
void WidgetScrollableFacebook::show_state()
{
	using enum FacebookExchangeState;
	const bool has_perk = PerkManager::is_active(PerkType::FacebookRewardKey);
	UIHelper::set_displayed(m_display_accept, m_data->State == Accept && !has_perk);
	UIHelper::set_displayed(m_display_accept_perk_reward_key, m_data->State == Accept && has_perk);
	UIHelper::set_displayed(m_display_request, m_data->State == Request);
	UIHelper::set_displayed(m_display_send, m_data->State == Send);
}

void WidgetScrollableFacebook::refresh()
{
	if (!m_data) return;
	UIHelper::set_value(m_lable_message, m_data->ToString());
	set_IsSelected(m_data->IsSelected);
}

// ---- The portrait

bool WidgetScrollableFacebook::set_portrait_texture()
{
	// Each pointer is tested before it is used, and set_texture() comes last because its result
	// decides between portrait and placeholder.
	const bool is_set = m_data && m_data->Friend && m_data->Friend->PictureLoaded() &&
	                    m_texture_portrait_friend &&
	                    m_texture_portrait_friend->set_texture(m_data->Friend->Picture());
	UIHelper::set_displayed(m_texture_portrait_friend, is_set);
	UIHelper::set_displayed(m_texture_portrait_default, !is_set);
	return is_set;
}

engine::Routine WidgetScrollableFacebook::picture_routine()
{
	while (m_data && m_data->Friend && !m_data->Friend->PictureLoaded()) co_await engine::next_frame;
	set_portrait_texture();
}

// ---- The tick

bool WidgetScrollableFacebook::IsSelected() const { return m_toggle && m_toggle->State().value_or(false); }

void WidgetScrollableFacebook::set_IsSelected(bool is_selected)
{
	if (!m_data) return;
	m_data->IsSelected = is_selected;
	if (m_toggle) m_toggle->set(is_selected);
}

void WidgetScrollableFacebook::on_widget_toggle()
{
	// Copies from the toggle to the data only; set_IsSelected() goes the other way.
	if (m_data) m_data->IsSelected = IsSelected();
}

} // namespace game
