#include "game/events/tournament/ui/popup_tournament_user_name.h"

#include "engine/content/texts.h"
#include "engine/ui/touch/text_input.h"
#include "engine/values/utf8.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/numbers/random_helper.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/ui_source.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/popups/popup_generic_message.h"

#include <string>

namespace game {

using engine::Texts;
using hadrix::UserIDs;
using hadrix::UserIDType;
using Validation = engine::UIInput::Validation;

static constexpr const char* DEFAULT_NAME = "Player";
static constexpr const char* DEFAULT_NAME_PREFIX = "Player#";

// The field is filled here, so that it keeps the player's text when the popup returns from under an error.
void PopupTournamentUserName::show(const Arguments& arguments)
{
	PopupBase::show(arguments);
	if (!m_input) return;
	const std::string name = UserIDs::get_user_id(UserIDType::Username);
	const bool is_default = name == DEFAULT_NAME || name.starts_with(DEFAULT_NAME_PREFIX);
	m_input->set_validation(is_default ? Validation::None : Validation::Username);
	m_input->set_text(
	    is_default ? DEFAULT_NAME_PREFIX + std::to_string(hadrix::RandomHelper::random(1000, 9999)) : name);
}

void PopupTournamentUserName::on_input_changed()
{
	if (m_input && !m_input->text().starts_with(DEFAULT_NAME_PREFIX))
		m_input->set_validation(Validation::Username);
}

// A new player's name is a GUID, which is longer than the field allows and would block all typing.
void PopupTournamentUserName::on_input_selected()
{
	if (m_input && m_input->is_too_long()) m_input->set_text({});
}

void PopupTournamentUserName::on_confirm_click()
{
	constexpr UISource SOURCE = UISource::PopupTournamentUserNameButtonConfirm;
	if (!m_input) return;
	std::string name(engine::trimmed(m_input->text()));
	std::erase(name, ' ');
	if (!PlayerManager::is_valid_user_name(name))
		return PopupManager::show<PopupGenericMessage>(
		    {Texts::get("TITLE_ERROR"), Texts::get("ERROR_BANNED_WORD"), SOURCE});
	UserIDs::set_user_id(UserIDType::Username, name);
	dismiss(SOURCE);
}

} // namespace game
