#include "game/events/gacha/ui/screen_animal_gacha.h"

#include "engine/motion/tween.h"
#include "engine/ui/particle_system.h"
#include "game/ads/interstitials/internal_interstitial.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/economy/wallet/currency.h"
#include "game/enums/product_type_iap.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/gacha/ui/widget_animal_gacha_polaroid.h"
#include "game/events/gacha/ui/widget_product_animal_gacha.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_fading.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/helpers/ui_helper_tones.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

// ---- Queries

bool ScreenAnimalGacha::IsIdle() const
{
	return (m_state == State::Showcase || m_state == State::Revealed) && ScreenBase::IsIdle();
}

WidgetAnimalGachaPolaroid* ScreenAnimalGacha::PolaroidCenter() const { return m_polaroid_center.get(); }
WidgetProductAnimalGacha* ScreenAnimalGacha::WidgetProductBronze() const
{
	return m_widget_product_gacha_bronze.get();
}

engine::SceneObject* ScreenAnimalGacha::TransformWidgetProductAnimalGachaBronze() const
{
	return SceneNode(m_widget_product_gacha_bronze).get();
}

engine::SceneObject* ScreenAnimalGacha::TransformWidgetProductAnimalGachaSpinAgain() const
{
	return SceneNode(m_widget_product_gacha_again).get();
}

ProductAnimalGacha* ScreenAnimalGacha::get_product(TierType tier_type)
{
	const auto products =
	    ProductManager::find_all<ProductAnimalGacha>([&](const ProductAnimalGacha& product) {
		    return product.TierType() == tier_type && product.IsAvailable();
	    });
	for (ProductAnimalGacha* const product : products)
		if (product->IsFree()) return product;
	for (ProductAnimalGacha* const product : products)
		if (product->IsPriceToken() && product->IsAffordable()) return product;
	for (ProductAnimalGacha* const product : products)
		if (!product->IsPriceToken()) return product;
	return nullptr;
}

double ScreenAnimalGacha::get_currency_festival(TierType tier_type)
{
	return FestivalManager::IsActive() ? FestivalManager::get_currency_festival_per_animal_gacha(tier_type)
	                                   : 0;
}

bool ScreenAnimalGacha::is_awarded_animal_acquired()
{
	return AnimalManager::is_acquired(AnimalGachaManager::AwardedAnimal);
}

// ---- Showing and dismissing

void ScreenAnimalGacha::on_show_start()
{
	ScreenBase::on_show_start();
	InternalInterstitialProductPack::set_product_override(ProductTypeIAP::PackTokenGacha,
	                                                      /*is_time_reset=*/false);
	start_coroutine(globe_routine(), m_coroutine_globe);
	if (m_state == State::Revealed && is_awarded_animal_acquired())
		return_to_revealed();
	else
		reset_to_showcase();
}

void ScreenAnimalGacha::return_to_revealed()
{
	UIHelper::skip(m_tweens_show);
	set_zoom(1);
	UIHelper::play({m_fx_reveal_glow});
}

void ScreenAnimalGacha::reset_to_showcase()
{
	if (m_state != State::Showcase) restore_hud(); // another screen has interrupted a spin
	m_state = State::Showcase;
	set_background(TierType::Invalid);
	m_xp_acquired = 0;
	set_zoom(0);
	UIHelper::fade(m_display_tap_prompt, 0, 0);
	UIHelper::fade(m_showcase, 1, 0);
	UIHelper::skip(m_tween_populate_polaroids_mask);

	UIHelper::stop({m_fx_tap_to_reveal_glow, m_fx_reveal_glow, m_fx_revealed_burst, m_fx_collected_burst},
	               /*clear=*/true);
	set_showcase_active(true, 0);
	reset_collect_tweens();
	for (const Tweens& tweens : {Tweens{m_tween_spin_again, m_tween_source_tap_to_reveal_pulse},
	                             m_tweens_arrow, m_tweens_reveal, m_tweens_revealed, m_tweens_tap_to_reveal})
		UIHelper::reset(tweens, /*is_relative=*/false);

	reset_polaroids();
	populate_showcase(TierType::Silver, 0);
	populate_products(TierType::Invalid);
	start_sequence(showcase_routine(), /*is_input_locked=*/false);
}

void ScreenAnimalGacha::on_dismiss_start()
{
	ScreenBase::on_dismiss_start();
	restore_hud();
	m_state = State::Showcase;
}

void ScreenAnimalGacha::on_tombstone()
{
	ScreenBase::on_tombstone();
	listen<&ScreenAnimalGacha::on_covering_screen_show_listener>(on_screen_show_event);
}

// A hidden screen is not dismissed when the player moves on to a core screen. During a spin that would leave
// the navigation and the board hidden for good.
void ScreenAnimalGacha::on_covering_screen_show_listener(ScreenBase* screen)
{
	if (IsTombstoned() && m_state != State::Showcase && ScreenManager::is_core_screen(screen->class_name()))
		dismiss(screen->ShowSource());
}

