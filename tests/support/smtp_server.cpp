#include "tests/support/smtp_server.h"

#include "engine/system/cryptography.h"
#include "engine/system/mail_client.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"

#include <algorithm>
#include <arpa/inet.h>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <doctest/doctest.h>
#include <memory>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <optional>
#include <string_view>
#include <sys/socket.h>
#include <unistd.h>

namespace {

// Removes and returns the text before the first separator, or all of it if there is none.
std::string_view take_until(std::string_view& text, std::string_view separator)
{
	const std::string_view taken = text.substr(0, text.find(separator));
	text.remove_prefix(std::min(text.size(), taken.size() + separator.size()));
	return taken;
}

std::string between(std::string_view text, std::string_view start, std::string_view end)
{
	take_until(text, start);
	return std::string(take_until(text, end));
}

std::string decode(std::string_view base64) { return engine::from_base64(base64).value_or("(not base64)"); }

// Gives the context a new self-signed certificate for the address, and returns that certificate as PEM.
std::string install_certificate(SSL_CTX* tls, const std::string& address)
{
	const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), &EVP_PKEY_free);
	const std::unique_ptr<X509, decltype(&X509_free)> owner(X509_new(), &X509_free);
	X509* const certificate = owner.get();
	X509_set_version(certificate, X509_VERSION_3);
	X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
	X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
	X509_NAME* const name = X509_get_subject_name(certificate);
	X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("Test"), -1,
	                           -1, 0);
	X509_set_issuer_name(certificate, name);
	X509_EXTENSION* const names =
	    X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, ("IP:" + address).c_str());
	X509_add_ext(certificate, names, -1);
	X509_EXTENSION_free(names);
	X509_set_pubkey(certificate, key.get());
	REQUIRE(X509_sign(certificate, key.get(), EVP_sha256()) > 0);
	REQUIRE(SSL_CTX_use_certificate(tls, certificate) == 1);
	REQUIRE(SSL_CTX_use_PrivateKey(tls, key.get()) == 1);

	const std::unique_ptr<BIO, decltype(&BIO_free)> memory(BIO_new(BIO_s_mem()), &BIO_free);
	PEM_write_bio_X509(memory.get(), certificate);
	char* pem = nullptr;
	const long size = BIO_get_mem_data(memory.get(), &pem);
	return std::string(pem, size_t(size));
}

struct Connection {
	int socket;
	std::unique_ptr<SSL, decltype(&SSL_free)> tls = {nullptr, &SSL_free};

	void say(const std::string& line) const
	{
		const std::string text = line + "\r\n";
		tls ? SSL_write(tls.get(), text.data(), int(text.size())) : write(socket, text.data(), text.size());
	}

	std::optional<std::string> read_line() const // without its CRLF; nullopt once the client has gone
	{
		std::string line;
		for (char c = 0; !line.ends_with("\r\n"); line += c)
			if ((tls ? SSL_read(tls.get(), &c, 1) : read(socket, &c, 1)) != 1) return std::nullopt;
		return line.substr(0, line.size() - 2);
	}

	bool start_tls(SSL_CTX* context)
	{
		tls.reset(SSL_new(context));
		return SSL_set_fd(tls.get(), socket) == 1 && SSL_accept(tls.get()) == 1;
	}
};

} // namespace

ReceivedMail::ReceivedMail(const std::string& raw)
{
	std::string_view rest = raw;
	std::string name;
	for (std::string_view line; !(line = take_until(rest, "\r\n")).empty();) {
		if (!line.starts_with(' ')) name = take_until(line, ":");
		line.remove_prefix(std::min<size_t>(1, line.size()));
		headers[name] += line.starts_with("=?UTF-8?B?") ? decode(between(line, "?B?", "?=")) : line;
	}
	const std::string boundary = "--" + between(headers["Content-Type"], "boundary=\"", "\"");
	take_until(rest, boundary);
	while (rest.starts_with("\r\n")) {
		std::string_view part = take_until(rest, boundary);
		const std::string file_name = between(take_until(part, "\r\n\r\n"), "filename=\"", "\"");
		(file_name.empty() ? body : attachments[file_name]) = decode(part);
	}
	std::erase(body, '\r');
}

