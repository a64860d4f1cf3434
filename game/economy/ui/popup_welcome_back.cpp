#include "game/economy/ui/popup_welcome_back.h"

#include "engine/core/loop.h"
#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "framework/services/session/session_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "game/shop/ui/products/widget_product_welcome_back.h"
#include "game/text/timer_texts.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

using UIHelper::set_displayed;

static constexpr float SECONDS_TO_SEE_RESULT = 1; // during which a doubled amount takes no input

// ---- Opening

bool PopupWelcomeBack::show_if_pending(UISource source)
{
	if (!IsPending()) return false;
	const bool has_profit = ProfitManager::OfflineProfit() > 0 && ProfitManager::OfflineSeconds() > 0;
	if (has_profit && ScreenManager::is_active<ScreenAnimalGacha>()) return false;
	if (has_profit) PopupManager::show<PopupWelcomeBack>({source});
	set_IsPending(false);
	return has_profit;
}

void PopupWelcomeBack::on_show_start()
{
	PopupBase::on_show_start();
	ProductWelcomeBack* const product = ProductManager::get_first<ProductWelcomeBack>();
	if (m_widget_product) m_widget_product->populate(product);
	if (m_currency_amount <= 0) m_currency_amount = ProfitManager::OfflineProfit();

	s_boost_source_pending = BoostSource::Invalid;
	if (product && product->IsAvailable())
		s_boost_source_pending = BoostSource::Product;
	else if (PlayerManager::Level() >= hadrix::ABVariables::POPUP_WELCOME_BACK_PLAYER_LEVEL_REQUIREMENT_VIDEO)
		s_boost_source_pending = BoostSource::Video;

	refresh(); // The regular refresh comes a frame later, so the previous amount would show for a frame.
	// The button that closes it stands where the video's stood, so a hand that still taps there would close
	// the result unseen.
	if (IsDoubled()) enable_input(this, SECONDS_TO_SEE_RESULT);
	start_coroutine(input_delay_routine(), m_coroutine_input_delay);
}

engine::Routine PopupWelcomeBack::input_delay_routine()
{
	co_await engine::next_frame;
	const bool has_video_button = s_boost_source_pending != BoostSource::Product;
	set_displayed(m_widget_button_watch_video, has_video_button);
	if (!has_video_button || !m_widget_button_watch_video) co_return;

	if (Main::SecondsCurrentSession() < BUFFER && !IsDoubled()) {
		m_widget_button_watch_video->set_IsAvailable(false);
		co_await wait_for_videos();
	}
	m_widget_button_watch_video->set_IsAvailable(true);
	set_displayed(m_progress_bar_wait, false);
}

// Fills the button meanwhile, so that the player sees it wake up.
engine::Routine PopupWelcomeBack::wait_for_videos()
{
	UIHelper::increment_fill(m_progress_bar_wait,
	                         {.target = 1, .frame_delta = 1 / float(TIMEOUT), .is_linear = true});
	const engine::FrameTime& time = engine::Loop::current().time();
	const double start = time.unscaled_now;
	for (int32_t waits = 0; waits < BUFFER; ++waits) {
		co_await engine::after(1);
		if (Main::IsGamePlayable() && time.unscaled_now - start > TIMEOUT) co_return;
	}
}

void PopupWelcomeBack::add_listeners()
{
	PopupBase::add_listeners();
	listen<&PopupWelcomeBack::on_double_purchased_listener>(
	    ProductWelcomeBack::on_product_welcome_back_double_purchased_event);
	listen<&PopupWelcomeBack::on_application_pause_listener>(
	    hadrix::SessionManager::OnApplicationPauseEvent());
}

// ---- What it shows

void PopupWelcomeBack::refresh()
{
	PopupBase::refresh();
	refresh_displays();
	refresh_labels();
}

void PopupWelcomeBack::refresh_displays()
{
	set_displayed(m_display_default, !IsDoubled());
	set_displayed(m_display_boost, s_boost_source_pending != BoostSource::Invalid);
	set_displayed(m_display_boost_locked, s_boost_source_pending == BoostSource::Invalid);
	set_displayed(m_display_boost_success, IsDoubled());
	set_displayed(m_display_vip, VIPManager::CoefficientOfflineProfit() > 0);
	set_displayed(m_widget_product, s_boost_source_pending == BoostSource::Product);

	const double cap = ProfitManager::OfflineSecondsCap();
	const double fraction = cap > 0 ? ProfitManager::OfflineSeconds() / cap : 0;
	const size_t piggy_bank = fraction < 0.5 ? 0 : fraction < 1 ? 1 : 2;
	for (size_t i = 0; i < m_displays_piggy_bank.size(); ++i)
		set_displayed(m_displays_piggy_bank[i], i == piggy_bank);
}