void ScreenAnimalGacha::restore_hud()
{
	if (HUD::Bottom()) HUD::Bottom()->show({UISource::ScreenAnimalGachaDismiss});
	if (HUD::Top()) HUD::Top()->unpause_all_widgets(this);
	set_premium_pulled(false);
	SoundManager::play_music(SoundType::MusicMap, /*fade_in=*/false, 0, /*loop=*/true);
	SoundManager::stop_sound(SoundType::EventAnimalGachaSpin);
	SoundManager::stop_sound(SoundType::EventAnimalGachaTapToReveal);
}

// ---- Parts

void ScreenAnimalGacha::set_premium_pulled(bool is_pulled)
{
	if (HUDTop* const top = HUD::Top())
		is_pulled ? top->pull_to_foreground(CurrencyType::Premium)
		          : top->restore_parent(CurrencyType::Premium);
	m_pull_currency_premium = is_pulled;
}

void ScreenAnimalGacha::set_showcase_active(bool is_active, float duration)
{
	UIHelper::set_displayed(m_display_animal_reveal, false);
	UIHelper::set_displayed(m_display_tap_cover, !is_active);
	UIHelper::fade(m_display_showcase_active, is_active ? 1 : 0, duration);
	if (is_active)
		UIHelper::play(m_fx_showcase_active);
	else
		UIHelper::stop(m_fx_showcase_active, /*clear=*/false);
}

void ScreenAnimalGacha::set_background(TierType tier_type)
{
	UIHelper::set_tone(m_texture_background.get(),
	                   tier_type == TierType::Bronze   ? m_texture_background_spin_bronze
	                   : tier_type == TierType::Silver ? m_texture_background_spin_silver
	                                                   : m_texture_background_showcase);
}

void ScreenAnimalGacha::set_zoom(float t)
{
	if (!m_roulette) return;
	m_roulette->set_local(
	    {lerp(m_roulette_position_resting, m_roulette_position_zoom, t),
	     engine::Quaternion::from_euler(lerp(m_roulette_rotation_resting, m_roulette_rotation_zoom, t)),
	     lerp(m_roulette_scale_resting, m_roulette_scale_zoom, t)});
}

void ScreenAnimalGacha::populate_products(TierType tier_type_again)
{
	if (m_widget_product_gacha_bronze) m_widget_product_gacha_bronze->populate(get_product(TierType::Bronze));
	if (m_widget_product_gacha_silver) m_widget_product_gacha_silver->populate(get_product(TierType::Silver));
	if (m_widget_product_gacha_again) m_widget_product_gacha_again->populate(get_product(tier_type_again));
}

// ---- Buttons

void ScreenAnimalGacha::on_spin_again_cancel_click()
{
	if (m_state == State::Revealed) collect(TierType::Invalid);
}

void ScreenAnimalGacha::on_info_click()
{
	ScreenManager::show<ScreenAnimalInfo>(
	    {AnimalGachaManager::AwardedAnimal, UISource::ScreenAnimalGachaButtonInfo});
}

void ScreenAnimalGacha::on_currency_premium_click()
{
	ScreenManager::show<ScreenShop>(
	    {ProductTypeIAP::CurrencyPremium_08900_USD050, UISource::ScreenAnimalGachaButtonCurrencyPremium});
}

// ---- Listening

void ScreenAnimalGacha::add_listeners()
{
	ScreenBase::add_listeners();
	listen<&ScreenAnimalGacha::on_currency_xp_changed_listener>(Currency::on_currency_xp_changed_event);
	listen<&ScreenAnimalGacha::on_product_animal_gacha_purchased_listener>(
	    ProductAnimalGacha::on_product_animal_gacha_purchased_event);
}

void ScreenAnimalGacha::on_product_animal_gacha_purchased_listener(ProductAnimalGacha& product,
                                                                   const CurrencyDelta&, PurchaseType,
                                                                   ValidationBehavior*)
{
	if (m_state == State::Revealed)
		collect(product.TierType());
	else if (m_state == State::Showcase)
		begin_spin(product.TierType());
}

// A draw that finds nothing refunds its price; without a word the button would seem dead.
void ScreenAnimalGacha::on_purchase_complete(ProductBase* product, bool is_success)
{
	ScreenBase::on_purchase_complete(product, is_success);
	if (!is_success && product && product->IsAffordable() && object().active_in_hierarchy())
		show_flyoff_text(WidgetProductAnimalGacha::get_nothing_to_draw_text());
}

void ScreenAnimalGacha::on_currency_xp_changed_listener(Currency&, double delta, CurrencySource)
{
	if (HUD::Top()) HUD::Top()->pause(this, CurrencyType::XP);
	m_xp_acquired = delta;
}

void ScreenAnimalGacha::on_popup_dismiss_listener(PopupBase* popup)
{
	ScreenBase::on_popup_dismiss_listener(popup);
	if (m_state == State::Revealed && !is_awarded_animal_acquired())
		start_sequence(zoom_out_routine(0), /*is_input_locked=*/true);
}

} // namespace game
