#include "game/rewards/wheel/screen_fortune_wheel.h"

#include "engine/motion/animation.h"
#include "engine/motion/clip.h"
#include "engine/ui/particle_system.h"
#include "framework/runtime/collections/list_extensions.h"
#include "framework/runtime/numbers/random_helper.h"
#include "framework/services/session/network_state_manager.h"
#include "game/ads/video_event_manager.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/events/festival/festival_manager.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rewards/wheel/wheel_motion.h"
#include "game/rewards/wheel/widget_product_fortune_wheel.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_token_fortune_wheel.h"
#include "game/shop/products/rewards/product_fortune_wheel.h"
#include "game/ui/base/mutex.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

using hadrix::ListExtensions;
using UIHelper::set_displayed;

static constexpr float FESTIVAL_FLYOFF_DELAY = 0.25f; // seconds

static bool is_festival_active() { return FestivalManager::FeatureState() == FeatureState::Active; }
static bool is_video_event_active() { return VideoEventManager::is_active(VideoEventType::FortuneWheel); }

static bool is_video_offered()
{
	return is_video_event_active() ? VideoEventManager::is_video_available(VideoEventType::FortuneWheel)
	                               : FortuneWheelManager::IsIncentAvailable();
}

engine::SceneObject* ScreenFortuneWheel::TransformButtonSpin() const
{
	return m_widget_product_fortune_wheel->TransformButton();
}

WidgetCurrency* ScreenFortuneWheel::WidgetCurrencyToken() const { return m_widget_currency_token.get(); }

// ---- Showing

void ScreenFortuneWheel::on_show_start()
{
	ScreenBase::on_show_start();
	m_rewards = FortuneWheelManager::create_rewards();
	UIHelper::populate_each(m_widgets_reward, m_rewards);

	ProductTokenFortuneWheel* const tokens = ProductManager::get_first<ProductTokenFortuneWheel>();
	m_widget_product_token_fortune_wheel->populate(tokens);
	m_widget_product_fortune_wheel->populate(ProductManager::get_first<ProductFortuneWheel>(), tokens);

	generate_clips();
	m_animation->stop();
	m_animation->play(m_animation_clip_spin->name()); // A whole turn begins in the rest pose.
	m_animation->sample();
	m_animation->stop();
	reset_won_ux();
	if (!IsDismissInProgress()) refresh(); // The first frame must not show all buttons.
}

void ScreenFortuneWheel::generate_clips()
{
	for (auto segment = int32_t(m_animation_clips_stop.size()); segment < m_wheel_motion->NumSegments();
	     ++segment)
		m_animation->add_clip(*m_animation_clips_stop.emplace_back(&m_wheel_motion->add_stop_clip(segment)));
}

void ScreenFortuneWheel::on_disable()
{
	ScreenBase::on_disable();
	release_counters();
}

void ScreenFortuneWheel::refresh()
{
	const bool has_video = is_video_offered();
	const bool has_video_button =
	    has_video && CurrencyManager::get_amount(CurrencyType::TokenFortuneWheel) < 1;
	const int32_t num_videos = VideoEventManager::NumVideosRemaining();
	set_displayed(m_display_video_event, is_video_event_active());
	set_displayed(m_display_video_event_max, num_videos <= 0);
	set_displayed(m_display_video, has_video);
	set_displayed(m_display_product, !has_video);
	set_displayed(m_widget_button_video, has_video_button);
	set_displayed(m_widget_product_fortune_wheel, !has_video_button);
	UIHelper::set_loc(m_label_video_event, "PHRASE_VIDEOS_REMAINING",
	                  {num_videos, num_videos + VideoEventManager::NumVideosWatched()});
	m_widget_product_token_fortune_wheel->refresh();
	m_widget_product_fortune_wheel->refresh();
	start_timer(m_label_timer);
}

double ScreenFortuneWheel::get_timer_seconds(Label) { return VideoEventManager::SecondsRemaining(); }

// ---- Listeners

void ScreenFortuneWheel::add_listeners()
{
	ScreenBase::add_listeners();
	listen<&ScreenFortuneWheel::on_product_fortune_wheel_purchased_listener>(
	    ProductFortuneWheel::on_product_fortune_wheel_purchased_event);
	listen<&ScreenFortuneWheel::refresh>(
	    ProductTokenFortuneWheel::on_product_token_fortune_wheel_purchased_event);
	listen<&ScreenFortuneWheel::refresh>(VideoEventManager::on_video_event_state_changed_event);
	listen<&ScreenFortuneWheel::refresh>(hadrix::NetworkStateManager::OnConnectedEvent);
}

void ScreenFortuneWheel::on_product_fortune_wheel_purchased_listener(ProductFortuneWheel&,
                                                                     const Ptr<RewardBase>& reward,
                                                                     const CurrencyDelta&, PurchaseType type,
                                                                     ValidationBehavior* source)
{
	if (type != PurchaseType::Invalid && source) spin(reward);
}

void ScreenFortuneWheel::on_popup_dismiss_listener(PopupBase* popup)
{
	ScreenBase::on_popup_dismiss_listener(popup);
	refresh();
}

// ---- Videos

