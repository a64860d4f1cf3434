// Runs the ad system without the game, and provides ad adapters whose answers a test chooses.
#pragma once

#include "engine/core/function.h"
#include "engine/core/loop.h"
#include "framework/ads/ad_system.h"
#include "framework/ads/ad_system_core.h"
#include "framework/ads/adapters/iron_source_adapter.h"
#include "framework/services/metrics/metric_event_data.h"
#include "platform/recorder.h"
#include "tests/engine/system/scratch.h"
#include "tests/support/ads.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>
#include <memory>
#include <string>
#include <vector>

namespace ad_test {

using Lines = std::vector<std::string>;
using Text = const std::string&;
using Type = hadrix::AdMediation::ServiceType;

// Each start() runs in a process of its own, with the framework's services started and the device offline.
// The ad system is not yet initialized.
struct AdFolder : ScratchFolder {
	void start(const std::function<void()>& script) const;
};
void set_online(bool is_online); // returns once the change has been announced

// Each returns what happened since it was last called.
Lines take_events();                                 // "failed NoProfile menu", "granted 5 id"
std::vector<hadrix::MetricEventData> take_metrics(); // only those of the ad system
Lines take_metric_names();                           // the last word of each: "FailedToLoad"
Lines take_calls();                                  // of the scripted adapters: "A show a"

// The arguments of each call to a stand-in's method, joined by spaces.
Lines calls_of(const char* plugin, const char* method);
inline bool is_quitting() { return engine::Loop::current().is_quitting(); }

class ScriptedAdapter : public hadrix::AdWrapperBase,
                        public hadrix::ServiceOfType<hadrix::IInterstitial, Type::Interstitial>,
                        public hadrix::ServiceOfType<hadrix::IIncentVideo, Type::IncentVideo>,
                        public hadrix::ServiceOfType<hadrix::IOfferwall, Type::Offerwall>,
                        public hadrix::IBanner {
public:
	enum Answer { Succeeds, Fails, Silent }; // given inside the request
	explicit ScriptedAdapter(std::string identity) : m_identity(std::move(identity)) {}

	Answer answer = Succeeds;
	bool has_ad = false;
	bool finishes_at_once = true;
	bool is_banner_visible = false;
	bool banner_fails_to_load = false; // reported inside enable(), which still returns true

	std::string details() const; // names this adapter and the alias of its last request
	void report_failure(Type type);
	void report_dismissal(Type type);

	std::string get_identity() const override { return m_identity; }
	void initialize() override;
	void on_pause() override;
	void start() override;
	bool enable(int32_t seconds, hadrix::AdSystemBannerPosition position, const std::string&) override;
	void disable() override;
	using ServiceOfType<hadrix::IInterstitial, Type::Interstitial>::show;
	void show() override { is_banner_visible = true; }
	void hide() override { is_banner_visible = false; }
	void next() override;

private:
	void request(Type type, const std::string& alias, const std::string& id, bool cache) override;
	bool is_cached(Type) override { return has_ad; }

	std::string m_identity;
	std::string m_alias;
};

// Configures three scripted adapters. In their profile every type has the placement "menu", served by A, B
// and C in that order; "game_quit" is served by A alone.
struct Networks {
	Networks();
	void initialize() const; // also goes online
	std::shared_ptr<ScriptedAdapter> a = std::make_shared<ScriptedAdapter>("A");
	std::shared_ptr<ScriptedAdapter> b = std::make_shared<ScriptedAdapter>("B");
	std::shared_ptr<ScriptedAdapter> c = std::make_shared<ScriptedAdapter>("C");
};

// Runs the script in a fresh start with initialized Networks.
void with_networks(const std::function<void(const Networks&)>& script);

} // namespace ad_test

template<> struct doctest::StringMaker<ad_test::Lines> {
	static String convert(const ad_test::Lines& lines)
	{
		std::string text;
		for (const std::string& line : lines) text += "[" + line + "]";
		return text.c_str();
	}
};
