#include "engine/system/languages.h"

#include "engine/values/date.h"
#include "engine/values/utf8.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <map>
#include <memory>
#include <mutex>
#include <tuple>
#include <unicode/coll.h>
#include <unicode/dtptngen.h>
#include <unicode/gregocal.h>
#include <unicode/normalizer2.h>
#include <unicode/numberformatter.h>
#include <unicode/plurrule.h>
#include <unicode/smpdtfmt.h>
#include <unicode/uchar.h>

namespace engine {

namespace {

using NumberKey = std::tuple<int, int, int, bool, bool>;
enum class DateKind { ShortDate, LongDate, ShortTime, LongTime };

// What ICU knows of one language. Made once and never freed, so that other threads may go on using it while
// the language changes.
struct Rules {
	std::string name;
	icu::Locale locale;
	std::unique_ptr<icu::Collator> order;
	std::unique_ptr<icu::PluralRules> plurals;
	std::mutex mutex; // for what follows, made when it is first asked for
	std::map<NumberKey, icu::number::LocalizedNumberFormatter> numbers;
	std::map<DateKind, std::unique_ptr<icu::DateFormat>> dates;
};

icu::UnicodeString decode(std::string_view text)
{
	return icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())});
}

std::string encode(const icu::UnicodeString& text)
{
	std::string result;
	return text.toUTF8String(result);
}

// Our fonts lack the narrow no-break space that some languages put between digits or before "PM".
std::string encode_for_display(icu::UnicodeString text)
{
	return encode(text.findAndReplace(u"\u202F", u"\u00A0"));
}

Rules* rules_of(const std::string& name)
{
	static std::mutex s_mutex;
	static auto& known = *new std::map<std::string, Rules>;
	const std::lock_guard lock(s_mutex);
	const auto [place, is_new] = known.try_emplace(name);
	Rules& rules = place->second;
	if (is_new) {
		UErrorCode status = U_ZERO_ERROR;
		rules.name = name;
		rules.locale = icu::Locale::forLanguageTag(name, status);
		status = U_ZERO_ERROR; // an invalid name falls back to language-neutral rules
		rules.order.reset(icu::Collator::createInstance(rules.locale, status));
		rules.plurals.reset(icu::PluralRules::forLocale(rules.locale, status));
	}
	return &rules;
}

std::atomic<Rules*>& current()
{
	static std::atomic<Rules*> rules = rules_of(device_language());
	return rules;
}

std::string write_number(double value, const NumberStyle& style, bool is_percent)
{
	using namespace icu::number;
	const int least = std::clamp(style.least_decimals, 0, 99),
	          most = std::clamp(style.most_decimals, least, 99);
	const int digits = std::clamp(style.least_digits, 1, 99);
	Rules& rules = *current();
	const std::lock_guard lock(rules.mutex);
	const auto [place, is_new] =
	    rules.numbers.try_emplace({least, most, digits, style.is_grouped, is_percent});
	LocalizedNumberFormatter& formatter = place->second;
	if (is_new) {
		formatter = NumberFormatter::withLocale(rules.locale)
		                .precision(Precision::minMaxFraction(least, most))
		                .roundingMode(UNUM_ROUND_HALFUP)
		                .integerWidth(IntegerWidth::zeroFillTo(digits))
		                .grouping(style.is_grouped ? UNUM_GROUPING_AUTO : UNUM_GROUPING_OFF)
		                .sign(UNUM_SIGN_NEGATIVE); // no "-0"
		if (is_percent) formatter = formatter.unit(icu::NoUnit::percent()).scale(Scale::powerOfTen(2));
	}
	UErrorCode status = U_ZERO_ERROR;
	return encode_for_display(formatter.formatDouble(value, status).toString(status));
}

std::unique_ptr<icu::DateFormat> make_date_format(const icu::Locale& locale, DateKind kind)
{
	using icu::DateFormat;
	UErrorCode status = U_ZERO_ERROR;
	std::unique_ptr<DateFormat> format;
	if (kind == DateKind::LongDate)
		format.reset(DateFormat::createDateInstance(DateFormat::kFull, locale));
	else if (kind == DateKind::ShortTime)
		format.reset(DateFormat::createTimeInstance(DateFormat::kShort, locale));
	else if (kind == DateKind::LongTime)
		format.reset(DateFormat::createTimeInstance(DateFormat::kMedium, locale));
	else
		format.reset(DateFormat::createInstanceForSkeleton("yMd", locale, status)); // the year in full
	auto calendar = std::make_unique<icu::GregorianCalendar>(*icu::TimeZone::getGMT(), locale, status);
	calendar->setGregorianChange(-1e17, status); // one calendar for all times
	format->adoptCalendar(calendar.release());
	return format;
}

