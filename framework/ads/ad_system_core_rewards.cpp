// Rewarded videos, offerwalls and their rewards.
#include "engine/system/preferences.h"
#include "engine/values/number_text.h"
#include "framework/ads/ad_system_core.h"
#include "framework/ads/history_report.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/metrics/apps_flyer.h"
#include "framework/services/metrics/metrics_keys.h"

#include <sstream>

namespace hadrix {

using engine::Preferences;
using engine::Value;
using engine::ValueMap;
using Keys = MetricsKeysAdSystem;

// Separates the entries of a saved history. An entry must not contain it, since loaded() would
// read that entry back as two.
static constexpr char HISTORY_DELIMITER = '|';

// Returns an empty string if the member is missing or not a text.
static std::string text_of(const ValueMap& details, const char* key)
{
	const Value* const member = details.find(key);
	return member ? member->get_or(std::string()) : std::string();
}

// Always returns a RewardInfo. A problem is reported through m_error_message, and the granted
// listeners treat a reward with a message there as failed. So each branch that finds a failure has
// to leave a text that is not empty.
RewardInfo AdSystemCore::parse_reward(const Request& request, Text text)
{
	// Kept apart from the details, because an unreadable text and a valid empty object would
	// otherwise look the same below.
	const std::optional<ValueMap> decoded = MiniJsonExtensions::dictionary_from_json(text);
	const ValueMap details = decoded.value_or(ValueMap());
	RewardInfo reward;
	reward.m_provider_name = text_of(details, JSON_KEY_PROVIDER_NAME);
	reward.m_placement_alias = text_of(details, JSON_KEY_PLACEMENT_ALIAS);
	reward.m_is_offerwall = request.type == ServiceType::Offerwall;
	reward.m_additional_data = text_of(details, JSON_KEY_ADDITIONAL_DATA);
	// If the adapter names no placement id, the one of the provider being asked is used, which is
	// empty if the profile gives none. Once all providers have failed there is no provider left,
	// and the id is "unknown".
	if (details.contains(JSON_KEY_PLACEMENT_ID))
		reward.m_placement_id = text_of(details, JSON_KEY_PLACEMENT_ID);
	else
		reward.m_placement_id =
		    request.provider ? request.provider->m_provider_placement_id.value_or("") : "unknown";

	// The first case that applies wins. An amount of "25" gives 25, while "abc" gives an error
	// that quotes it. A failure message is looked at only if there is no amount.
	if (!decoded)
		reward.m_error_message = "Reward details are not a JSON object: " + text;
	else if (details.contains(JSON_KEY_REWARD_AMOUNT)) {
		const std::string amount = text_of(details, JSON_KEY_REWARD_AMOUNT);
		if (const std::optional<int32_t> parsed = engine::parse_int(amount))
			reward.m_reward_amount = *parsed;
		else
			reward.m_error_message = "Reward string failed to parse into an integer. String: " + amount;
	} else if (details.contains(JSON_KEY_REWARD_FAILED_MESSAGE)) {
		reward.m_error_message = text_of(details, JSON_KEY_REWARD_FAILED_MESSAGE);
		// An empty message would pass for success, so a general one takes its place.
		if (reward.m_error_message.empty())
			reward.m_error_message = "Unknown reward error; failure message was not provided";
	}
	return reward;
}

// ---- Rewarded videos

// Reports a video during which the previous run ended.
void AdSystemCore::init_incent_video()
{
	// The stored value is still active only if nothing reset it before the previous run ended.
	if (Preferences::get_int(VIDEO_DISPLAY_ATTEMPT_SAVE_KEY) != VIDEO_DISPLAY_ATTEMPT_ACTIVE_VALUE) return;
	Metrics::track_event_normal(MetricEventData(Keys::EVENT_INCENT_VIDEO_DISPLAY_MISSED));
	// Without this reset, the same missed video would be reported again at the next start.
	save_video_display_attempt(false);
}

// Written to disk at once, because the record must survive a crash.
void AdSystemCore::save_video_display_attempt(bool is_active)
{
	Preferences::set_int(VIDEO_DISPLAY_ATTEMPT_SAVE_KEY, is_active ? VIDEO_DISPLAY_ATTEMPT_ACTIVE_VALUE
	                                                               : VIDEO_DISPLAY_ATTEMPT_INACTIVE_VALUE);
	Preferences::flush();
}

bool AdSystemCore::load_incent_video(Text alias, bool show_immediately, const AdRequestData& data)
{
	return load(m_incent_video, alias, show_immediately, data);
}

void AdSystemCore::incent_video_failed_to_load_listener(Text text)
{
	on_failed_to_load(m_incent_video, text);
}
void AdSystemCore::incent_video_loaded_listener(Text text) { raise(on_incent_video_loaded_event, text); }
void AdSystemCore::incent_video_dismissed_listener(Text text) { on_dismissed(m_incent_video, text); }

void AdSystemCore::incent_video_displayed_listener(Text text)
{
	track_metrics(m_incent_video, text, Keys::EVENT_INCENT_VIDEO_DISPLAYED, MetricsLevel::Vital);
	raise(on_incent_video_displayed_event, text);
}

void AdSystemCore::incent_video_clicked_listener(Text text)
{
	track_metrics(m_incent_video, text, Keys::EVENT_INCENT_VIDEO_PRESSED, MetricsLevel::Vital);
}

void AdSystemCore::incent_video_reward_granted_listener(Text text)
{
	const RewardInfo reward = parse_incent_video_reward_info(text);
	// A grant whose details cannot be read must not reach the game as a reward, so it takes the
	// same path as a failure that the adapter reports itself.
	if (!reward.m_error_message.empty()) return fail_incent_video_reward(reward);
	on_incent_video_reward_granted_event(reward);
	track_reward_metrics(m_incent_video, reward, Keys::EVENT_INCENT_VIDEO_REWARD_GRANTED);
	AppsFlyer::track_event("VideoCompleted", ValueMap{{"af_adrev_placement_id", reward.m_placement_alias}});
}

void AdSystemCore::incent_video_reward_failed_listener(Text text)
{
	fail_incent_video_reward(parse_incent_video_reward_info(text));
}

// Shared by rewards that the adapter reports as failed and by grants that parse_reward() could not
// read. The game hears of the failure before the metric is sent.
void AdSystemCore::fail_incent_video_reward(const RewardInfo& reward)
{
	on_incent_video_reward_failed_event(reward);
	track_reward_metrics(m_incent_video, reward, Keys::EVENT_INCENT_VIDEO_REWARD_FAILED, /*is_failure=*/true);
}

// Records a metric and raises no event, so the game must not expect a reward from this report.
// That comes with incent_video_reward_granted_listener().
void AdSystemCore::track_incent_video_reward_earned_listener(Text text)
{
	track_reward_metrics(m_incent_video, parse_incent_video_reward_info(text),
	                     Keys::EVENT_INCENT_VIDEO_REWARD_EARNED);
}

// ---- The offerwall's histories

static AdSystemCore::History& loaded(std::optional<AdSystemCore::History>& history, const char* save_key)
{
	// The preferences are read once; after that the copy in memory is the one that counts. The
	// returned reference points into the core's own member, so what add_entry() adds is seen by
	// everyone who holds it.
	if (history) return *history;
	history.emplace(AdSystemCore::MAX_NUM_OFFERWALL_HISTORY);
	std::istringstream stored(Preferences::get_string(save_key));
	// Entries are added in the order in which they were saved. Empty pieces are skipped, so an
	// empty stored text gives an empty history.
	for (std::string entry; std::getline(stored, entry, HISTORY_DELIMITER);)
		if (!entry.empty()) history->Add(entry);
	return *history;
}

// Adds "first - second - date" and saves the history.
static void add_entry(AdSystemCore::History& history, const char* save_key, const std::string& first,
                      const std::string& second)
{
	// The whole history is written back each time. It must therefore come from
	// OfferwallDisplayHistory() or OfferwallRewardedHistory(), which load the saved entries first;
	// a fresh buffer would overwrite them.
	history.Add(first + " - " + second + " - " + QVDateTime::Now().text());
	std::string stored;
	for (const std::string& entry : history) stored += entry + HISTORY_DELIMITER;
	// Removes the delimiter after the last entry, so that entries x and y are stored as "x|y". The
	// text cannot be empty here, because an entry has just been added.
	stored.pop_back();
	Preferences::set_string(save_key, stored);
}

AdSystemCore::History& AdSystemCore::OfferwallDisplayHistory()
{
	return loaded(m_offerwall_display_history, ENTRY_OFFERWALL_DISPLAY_HISTORY_SAVE_KEY);
}

AdSystemCore::History& AdSystemCore::OfferwallRewardedHistory()
{
	return loaded(m_offerwall_rewarded_history, ENTRY_OFFERWALL_REWARDED_HISTORY_SAVE_KEY);
}

void AdSystemCore::add_offerwall_display(Text provider, Text alias)
{
	add_entry(OfferwallDisplayHistory(), ENTRY_OFFERWALL_DISPLAY_HISTORY_SAVE_KEY, provider, alias);
}

StatusReport::Status AdSystemCore::on_request_status_listener()
{
	// Asking for the report may be the first use of the histories, in which case they are loaded
	// now.
	const std::string text = history_report("Offerwall Display History:", OfferwallDisplayHistory()) +
	                         history_report("Offerwall Reward History:", OfferwallRewardedHistory());
	return {"Hadrix", OFFERWALL_SYSTEM_IDENTIFIER, text, {}};
}

// ---- Offerwalls

void AdSystemCore::init_offerwall()
{
	StatusReport::subscribe(StatusReport::provider<&AdSystemCore::on_request_status_listener>(this));
}

void AdSystemCore::start_offerwall()
{
	// Without adapters the flag stays false, so a call that comes before they exist does not use
	// up the one start.
	if (m_has_started || m_ad_sdk_wrappers.empty()) return;
	// Set before the loop, so a call made from within an adapter's start() returns at once.
	// Adapters that do not serve IOfferwall are passed over.
	m_has_started = true;
	for (const auto& adapter : m_ad_sdk_wrappers)
		if (auto* const offerwall = dynamic_cast<IOfferwall*>(adapter.get())) offerwall->start();
}

bool AdSystemCore::load_offerwall(Text alias, bool show_immediately, const AdRequestData& data)
{
	return load(m_offerwall, alias, show_immediately, data);
}

void AdSystemCore::offerwall_failed_to_load_listener(Text text) { on_failed_to_load(m_offerwall, text); }
void AdSystemCore::offerwall_loaded_listener(Text text) { raise(on_offerwall_loaded_event, text); }
void AdSystemCore::offerwall_dismissed_listener(Text text) { on_dismissed(m_offerwall, text); }

void AdSystemCore::offerwall_displayed_listener(Text text)
{
	// Besides sending the metric, this adds the display to the saved history, before the game's
	// handlers run.
	track_metrics(m_offerwall, text, Keys::EVENT_OFFERWALL_DISPLAYED, MetricsLevel::Vital);
	raise(on_offerwall_displayed_event, text);
}

void AdSystemCore::offerwall_clicked_listener(Text text)
{
	track_metrics(m_offerwall, text, Keys::EVENT_OFFERWALL_PRESSED, MetricsLevel::Vital);
}

// A valid grant goes to the game first, then to the metrics, the saved history and AppsFlyer. A
// grant with an error leaves before all of these and ends up in fail_offerwall_reward().
void AdSystemCore::offerwall_reward_granted_listener(Text text)
{
	const RewardInfo reward = parse_offerwall_reward_info(text);
	if (!reward.m_error_message.empty()) return fail_offerwall_reward(reward);
	on_offerwall_reward_granted_event(reward);
	track_reward_metrics(m_offerwall, reward, Keys::EVENT_OFFERWALL_REWARD_GRANTED);
	// Gives an entry such as "+25 - SomeProvider - date". The plus sign is part of the text, and
	// the provider stands second here, unlike in the display history.
	add_entry(OfferwallRewardedHistory(), ENTRY_OFFERWALL_REWARDED_HISTORY_SAVE_KEY,
	          "+" + engine::number_text(reward.m_reward_amount), reward.m_provider_name);
	AppsFlyer::track_event("OfferCompleted", ValueMap{{"af_adrev_network_name", reward.m_provider_name},
	                                                  {"af_quantity", reward.m_reward_amount},
	                                                  {"af_adrev_placement_id", reward.m_placement_alias}});
}

void AdSystemCore::offerwall_reward_failed_listener(Text text)
{
	fail_offerwall_reward(parse_offerwall_reward_info(text));
}

// Failed rewards are reported to the game and the metrics but leave no entry in the rewarded
// history.
void AdSystemCore::fail_offerwall_reward(const RewardInfo& reward)
{
	on_offerwall_reward_failed_event(reward);
	track_reward_metrics(m_offerwall, reward, Keys::EVENT_OFFERWALL_REWARD_FAILED, /*is_failure=*/true);
}

// Like its counterpart for videos, this sends a metric without raising an event or touching the
// rewarded history.
void AdSystemCore::track_offerwall_reward_earned_listener(Text text)
{
	track_reward_metrics(m_offerwall, parse_offerwall_reward_info(text), Keys::EVENT_OFFERWALL_REWARD_EARNED);
}

// Here the adapter itself chooses the name of the metric, through EVENT_NAME. A name such as
// "OfferwallDismissed" is dropped because of its ending, and a missing one becomes an empty text,
// which track_metrics() ignores.
void AdSystemCore::track_offerwall_action_listener(Text text)
{
	const ValueMap details = parse_event_details_json(text);
	const std::string event_name = text_of(details, JSON_KEY_EVENT_NAME);
	if (event_name.ends_with("Dismissed")) return;
	// The original text is passed on, since track_metrics() parses the provider, the alias and any
	// error from it once more. The placement id has to be given separately, because that method
	// does not read it from the details.
	track_metrics(m_offerwall, text, event_name, MetricsLevel::Vital,
	              text_of(details, JSON_KEY_PLACEMENT_ID));
}

} // namespace hadrix
