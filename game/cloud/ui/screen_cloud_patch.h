// The support tool: staff compose a patch for one player, post it, and mail a receipt.
#pragma once

#include "game/enums/ui_source.h"
#include "game/save/save_state_exporter.h"
#include "game/ui/base/screen_base.h"

#include <memory>
#include <string>

namespace engine {
class UIInput;
class UIPopupList;
} // namespace engine

namespace hadrix {
class QVFacebookFriend;
}

namespace game {

class WidgetBase;
class WidgetCloudPatch;

// Only the staff's program leads here (see BuildFlags). Its texts are English and not translated.
class ScreenCloudPatch : public ScreenBase {
	COMPONENT(ScreenCloudPatch, ScreenBase)
	FIELDS(m_button_user_id, m_button_dismiss, m_button_send, m_button_validate, m_widgets_cloud_patch,
	       m_display_advanced, m_display_animals, m_display_candy, m_display_currency, m_display_eggs,
	       m_display_complete, m_display_form, m_display_login, m_display_sending, m_display_user_id,
	       m_display_success, m_display_failure, m_error_admin, m_error_password, m_input_admin,
	       m_input_message, m_input_password, m_input_user_id, m_label_user_id, m_label_outcome_patch,
	       m_label_outcome_receipt, m_popup_list_user_id, m_mark_advanced, m_mark_animals, m_mark_candy,
	       m_mark_eggs, m_mark_menu, m_widget_menu)
	ACTIONS(on_login_click, on_popup_list_changed, on_input_changed, on_advanced_click, on_animals_click,
	        on_candy_click, on_eggs_click, on_clear_click, on_menu_click, on_reset_all_click,
	        on_reset_form_click, on_validate_click, on_send_click, on_user_id_click)

	static constexpr const char* LABEL_USER_ID = "User ID";
	static constexpr const char* SAVE_FILE_NAME_PATCH = "CloudPatchQuib";
	static constexpr const char* SEPARATOR = "\n\n--------------------\n\n";
	static constexpr const char* DEFAULT_USER_ID = "<user_id>";
	static constexpr const char* DEFAULT_MESSAGE_TO_USER = "<message_to_user>";
	static constexpr const char* PASSWORD_VARIABLE = "TALLOWICK_SUPPORT_PASSWORD_64";
	static constexpr float POST_TIMEOUT = 60; // seconds; a post made offline stays queued without a limit

	// ---- The staff's settings, all empty in the shipped game
	static const std::string& ADMIN_EMAIL();     // receives the admin tool's receipts
	static const std::string& DEVELOPER_EMAIL(); // receives the support tool's; comma-separated
	static const std::string& EMAIL_SUFFIX();
	static std::string PASSWORD_64(); // from the environment variable PASSWORD_VARIABLE

	UISource UISourceDismiss() const override { return UISource::ScreenCloudPatchButtonDismiss; }
	bool navigate_backwards() override;

	// ---- The login and the target player
	void on_login_click();
	void on_popup_list_changed();
	void on_user_id_click() {} // the list opens by itself
	// Looks for a name, "@" and a name, or an id among the admin and their Facebook friends, and makes the
	// first match the target.
	void find_friend_id(const std::string& text);

	// ---- The form
	void on_advanced_click() { open_section(Section::Advanced); }
	void on_animals_click() { open_section(Section::Animals); }
	void on_candy_click() { open_section(Section::Candy); }
	void on_eggs_click() { open_section(Section::Eggs); }
	void on_clear_click() { open_section(Section::None); }
	void on_menu_click();
	void on_reset_all_click();
	void on_reset_form_click();
	void on_input_changed();
	void on_validate_click();

	// ---- Sending the validated patch
	void on_send_click();
	void post();
	std::string get_body_text() const;
	static void callback(const std::string& token, const std::string& error); // an empty error is success
	static int32_t NumMailFailures() { return s_num_mail_failures; }          // since the last success

protected:
	void on_show_start() override;
	void on_dismiss_start() override;

private:
	enum class Section { None, Advanced, Animals, Candy, Eggs };
	using Object = engine::Ref<engine::SceneObject>;
	using Input = engine::Ref<engine::UIInput>;

	void open_section(Section section);
	void refresh_displays();
	void refresh_buttons();
	void add_entry(const WidgetCloudPatch& row);
	engine::Routine send_routine();
	engine::Routine send_email_routine();
	void show_outcome();
	void on_post_succeeded_listener() { m_post_error.clear(); }
	void on_post_failed_listener(const std::string& error) { m_post_error = error; }

	static inline SaveData s_patch; // as last validated
	static inline bool s_is_sending_mail = false;
	static inline int32_t s_num_mail_failures = 0;
	static inline std::string s_mail_error;

	// ---- Authored
	Object m_button_user_id;
	Object m_button_dismiss;
	Object m_button_send;
	Object m_button_validate;
	List<WidgetCloudPatch> m_widgets_cloud_patch;
	Object m_display_advanced;
	Object m_display_animals;
	Object m_display_candy;
	Object m_display_currency;
	Object m_display_eggs;
	Object m_display_complete;
	Object m_display_form;
	Object m_display_login;
	Object m_display_sending;
	Object m_display_user_id;
	Object m_display_success; // within m_display_complete: both the post and the receipt succeeded
	Object m_display_failure;
	Object m_error_admin;
	Object m_error_password;
	Input m_input_admin;
	Input m_input_message;
	Input m_input_password;
	Input m_input_user_id;
	Label m_label_user_id;
	Label m_label_outcome_patch;
	Label m_label_outcome_receipt;
	engine::Ref<engine::UIPopupList> m_popup_list_user_id;
	Object m_mark_advanced;
	Object m_mark_animals;
	Object m_mark_candy;
	Object m_mark_eggs;
	Object m_mark_menu;
	engine::Ref<WidgetBase> m_widget_menu;

	std::shared_ptr<hadrix::QVFacebookFriend> m_admin_user; // null without a Facebook login
	std::string m_admin_address;
	std::string m_user_id;    // as last validated
	std::string m_post_error; // of the latest post that has ended; empty if it succeeded
	Section m_section = Section::None;
	bool m_is_form_valid = false;
	bool m_is_logged_in = false;
	engine::RoutineSlot m_coroutine_send;
	engine::RoutineSlot m_coroutine_send_email;
};

} // namespace game
