/*
 * Turns a mail into message text. The caller asks fault() first, which checks the values that go
 * into headers; compose() relies on that and writes addresses as they are. After the headers comes
 * one base64 part for the body and one for each attachment that can be read, so their bytes cannot
 * be taken for a header or a boundary.
 */
#include "engine/system/mail.h"

#include "engine/system/cryptography.h"
#include "engine/system/files.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <optional>

namespace engine {

namespace {

bool has_control_character(std::string_view text)
{
	return std::ranges::any_of(text, [](unsigned char c) { return c < ' ' || c == 0x7F; });
}

// 99 bytes encode to 132 characters and give lines of 76 and 56. append() stops at the end of the
// text, and empty content gives no line.
std::string base64_lines(std::string_view bytes)
{
	constexpr size_t LINE_LENGTH = 76;
	const std::string encoded = to_base64(bytes);
	std::string lines;
	for (size_t at = 0; at < encoded.size(); at += LINE_LENGTH)
		lines.append(encoded, at, LINE_LENGTH).append("\r\n");
	return lines;
}

std::string with_crlf(std::string_view text)
{
	std::string result;
	for (const char c : text) {
		if (c == '\n' && !result.ends_with('\r')) result += '\r';
		result += c;
	}
	return result;
}

// Returns short ASCII text unchanged, and any other text as folded encoded words (RFC 2047).
std::string header_text(std::string_view text)
{
	constexpr size_t LONGEST_PLAIN_TEXT = 900; // a line of a mail may have 998 bytes
	// 39 bytes become 52 characters of base64; with the 12 around them and "Subject: " before
	// them, the first line has 73.
	constexpr size_t BYTES_PER_WORD = 39;      // keeps a line with an encoded word within 76 characters
	const bool is_ascii = std::ranges::all_of(text, [](unsigned char c) { return c < 0x80; });
	// "=?" starts an encoded word, so plain text that contains it must be encoded too, or a mail
	// program could decode it.
	if (is_ascii && text.size() <= LONGEST_PLAIN_TEXT && text.find("=?") == text.npos)
		return std::string(text);

	std::string words;
	while (!text.empty()) {
		// If byte 39 continues a character that starts at byte 38, the size drops to 38 and the
		// next word takes the whole character. The limit of 1 keeps the loop moving on malformed
		// text.
		size_t size = std::min(BYTES_PER_WORD, text.size());
		while (size > 1 && size < text.size() && (text[size] & 0xC0) == 0x80) --size; // whole characters only
		words += (words.empty() ? "=?UTF-8?B?" : "\r\n =?UTF-8?B?") + to_base64(text.substr(0, size)) + "?=";
		text.remove_prefix(size);
	}
	return words;
}

// Replaces the bytes that cannot stand in a quoted header parameter.
std::string parameter_text(std::string text)
{
	// Works on single bytes, so "é.txt", with two bytes for the "é", becomes "__.txt".
	std::ranges::replace_if(text, [](unsigned char c) { return c >= 0x80 || c == '"' || c == '\\'; }, '_');
	return text;
}

// The current time in the form of RFC 5322, whatever the locale. Date::utc_now() is not thread-safe.
std::string date_text()
{
	constexpr const char* MONTHS[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
	                                  "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
	const std::time_t now = std::time(nullptr);
	std::tm utc = {};
	gmtime_r(&now, &utc);
	char text[80];
	std::snprintf(text, sizeof text, "%d %s %d %02d:%02d:%02d +0000", utc.tm_mday, MONTHS[utc.tm_mon],
	              utc.tm_year + 1900, utc.tm_hour, utc.tm_min, utc.tm_sec);
	return text;
}

} // namespace

bool Mail::is_address(std::string_view text)
{
	constexpr size_t LONGEST_ADDRESS = 254;
	const size_t at = text.find('@');
	return at != text.npos && at > 0 && at + 1 < text.size() && at == text.rfind('@') &&
	       text.size() <= LONGEST_ADDRESS && !has_control_character(text) &&
	       text.find_first_of(" <>(),;:\"\\") == text.npos;
}

std::vector<std::string> Mail::split_addresses(std::string_view list)
{
	std::vector<std::string> addresses;
	while (!list.empty()) {
		const std::string_view entry = list.substr(0, list.find(','));
		// The last entry has no comma after it, so the length to remove is capped; otherwise
		// remove_prefix() would run past the end.
		list.remove_prefix(std::min(entry.size() + 1, list.size()));
		const size_t first = entry.find_first_not_of(' ');
		if (first != entry.npos)
			addresses.emplace_back(entry.substr(first, entry.find_last_not_of(' ') + 1 - first));
	}
	return addresses;
}

std::string Mail::fault() const
{
	if (!is_address(sender)) return "The sender's address is not valid";
	if (recipients.empty()) return "The mail has no recipient";
	if (!std::ranges::all_of(recipients, &is_address)) return "A recipient's address is not valid";
	if (!reply_to.empty() && !is_address(reply_to)) return "The reply address is not valid";
	if (has_control_character(subject)) return "The subject contains a control character";
	if (std::ranges::any_of(attachments, &has_control_character, &MailAttachment::name))
		return "An attachment's name contains a control character";
	return {};
}

std::string Mail::compose() const
{
	const std::string id = random_guid();
	const std::string boundary = "=_" + id; // cannot occur in base64
	std::string text = "Date: " + date_text() + "\r\nFrom: " + sender + "\r\nTo: ";
	for (size_t i = 0; i < recipients.size(); ++i) text += (i > 0 ? ",\r\n " : "") + recipients[i];
	if (!reply_to.empty()) text += "\r\nReply-To: " + reply_to;
	text += "\r\nSubject: " + header_text(subject);
	text += "\r\nMessage-ID: <" + id + sender.substr(sender.find('@')) + ">";
	text += "\r\nMIME-Version: 1.0\r\nContent-Type: multipart/mixed;\r\n boundary=\"" + boundary + "\"\r\n";

	const auto add_part = [&](const std::string& headers, std::string_view content) {
		// The line break before the two dashes belongs to the delimiter; after the headers it also
		// makes the blank line that ends them.
		text += "\r\n--" + boundary + "\r\n" + headers + "\r\nContent-Transfer-Encoding: base64\r\n\r\n";
		text += base64_lines(content);
	};
	add_part("Content-Type: text/plain; charset=UTF-8", with_crlf(body));
	for (const MailAttachment& attachment : attachments) {
		const std::optional<std::string> content =
		    attachment.path.empty() ? attachment.content : read_file(attachment.path);
		// Content given directly counts as present even when it is empty; only a failed read gives
		// no value.
		if (!content) continue;
		add_part("Content-Type: application/octet-stream\r\nContent-Disposition: attachment; filename=\"" +
		             parameter_text(attachment.name) + "\"",
		         *content);
	}
	return text + "\r\n--" + boundary + "--\r\n";
}

} // namespace engine
