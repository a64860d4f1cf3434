// A mail server with STARTTLS on the loopback interface, and a reader for the messages that it receives.
#pragma once

#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

struct ssl_ctx_st;

// A decoded message. `raw` may also be the content of a file in the outbox.
struct ReceivedMail {
	explicit ReceivedMail(const std::string& raw);
	std::map<std::string, std::string> headers;     // unfolded, with encoded words decoded
	std::string body;                               // with "\n" line ends
	std::map<std::string, std::string> attachments; // content by file name
	std::vector<std::string> recipients;            // of the SMTP envelope
};

// Serves on a thread of its own, so a test that plays the game creates it inside the script:
//
//	GameFolder().play([] {
//		SmtpServer server;
//		server.use_as_mail_host();
//		... CHECK(server.mails().at(0).headers["Subject"] == ...);
class SmtpServer {
public:
	static constexpr const char* USER = "postmaster-of-the-test";
	static constexpr const char* PASSWORD = "open-sesame-4711";

	enum class Security { Trusted, UnknownCertificate, OtherHostsCertificate, NoTls };
	explicit SmtpServer(Security security = Security::Trusted);
	~SmtpServer();

	int port() const { return m_port; } // the host is "127.0.0.1"
	// Points the feedback variables at this server. It must be the script's first step, because the account
	// is read from the environment only once.
	void use_as_mail_host() const;

	std::vector<ReceivedMail> mails() const;
	std::string transcript() const; // every line that clients have sent, whether encrypted or not

	std::atomic<bool> is_refusing = false; // rejects each message after its upload
	std::atomic<bool> is_stalling = false; // withholds the greeting; needs set_lockstep(false)

private:
	void serve();
	void converse(int socket);

	ssl_ctx_st* m_tls = nullptr; // null for NoTls
	int m_socket = -1;
	int m_port = 0;
	mutable std::mutex m_mutex;
	std::vector<ReceivedMail> m_mails;
	std::string m_transcript;
	std::thread m_thread;
};