SmtpServer::SmtpServer(Security security)
{
	// A client that rejects the certificate closes the connection while the server still writes.
	std::signal(SIGPIPE, SIG_IGN);
	engine::MailClient::TrustedCertificate.clear();
	if (security != Security::NoTls) {
		m_tls = SSL_CTX_new(TLS_server_method());
		const std::string certificate = install_certificate(
		    m_tls, security == Security::OtherHostsCertificate ? "192.0.2.1" : "127.0.0.1");
		if (security != Security::UnknownCertificate) engine::MailClient::TrustedCertificate = certificate;
	}

	sockaddr_in address = {};
	address.sin_family = AF_INET;
	address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
	socklen_t size = sizeof address;
	m_socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
	REQUIRE(bind(m_socket, reinterpret_cast<sockaddr*>(&address), size) == 0);
	REQUIRE(listen(m_socket, 4) == 0);
	getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
	m_port = ntohs(address.sin_port);
	m_thread = std::thread([this] { serve(); });
}

SmtpServer::~SmtpServer()
{
	is_stalling = false;
	shutdown(m_socket, SHUT_RDWR); // makes accept() fail
	m_thread.join();
	close(m_socket);
	SSL_CTX_free(m_tls);
}

void SmtpServer::use_as_mail_host() const
{
	using hadrix::ABVariables;
	setenv("TALLOWICK_MAIL_USER", USER, /*overwrite=*/true);
	setenv("TALLOWICK_MAIL_PASSWORD", PASSWORD, /*overwrite=*/true);
	ABVariables::FEEDBACK_SENDER_HOST->var_value_changed_listener("127.0.0.1");
	ABVariables::FEEDBACK_SENDER_PORT->var_value_changed_listener(m_port);
	REQUIRE(ABVariables::FEEDBACK_SENDER_PASSWORD.Value() == PASSWORD);
}

std::vector<ReceivedMail> SmtpServer::mails() const
{
	const std::lock_guard lock(m_mutex);
	return m_mails;
}

std::string SmtpServer::transcript() const
{
	const std::lock_guard lock(m_mutex);
	return m_transcript;
}

void SmtpServer::serve()
{
	for (int client; (client = accept(m_socket, nullptr, nullptr)) >= 0; close(client)) {
		while (is_stalling) std::this_thread::sleep_for(std::chrono::milliseconds(5));
		converse(client);
	}
}

void SmtpServer::converse(int socket)
{
	Connection client{socket};
	const auto receive_line = [&] {
		std::optional<std::string> line = client.read_line();
		const std::lock_guard lock(m_mutex);
		if (line) m_transcript += *line + "\n";
		return line;
	};
	bool is_logged_in = false;
	std::vector<std::string> recipients;

	client.say("220 test");
	for (std::optional<std::string> line; (line = receive_line());) {
		if (line->starts_with("EHLO")) {
			// Offers the login without encryption too, so that tests notice a client that would use it.
			client.say(m_tls && !client.tls ? "250-test\r\n250-STARTTLS\r\n250 AUTH PLAIN"
			                                : "250-test\r\n250 AUTH PLAIN");
		} else if (line == "STARTTLS" && m_tls) {
			client.say("220 ready");
			if (!client.start_tls(m_tls)) return;
		} else if (line == "AUTH PLAIN") {
			client.say("334 ");
			is_logged_in = decode(receive_line().value_or("")) == '\0' + std::string(USER) + '\0' + PASSWORD;
			client.say(is_logged_in ? "235 welcome" : "535 wrong password");
		} else if (line == "QUIT") {
			return client.say("221 bye");
		} else if (!is_logged_in) {
			client.say("530 log in first");
		} else if (line == "DATA") {
			client.say("354 go on");
			std::string raw;
			while ((line = receive_line()) && line != ".") raw += *line + "\r\n";
			const bool is_accepted = line && !is_refusing;
			if (is_accepted) {
				const std::lock_guard lock(m_mutex);
				m_mails.emplace_back(raw).recipients = recipients;
			}
			client.say(is_accepted ? "250 queued" : "554 refused");
		} else {
			if (line->starts_with("RCPT TO:")) recipients.push_back(between(*line, "<", ">"));
			client.say("250 ok");
		}
	}
}
