#include "engine/core/main_thread.h"
#include "platform/house_ads/ad_faults.h"
#include "platform/house_ads/house_offerwall.h"
#include "platform/house_ads/offer_account.h"
#include "platform/recorder.h"
#include "platform/tapjoy/tapjoy_client.h"

#include <optional>
#include <utility>

namespace platform {

namespace {

constexpr const char* PLUGIN = "TapjoyClient";
constexpr const char* CURRENCY = "Points";
constexpr const char* NO_ANSWER = "The service is not available";

// Shows the house offerwall and keeps its balance on disk. Answers come in the next frame.
class DesktopTapjoy final : public TapjoyClient, public engine::Living {
public:
	void set_subject_to_gdpr(bool is_subject) override
	{
		record(PLUGIN, "set_subject_to_gdpr", {is_subject});
	}
	void set_user_consent(Text consent) override { record(PLUGIN, "set_user_consent", {consent}); }
	void prepare_android_binding() override { record(PLUGIN, "prepare_android_binding"); }
	void enable_debug_logging() override { record(PLUGIN, "enable_debug_logging"); }
	void set_user_id(Text user_id) override { record(PLUGIN, "set_user_id", {user_id}); }
	void set_user_level(int32_t level) override { record(PLUGIN, "set_user_level", {level}); }
	void report_action(Text action_id) override { record(PLUGIN, "report_action", {action_id}); }
	std::string support_url() const override { return {}; }
	float currency_multiplier() const override { return 1; }
	bool is_connected() const override { return m_is_connected; }

	void connect(Text sdk_key) override
	{
		record(PLUGIN, "connect", {sdk_key});
		answer(AdStep::Connect, [this](bool works) {
			m_is_connected = works;
			(works ? on_connect_succeeded_event : on_connect_failed_event)();
		});
	}

	bool has_offers() override
	{
		if (!m_has_offers) m_has_offers = HouseOfferwall::has_open_offers(*m_account);
		return m_has_offers.value_or(true);
	}

	Placement make_placement(Text name) override
	{
		record(PLUGIN, "make_placement", {name});
		return std::make_shared<OfferPlacement>(name);
	}

	// The house offers need no download, so they can be shown even before the answer.
	void request_content(const Placement& placement) override
	{
		record(PLUGIN, "request_content", {placement->name});
		placement->is_content_ready = outcome_of(AdStep::LoadOfferwall) == AdOutcome::Works;
		answer(AdStep::LoadOfferwall, [this, placement](bool works) {
			if (works)
				on_content_ready_event(placement);
			else
				on_request_failed_event(placement, NO_ANSWER);
		});
	}

	void show_content(const Placement& placement) override
	{
		record(PLUGIN, "show_content", {placement->name});
		placement->is_content_ready = false;
		later([this, placement] { open_wall(placement); });
	}

	void request_balance() override
	{
		record(PLUGIN, "request_balance");
		answer(AdStep::GetBalance, [this](bool works) {
			if (works)
				on_balance_event(CURRENCY, m_account->balance());
			else
				on_balance_failed_event(NO_ANSWER);
		});
	}

	void spend(int32_t amount) override
	{
		record(PLUGIN, "spend", {amount});
		answer(AdStep::Spend, [this, amount](bool works) {
			if (works && m_account->spend(amount))
				on_spent_event(CURRENCY, m_account->balance());
			else
				on_spend_failed_event(NO_ANSWER);
		});
	}

private:
	void later(std::function<void()> step)
	{
		engine::call_on_main_thread([self = engine::AnyRef(this), step = std::move(step)] {
			if (self) step();
		});
	}

	void answer(AdStep step, std::function<void(bool works)> reply)
	{
		const AdOutcome outcome = outcome_of(step);
		if (outcome == AdOutcome::Hangs) return;
		later([reply = std::move(reply), outcome] { reply(outcome == AdOutcome::Works); });
	}

	void open_wall(const Placement& placement)
	{
		HouseOfferwall* const wall = Overlay::make<HouseOfferwall>();
		if (!wall) return on_request_failed_event(placement, "There is no view to show the wall in");
		wall->open(
		    m_account,
		    [this](int32_t points) {
			    m_has_offers.reset();
			    on_earned_event(CURRENCY, points);
		    },
		    [this, placement] { later([this, placement] { on_content_dismissed_event(placement); }); });
		on_content_shown_event(placement);
	}

	bool m_is_connected = false;
	std::optional<bool> m_has_offers; // nullopt until it is asked for, and after each completed offer
	const std::shared_ptr<OfferAccount> m_account = std::make_shared<OfferAccount>("tapjoy");
};

} // namespace

std::unique_ptr<TapjoyClient> TapjoyClient::make_desktop() { return std::make_unique<DesktopTapjoy>(); }

} // namespace platform