void ScreenFortuneWheel::on_watch_video_click()
{
	if (!is_video_offered()) return refresh(); // The connection has just been lost.
	ScreenBase::on_watch_video_click();
}

bool ScreenFortuneWheel::on_incent_complete(IncentType type, int32_t points)
{
	if (type == IncentType::Invalid || points < 1) return false;
	const Ptr<RewardCurrency> reward = is_video_event_active() ? VideoEventManager::create_reward()
	                                                           : FortuneWheelManager::create_reward(type);
	if (!reward) return false;
	reward->claim();
	if (is_enabled()) refresh();
	return true;
}

// ---- The spin

void ScreenFortuneWheel::spin(const Ptr<RewardBase>& reward)
{
	if (reward) start_coroutine(spin_routine(reward), m_coroutine_spin);
}

engine::Routine ScreenFortuneWheel::spin_routine(Ptr<RewardBase> reward)
{
	const int32_t index = FortuneWheelManager::IndexOfReward();
	const bool is_jackpot = FortuneWheelManager::IsJackpot();
	on_screen_fortune_wheel_spin_start_event();
	m_widgets_flyoff.emplace_back(FlyoffManager::prep_currency_flyoffs(this, reward));
	if (is_festival_active())
		m_widgets_flyoff.emplace_back(FlyoffManager::prep_currency_flyoffs(this, CurrencyType::Festival));
	ScopedLock lock = UIManager::disable_input_scoped();
	Mutex buttons(this, [this](bool is_locked) { set_buttons_waiting(is_locked); });
	ScopedLock waiting(buttons);

	reset_won_ux();
	stop_wait_to_refresh();
	SoundManager::play_sound(SoundType::EventFortuneWheelSpin);
	if (m_animation_clip_start) m_wheel_motion->fit_start_clip(*m_animation_clip_start);
	co_await clip_routine(m_animation_clip_start);
	for (int32_t turns = hadrix::RandomHelper::random(m_min_rotations, m_max_rotations); turns > 0; --turns)
		co_await clip_routine(m_animation_clip_spin);
	co_await clip_routine(ListExtensions::value_or_default(m_animation_clips_stop, index));

	release_counters();
	co_await reward_routine(index, is_jackpot);
	refresh();
	lock.release();
	waiting.release();

	// The wheel stays on what it granted; the next spin starts from there.
	co_await engine::after(m_delay_reset);
	on_screen_fortune_wheel_spin_complete_event();
}

engine::Routine ScreenFortuneWheel::clip_routine(Clip clip)
{
	if (!clip) co_return;
	m_animation->play(clip->name());
	while (m_animation->is_playing(clip->name())) co_await engine::next_frame;
}

engine::Routine ScreenFortuneWheel::reward_routine(int32_t index, bool is_jackpot)
{
	const List<engine::ParticleSystem>& particles = is_jackpot ? m_particles_won_jackpot : m_particles_won;
	set_displayed(is_jackpot ? m_display_won_jackpot : m_display_won, true);
	set_displayed(particles, true);
	UIHelper::play(particles);
	UIHelper::play(is_jackpot ? m_tweens_won_jackpot : m_tweens_won);

	const engine::Ref<WidgetReward> widget = ListExtensions::value_or_default(m_widgets_reward, index);
	float duration = widget ? widget->show_flyoffs(0) : 0;
	const double festival = FestivalManager::get_currency_festival_per_fortune_wheel(is_jackpot);
	if (is_festival_active() && festival > 0) {
		if (HUDBottom* const hud = HUD::Bottom()) hud->toggle_currency_festival(true);
		duration =
		    std::max(duration, FlyoffManager::show_flyoffs(this, CurrencyType::Festival, festival,
		                                                   FESTIVAL_FLYOFF_DELAY, widget,
		                                                   /*show_text=*/true, /*add_duration_text=*/false));
	}
	co_await engine::after(duration);
}

void ScreenFortuneWheel::reset_won_ux()
{
	for (const List<engine::ParticleSystem>* const particles : {&m_particles_won, &m_particles_won_jackpot}) {
		UIHelper::stop(*particles, /*clear=*/true);
		set_displayed(*particles, false);
	}
	UIHelper::reset(m_tweens_won, /*is_relative=*/false);
	UIHelper::reset(m_tweens_won_jackpot, /*is_relative=*/false);
	set_displayed(m_display_won, false);
	set_displayed(m_display_won_jackpot, false);
}

void ScreenFortuneWheel::release_counters() { UIHelper::unpause(std::exchange(m_widgets_flyoff, {}), this); }

// Input is locked for some five seconds, in which a button that looked ready would swallow taps.
void ScreenFortuneWheel::set_buttons_waiting(bool is_waiting)
{
	const auto set_waiting = [=](InterfacePiece& piece) {
		for (const engine::Ref<WidgetButton>& button : piece.WidgetsButton())
			if (button) button->set_waiting(is_waiting);
	};
	set_waiting(*this);
	if (HUDTop* const hud = HUD::Top()) set_waiting(*hud); // the plus beside each counter
	if (HUDBottom* const hud = HUD::Bottom()) hud->set_tabs_waiting(is_waiting);
}

} // namespace game
