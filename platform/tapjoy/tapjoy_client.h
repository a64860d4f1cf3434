// Plugin interface of the offerwall network.
#pragma once

#include "engine/core/event.h"
#include "platform/plugin.h"

#include <cstdint>
#include <memory>
#include <string>

namespace platform {

struct OfferPlacement {
	std::string name;
	bool is_content_ready = false; // kept up to date by the client
};

// The player earns points on the wall, which the network keeps as a balance until the game spends them.
// Every answer is an event, raised on the main thread.
class TapjoyClient : public Plugin<TapjoyClient> {
public:
	using Placement = std::shared_ptr<OfferPlacement>;
	using Text = const std::string&;
	static std::unique_ptr<TapjoyClient> make_desktop();

	virtual void set_subject_to_gdpr(bool is_subject) = 0;
	virtual void set_user_consent(Text consent) = 0; // "1" or "0"
	virtual void prepare_android_binding() = 0;
	virtual void enable_debug_logging() = 0;

	virtual void connect(Text sdk_key) = 0;
	virtual bool is_connected() const = 0;
	engine::Event<> on_connect_succeeded_event;
	engine::Event<> on_connect_failed_event;

	virtual void set_user_id(Text user_id) = 0;
	virtual void set_user_level(int32_t level) = 0;
	virtual void report_action(Text action_id) = 0;
	virtual std::string support_url() const = 0;

	virtual bool has_offers() = 0; // false once the player has completed every offer
	virtual Placement make_placement(Text name) = 0;
	virtual void request_content(const Placement& placement) = 0;
	virtual void show_content(const Placement& placement) = 0;
	engine::Event<const Placement&> on_content_ready_event;
	engine::Event<const Placement&, Text /*error*/> on_request_failed_event;
	engine::Event<const Placement&> on_content_shown_event;
	engine::Event<const Placement&> on_content_dismissed_event;
	engine::Event<const Placement&> on_purchase_request_event;
	engine::Event<const Placement&> on_reward_request_event;

	virtual void request_balance() = 0;
	virtual void spend(int32_t amount) = 0;
	virtual float currency_multiplier() const = 0; // above 1 during a sale
	engine::Event<Text /*currency*/, int32_t /*balance*/> on_balance_event;
	engine::Event<Text /*error*/> on_balance_failed_event;
	engine::Event<Text /*currency*/, int32_t /*new balance*/> on_spent_event;
	engine::Event<Text /*error*/> on_spend_failed_event;
	engine::Event<Text /*currency*/, int32_t /*amount*/> on_earned_event;
};

} // namespace platform