void PopupWelcomeBack::refresh_labels()
{
	const bool is_vip = VIPManager::CoefficientOfflineProfit() > 0;
	const engine::Color& color = is_vip
	                                 ? (IsDoubled() ? m_color_vip_double_success : m_color_vip_profit_default)
	                                 : (IsDoubled() ? m_color_double_success : m_color_profit_default);
	const double amount = m_currency_amount * (IsDoubled() ? BOOST : 1);
	const std::string profit = StringHelper::build_string(LineageManager::ActiveCurrencySoft(), amount,
	                                                      /*sign=*/0);
	UIHelper::set_value(m_labels_profit, profit, color);
	UIHelper::set_timer(m_labels_time, ProfitManager::OfflineSeconds());
	UIHelper::set_loc(m_labels_cap, "PHRASE_WELCOME_BACK_PROFITS_CAP",
	                  {StringHelper::build_timer(ProfitManager::OfflineSecondsCap())});
}

engine::SceneObject* PopupWelcomeBack::TransformButtonClaim() const
{
	return QuibHelper::get_active_transform(m_widgets_button_claim);
}

engine::SceneObject* PopupWelcomeBack::TransformLabelProfit() const
{
	return QuibHelper::get_active_transform(m_labels_profit);
}

// ---- Doubling

// The popup must return however the video ends. Otherwise it would keep its amount for the next welcome.
void PopupWelcomeBack::on_watch_video_click()
{
	set_IsPending(true);
	PopupBase::on_watch_video_click();
}

bool PopupWelcomeBack::on_incent_complete(IncentType type, int32_t points)
{
	if (type == IncentType::Invalid || points < 1 || s_boost_source_pending != BoostSource::Video)
		return false;
	CurrencyManager::add_amount(LineageManager::ActiveCurrencySoft(), m_currency_amount,
	                            CurrencySource::VideoOfflineProfit);
	m_boost_source = BoostSource::Video;
	if (IsIdle())
		refresh();
	else
		set_IsPending(true);
	return true;
}

// The product has paid the second amount itself.
void PopupWelcomeBack::on_double_purchased_listener()
{
	m_boost_source = BoostSource::Product;
	refresh();
}

// ---- Closing

void PopupWelcomeBack::on_claim_click()
{
	decline_product();
	clear();
	dismiss(UISource::PopupWelcomeBackButtonCollect);
}

bool PopupWelcomeBack::navigate_backwards()
{
	if (!PopupBase::navigate_backwards()) return false;
	on_claim_click();
	return true;
}

// A screen that opens closes all popups. Only a welcome that waits for its video keeps its amount.
void PopupWelcomeBack::send_events_on_dismiss()
{
	if (!IsPending()) clear();
	PopupBase::send_events_on_dismiss();
}

// Hiding it has ended its subscriptions, but a welcome that another popup covers must not outlast a pause
// either.
void PopupWelcomeBack::on_tombstone()
{
	PopupBase::on_tombstone();
	listen<&PopupWelcomeBack::on_application_pause_listener>(
	    hadrix::SessionManager::OnApplicationPauseEvent());
}

// The next welcome is for another absence. A popup that waits for its video keeps the amount to double.
void PopupWelcomeBack::on_application_pause_listener()
{
	if (!IsPending()) clear();
	dismiss(UISource::PopupWelcomeBackApplicationPause);
}

void PopupWelcomeBack::decline_product()
{
	ProductWelcomeBack* const product = ProductManager::get_first<ProductWelcomeBack>();
	if (product && s_boost_source_pending == BoostSource::Product && m_boost_source != BoostSource::Product)
		product->decline();
}

void PopupWelcomeBack::clear()
{
	m_currency_amount = 0;
	m_boost_source = BoostSource::Invalid;
	s_boost_source_pending = BoostSource::Invalid;
	set_IsPending(false);
}

} // namespace game
