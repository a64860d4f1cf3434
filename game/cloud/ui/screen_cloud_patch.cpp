// The support tool's login and form.
#include "game/cloud/ui/screen_cloud_patch.h"

#include "engine/system/cryptography.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/popup_list.h"
#include "engine/ui/touch/text_input.h"
#include "engine/values/number_text.h"
#include "engine/values/utf8.h"
#include "framework/social/facebook/qv_facebook_friend.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/base/game_settings.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/ui/widget_cloud_patch.h"
#include "game/enums/animal_type.h"
#include "game/enums/egg_type.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/text/text_search.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/popups/popup_quit_game.h"

#include <algorithm>
#include <cstdlib>

namespace game {

using hadrix::QVFacebookManager;
using UIHelper::set_displayed;

const std::string& ScreenCloudPatch::ADMIN_EMAIL() { return GameSettings::Instance().m_admin_email; }
const std::string& ScreenCloudPatch::DEVELOPER_EMAIL() { return GameSettings::Instance().m_developer_email; }
const std::string& ScreenCloudPatch::EMAIL_SUFFIX() { return GameSettings::Instance().m_email_suffix; }

std::string ScreenCloudPatch::PASSWORD_64()
{
	const char* const text = std::getenv(PASSWORD_VARIABLE);
	return text ? text : "";
}

// Returns the trimmed text that the input shows, which is its default text while it is empty.
static std::string shown_text(const engine::UIInput& input)
{
	return std::string(engine::trimmed(input.text().empty() ? input.default_text() : input.text()));
}

// ---- Showing

void ScreenCloudPatch::on_show_start()
{
	ScreenBase::on_show_start();
	if (HUD::Bottom()) HUD::Bottom()->dismiss(UISource::ScreenCloudPatch);
	if (HUD::Top()) HUD::Top()->dismiss(UISource::ScreenCloudPatch);
	m_input_user_id->set_default_text(DEFAULT_USER_ID);
	m_input_message->set_default_text(DEFAULT_MESSAGE_TO_USER);
	m_is_form_valid = false; // filling the rows' lists drops their selections
	refresh_displays();
	refresh_buttons();
	UIHelper::populate(m_widgets_cloud_patch);
}

void ScreenCloudPatch::on_dismiss_start()
{
	ScreenBase::on_dismiss_start();
	if (HUD::Bottom()) HUD::Bottom()->show({UISource::ScreenCloudPatch});
	if (HUD::Top()) HUD::Top()->show({UISource::ScreenCloudPatch});
}

bool ScreenCloudPatch::navigate_backwards()
{
	if (!PopupManager::is_any_active()) PopupManager::show<PopupQuitGame>({UISource::NavigateBackwards});
	return true;
}

void ScreenCloudPatch::open_section(Section section)
{
	m_section = section;
	refresh_displays();
	refresh_buttons();
}

void ScreenCloudPatch::refresh_displays()
{
	set_displayed(m_display_advanced, m_section == Section::Advanced);
	set_displayed(m_display_animals, m_section == Section::Animals);
	set_displayed(m_display_candy, m_section == Section::Candy);
	set_displayed(m_display_eggs, m_section == Section::Eggs);
	set_displayed(m_display_currency, true);
	set_displayed(m_display_complete, false);
	set_displayed(m_display_sending, false);
	set_displayed(m_display_form, m_is_logged_in);
	set_displayed(m_display_login, !m_is_logged_in);
	set_displayed(m_display_user_id, !CloudPatchHandler::IsAdminTool());
	set_displayed(m_widget_menu, false);
}

void ScreenCloudPatch::refresh_buttons()
{
	set_displayed(m_button_dismiss, CloudPatchHandler::IsAdminTool());
	set_displayed(m_button_user_id, CloudPatchHandler::IsAdminTool());
	set_displayed(m_button_send, m_is_logged_in && m_is_form_valid);
	set_displayed(m_button_validate, !m_is_form_valid);
	set_displayed(m_mark_advanced, m_section == Section::Advanced);
	set_displayed(m_mark_animals, m_section == Section::Animals);
	set_displayed(m_mark_candy, m_section == Section::Candy);
	set_displayed(m_mark_eggs, m_section == Section::Eggs);
	set_displayed(m_mark_menu, m_section == Section::None);
}

void ScreenCloudPatch::on_menu_click()
{
	if (m_widget_menu->IsShowing())
		m_widget_menu->dismiss();
	else
		m_widget_menu->show();
}

// ---- The login and the target player

// Every login fails if a setting is missing, and in the players' program, where edited content could open
// this screen and supply the settings.
void ScreenCloudPatch::on_login_click()
{
	m_admin_address = engine::trimmed(m_input_admin->text());
	const bool is_tool = CloudPatchHandler::IsAdminTool() || CloudPatchHandler::IsCustomerSupportTool();
	const bool is_staff = is_tool && !EMAIL_SUFFIX().empty() && m_admin_address.ends_with(EMAIL_SUFFIX());
	const std::string typed_64 = engine::to_base64(engine::trimmed(m_input_password->text()));
	const bool is_password_right = !PASSWORD_64().empty() && engine::equal_secrets(typed_64, PASSWORD_64());
	m_is_logged_in = is_staff && is_password_right;
	set_displayed(m_error_admin, !is_staff);
	set_displayed(m_error_password, !is_password_right);
	set_displayed(m_display_form, m_is_logged_in);
	set_displayed(m_display_login, !m_is_logged_in);

	std::vector<std::string>& names = m_popup_list_user_id->items();
	names.clear();
	m_admin_user = QVFacebookManager::CurrentUser();
	if (!m_admin_user) return;
	names.push_back(m_admin_user->FullName);
	for (const auto& user : QVFacebookManager::Friends()) names.push_back(user->FullName);
	std::ranges::sort(names);
}

void ScreenCloudPatch::on_popup_list_changed()
{
	if (!m_admin_user) return;
	find_friend_id(m_popup_list_user_id->value());
	on_input_changed();
}

void ScreenCloudPatch::find_friend_id(const std::string& text)
{
	if (text.empty()) return;
	const std::optional<int64_t> number = engine::parse_int64(text);
	const std::string id = number ? engine::number_text(*number) : std::string();
	const std::string term = number ? "NULL" : text.substr(text.starts_with('@') ? 1 : 0);

	auto users = QVFacebookManager::Friends();
	std::ranges::stable_sort(users, {}, [](const auto& user) { return user->FullName; });
	if (m_admin_user) users.insert(users.begin(), m_admin_user);
	const auto match = std::ranges::find_if(users, [&](const auto& user) {
		return (!user->FullName.empty() && StringHelper::contains_lower(user->FullName, term)) ||
		       user->Id == id;
	});
	if (match == users.end()) return;
	m_input_user_id->set_text((*match)->Id);
	UIHelper::set_value(m_label_user_id, (*match)->FullName);
}

// ---- The form

void ScreenCloudPatch::on_input_changed()
{
	m_is_form_valid = false;
	refresh_buttons();
}

void ScreenCloudPatch::on_reset_all_click()
{
	m_input_message->set_text("");
	m_input_user_id->set_text("");
	m_user_id.clear();
	on_reset_form_click();
}

void ScreenCloudPatch::on_reset_form_click()
{
	m_is_form_valid = false;
	UIHelper::reset(m_widgets_cloud_patch);
	open_section(Section::None);
}

void ScreenCloudPatch::on_validate_click()
{
	s_patch = {};
	UIHelper::set_value(m_label_user_id, LABEL_USER_ID);
	m_input_user_id->set_text(std::string(engine::trimmed(m_input_user_id->text())));
	find_friend_id(std::string(m_input_user_id->text()));
	for (const auto& row : m_widgets_cloud_patch) {
		row->validate();
		add_entry(*row);
	}
	const bool has_entries = !s_patch.ints.empty() || !s_patch.floats.empty() || !s_patch.doubles.empty() ||
	                         !s_patch.strings.empty();
	const std::string message = shown_text(*m_input_message);
	s_patch.strings[CloudPatchHandler::SAVE_KEY_MESSAGE_TO_USER] = message;
	m_user_id = shown_text(*m_input_user_id);
	m_is_form_valid =
	    has_entries && !m_user_id.empty() && !m_user_id.starts_with('<') && !message.starts_with('<');
	refresh_buttons();
}

void ScreenCloudPatch::add_entry(const WidgetCloudPatch& row)
{
	const auto name = [](auto member) { return std::string(engine::name_of(member)); };
	if (row.IsAnimal())
		s_patch.ints[name(row.AnimalType())] = row.SaveValueInt();
	else if (row.IsCandy())
		s_patch.ints[CloudPatchHandler::SAVE_KEY_CANDY_LEVEL + std::to_string(row.CandyLevel())] =
		    row.SaveValueInt();
	else if (row.IsCurrency())
		s_patch.doubles[name(row.CurrencyType())] = row.SaveValueDouble();
	else if (row.IsEgg())
		s_patch.ints[name(row.EggType())] = row.SaveValueInt();
	else if (!row.IsSaveData())
		return;
	else if (row.IsSaveKeyInt())
		s_patch.ints[row.SaveKey()] = row.SaveValueInt();
	else if (row.IsSaveKeyFloat())
		s_patch.floats[row.SaveKey()] = row.SaveValueFloat();
	else if (row.IsSaveKeyDouble())
		s_patch.doubles[row.SaveKey()] = row.SaveValueDouble();
	else
		s_patch.strings[row.SaveKey()] = row.SaveValueString();
}

} // namespace game
