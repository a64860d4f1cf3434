// No secret may reach a file, the program's output, a status report or a mail in the clear.
#include "engine/core/developer_build.h"
#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "engine/ui/touch/text_input.h"
#include "framework/net/calls/data_encryptor.h"
#include "framework/net/calls/message_auth.h"
#include "framework/runtime/diagnostics/status_report.h"
#include "framework/runtime/text/json_utility.h"
#include "framework/social/social_adapter_config.h"
#include "game/enums/ui_source.h"
#include "game/qa/screen_user_feedback.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_iap.h"
#include "tests/framework/accounts/account_fixture.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/smtp_server.h"
#include "tests/support/store.h"
#include "tests/support/touch.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

using namespace account_test;
using namespace hud_test;

namespace {

// Appends each secret that is now in use to the file, one a line, in hexadecimal.
void note_secrets(const std::string& path)
{
	const std::string auth_data = hadrix::SocialAdapterConfig::Adapters().at(0)->SessionToken();
	for (const std::string& secret :
	     {account().SessionToken(), account().QVPasswordHash,
	      hadrix::DataEncryptor::ClientRSA->parameters(/*with_private_part=*/true).d,
	      hadrix::DataEncryptor::AesKey(), hadrix::MessageAuth::SigningKey(),
	      hadrix::JSONUtility::decode_json(auth_data)["AuthCode"].get_or(std::string()),
	      std::string(SmtpServer::PASSWORD)}) {
		REQUIRE(secret.size() >= 16);
		REQUIRE(engine::append_to_file(path, engine::to_hex(secret) + "\n"));
	}
}

void buy_gems()
{
	open_the_store();
	ProductIAP& product = *ProductManager::get_product(ProductTypeIAP::CurrencyPremium_00220_USD002);
	REQUIRE(product.purchase({}));
	run_until([&] { return product.NumPurchases() == 1; });
	run_for(1);
	PopupManager::dismiss_all();
}

void send_feedback()
{
	ScreenManager::show<ScreenUserFeedback>({UISource::DebugMenu});
	run_for(1);
	ScreenUserFeedback* const screen = ScreenManager::get<ScreenUserFeedback>();
	REQUIRE(screen);
	screen->object().find("input_address")->get<engine::UIInput>()->set_text("ada@example.org");
	screen->object().find("input_message")->get<engine::UIInput>()->set_text("Hello");
	tap(screen, "on_send_click", 1);
}

} // namespace

TEST_CASE("secrets: after a login, a purchase and a mail, no file, output, report or mail contains one")
{
	GameFolder folder;
	const GameFolder notes;
	const std::string secrets_path = notes.path() + "/secrets";
	folder.play([&] {
		const SmtpServer server;
		server.use_as_mail_host();
		engine::set_developer_build(true); // which logs the most
		REQUIRE(std::freopen((folder.path() + "/printed").c_str(), "w", stderr));
		start_logged_in();
		note_secrets(secrets_path);
		for (const auto refusal :
		     {platform::ServerError::TokenExpired, platform::ServerError::TokenInvalid}) {
			s_refused["account/change_display_name"] = refusal; // brings a new token, then a new auth code
			AccountsManager::Instance().set_display_name("Ada");
			outcome();
			note_secrets(secrets_path);
		}
		run_to_habitat();
		buy_gems();
		send_feedback();

		REQUIRE(server.mails().size() == 1);
		const ReceivedMail mail = server.mails()[0];
		std::string shown = mail.body;
		for (const auto& [name, content] : mail.attachments) shown += content;
		hadrix::StatusReport::send_system_status_request();
		shown += hadrix::StatusReport::StoredReports().at("Hadrix").at("AccountsManager");
		CHECK(shown.find("\tIsLoggedIn True\n\tQVSessionToken (hidden)\n") != shown.npos);
		REQUIRE(engine::replace_file(folder.path() + "/shown", shown));
		CHECK(shown.find("gpgs_session_token") != shown.npos); // the network log is attached
	});

	std::vector<std::string> forms;
	std::ifstream secrets(secrets_path);
	for (std::string line; std::getline(secrets, line);) {
		const std::string secret = engine::from_hex(line).value();
		forms.insert(forms.end(), {secret, line, engine::to_hex(secret, /*is_upper_case=*/true),
		                           engine::to_base64(secret.substr(0, 15))});
	}
	REQUIRE_FALSE(forms.empty());
	for (const auto& file : std::filesystem::recursive_directory_iterator(folder.path())) {
		if (!file.is_regular_file()) continue;
		const std::string content = engine::read_file(file.path()).value();
		for (const std::string& form : forms)
			CHECK_MESSAGE(content.find(form) == content.npos, file.path().string());
	}
}