std::string write_date(const Date& date, DateKind kind)
{
	Rules& rules = *current();
	const std::lock_guard lock(rules.mutex);
	std::unique_ptr<icu::DateFormat>& format = rules.dates[kind];
	if (!format) format = make_date_format(rules.locale, kind);
	icu::UnicodeString text;
	return encode_for_display(format->format(double((date.ticks() - UNIX_EPOCH_TICKS) / 10'000), text));
}

} // namespace

std::string device_language()
{
	for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
		const char* value = std::getenv(variable);
		if (!value || !*value) continue;
		std::string name(value, std::strcspn(value, ".@")); // as in "pt_BR.UTF-8"
		std::replace(name.begin(), name.end(), '_', '-');
		return name == "C" || name == "POSIX" ? "en-US" : name;
	}
	return "en-US";
}

std::string player_language() { return current().load()->name; }
void set_player_language(const std::string& name) { current() = rules_of(name); }

int compare_names(std::string_view a, std::string_view b)
{
	UErrorCode status = U_ZERO_ERROR;
	const icu::StringPiece first(a.data(), int32_t(a.size())), second(b.data(), int32_t(b.size()));
	const int order = current().load()->order->compareUTF8(first, second, status);
	return order != 0 ? order : a.compare(b);
}

std::string to_lower(std::string_view text) { return encode(decode(text).toLower(icu::Locale::getRoot())); }
std::string to_upper(std::string_view text) { return encode(decode(text).toUpper(icu::Locale::getRoot())); }
std::string to_player_lower(std::string_view text)
{
	return encode(decode(text).toLower(current().load()->locale));
}
std::string to_player_upper(std::string_view text)
{
	return encode(decode(text).toUpper(current().load()->locale));
}

std::string remove_accents(std::string_view text)
{
	UErrorCode status = U_ZERO_ERROR;
	const icu::UnicodeString apart =
	    icu::Normalizer2::getNFDInstance(status)->normalize(decode(text), status);
	icu::UnicodeString plain;
	for (int32_t i = 0; i < apart.length(); i = apart.moveIndex32(i, 1))
		if (u_charType(apart.char32At(i)) != U_NON_SPACING_MARK) plain.append(apart.char32At(i));
	return encode(icu::Normalizer2::getNFCInstance(status)->normalize(plain, status));
}

std::string cut_text(std::string_view text, size_t first, size_t count)
{
	text.remove_prefix(byte_of_character(text, first));
	return std::string(text.substr(0, byte_of_character(text, count)));
}

std::string repair_text(std::string_view text) { return encode(decode(text)); }

std::string player_number(double value, const NumberStyle& style)
{
	return write_number(value, style, false);
}
std::string player_percent(double fraction, const NumberStyle& style)
{
	return write_number(fraction, style, true);
}

// The sign takes the place of the code, because ICU's own signs depend on the language: a mere "$" in some.
std::string player_price(double amount, const std::string& currency_code, const std::string& sign)
{
	UErrorCode status = U_ZERO_ERROR;
	const icu::CurrencyUnit currency(icu::StringPiece(currency_code), status);
	std::string text = encode_for_display(icu::number::NumberFormatter::withLocale(current().load()->locale)
	                                          .unit(currency)
	                                          .unitWidth(UNUM_UNIT_WIDTH_ISO_CODE)
	                                          .formatDouble(amount, status)
	                                          .toString(status));
	replace_all(text, currency_code, sign);
	return text;
}

std::string player_plural_form(double number)
{
	const icu::PluralRules* const plurals = current().load()->plurals.get();
	return plurals ? encode(plurals->select(std::abs(number))) : "other";
}

std::string player_date(const Date& date, DateLength length)
{
	return write_date(date, length == DateLength::Short ? DateKind::ShortDate : DateKind::LongDate);
}

std::string player_time(const Date& date, DateLength length)
{
	return write_date(date, length == DateLength::Short ? DateKind::ShortTime : DateKind::LongTime);
}

} // namespace engine
