#include "engine/core/main_thread.h"
#include "engine/system/files.h"
#include "engine/system/mail_client.h"
#include "tests/engine/system/scratch.h"
#include "tests/support/smtp_server.h"

#include <chrono>
#include <doctest/doctest.h>
#include <initializer_list>
#include <optional>
#include <string>
#include <thread>
#include <vector>

using namespace engine;
using Security = SmtpServer::Security;

namespace {

const Mail LETTER = {.sender = "game@example.com", .recipients = {"help@example.com"}, .subject = "Hello"};

MailServer account_at(const SmtpServer& server)
{
	return {"127.0.0.1", server.port(), SmtpServer::USER, SmtpServer::PASSWORD};
}

std::string error_of_sending(const MailServer& server, const Mail& mail)
{
	std::optional<std::string> result;
	MailClient::send(server, mail, [&](const std::string& error) { result = error; });
	CHECK_FALSE(result);
	for (; !result; run_main_thread_work()) std::this_thread::sleep_for(std::chrono::milliseconds(2));
	return *result;
}

} // namespace

TEST_CASE("Mail: a message arrives unchanged, with its attachments")
{
	const ScratchFolder folder;
	std::string bytes;
	for (int i = 0; i < 100'000; ++i) bytes += char(i * 7);
	REQUIRE(replace_file(folder.path + "/save", bytes));

	Mail mail = LETTER;
	mail.recipients = Mail::split_addresses(" a@example.com, b@example.com ,");
	mail.reply_to = "player@example.org";
	mail.subject = "Ein Gruß an alle Bären, Füchse und Möwen: こんにちは、ありがとうございました";
	mail.body = "First line\n.\nQUIT\nÜber " + std::string(2000, 'x');
	mail.attachments = {{.name = "Notes.txt", .content = "some notes"},
	                    {.name = "Missing", .path = folder.path + "/missing"},
	                    {.name = "a\"b", .path = folder.path + "/save"}};
	SmtpServer server;
	REQUIRE(error_of_sending(account_at(server), mail) == "");

	ReceivedMail received = server.mails().at(0);
	CHECK(received.recipients == std::vector<std::string>{"a@example.com", "b@example.com"});
	CHECK(received.headers["From"] == mail.sender);
	CHECK(received.headers["Reply-To"] == mail.reply_to);
	CHECK(received.headers["Subject"] == mail.subject);
	CHECK(received.body == mail.body);
	CHECK(received.attachments.size() == 2);
	CHECK(received.attachments["Notes.txt"] == "some notes");
	CHECK((received.attachments["a_b"] == bytes));
}

TEST_CASE("Mail: a server that cannot prove its identity gets neither the login nor the message")
{
	for (const Security security :
	     {Security::UnknownCertificate, Security::OtherHostsCertificate, Security::NoTls}) {
		CAPTURE(int(security));
		const SmtpServer server(security);
		CHECK(error_of_sending(account_at(server), LETTER) != "");
		const std::string transcript = server.transcript();
		CHECK(transcript.starts_with("EHLO"));
		CHECK(transcript.find("AUTH") == transcript.npos);
		CHECK(transcript.find("MAIL") == transcript.npos);
	}
}

TEST_CASE("Mail: line breaks and second addresses in headers are refused before connecting")
{
	const SmtpServer server;
	for (const auto spoil : std::initializer_list<void (*)(Mail&)>{
	         [](Mail& mail) { mail.subject = "Hi\r\nBcc: thief@example.org"; },
	         [](Mail& mail) { mail.reply_to = "me@example.org\nX-Added:1"; },
	         [](Mail& mail) { mail.sender = "game@example.com\r"; },
	         [](Mail& mail) { mail.recipients.push_back("a@example.com>\r\nDATA"); },
	         [](Mail& mail) { mail.recipients = {"a@example.com,b@example.com"}; },
	         [](Mail& mail) { mail.recipients.clear(); },
	         [](Mail& mail) { mail.attachments = {{"a\nb"}}; },
	     }) {
		Mail mail = LETTER;
		spoil(mail);
		CHECK(error_of_sending(account_at(server), mail) != "");
	}
	CHECK(server.transcript() == "");
}

TEST_CASE("Mail: every failed delivery ends with an error that holds no password")
{
	SmtpServer server;
	MailServer account = account_at(server);
	SUBCASE("wrong password") { account.password += "-mistyped"; }
	SUBCASE("message refused") { server.is_refusing = true; }
	SUBCASE("invalid host name") { account.host = "user@127.0.0.1"; }
	SUBCASE("no server at the port") { account.port = 1; }
	SUBCASE("silent server")
	{
		server.is_stalling = true;
		account.timeout_seconds = 1;
	}
	const std::string error = error_of_sending(account, LETTER);
	CHECK(error != "");
	CHECK(error.find(SmtpServer::PASSWORD) == error.npos);
	CHECK(server.mails().empty());
}
