#include "game/ads/incentivize_manager.h"

#include "engine/core/random.h"
#include "framework/ads/ad_system.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/video_offer.h"
#include "game/base/cooldown.h"
#include "game/board/candy_box.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"

namespace game {

using engine::Random;
using hadrix::ABVariables;

static CooldownRandom& box_upgrade_cooldown()
{
	static CooldownRandom s_cooldown("IncentivizeManager::CandyBoxUpgrade",
	                                 ABVariables::CANDY_VIDEO_BOX_UPGRADE_COOLDOWN_MIN,
	                                 ABVariables::CANDY_VIDEO_BOX_UPGRADE_COOLDOWN_MAX);
	return s_cooldown;
}

CandyBoxType IncentivizeManager::get_candy_box_type()
{
	if (!hadrix::AdSystem::IsInitialized() || // nobody could show the video
	    CandyManager::ActiveCandySource() != CandySource::Random ||
	    PlayerManager::Level() < ABVariables::CANDY_VIDEO_BOX_UPGRADE_PLAYER_LEVEL_REQUIREMENT ||
	    box_upgrade_cooldown().IsActive() ||
	    Random::global().fraction() > ABVariables::CANDY_VIDEO_BOX_UPGRADE_OFFER_CHANCE)
		return CandyBoxType::Default;
	box_upgrade_cooldown().start();
	return CandyBoxType::VideoUpgrade;
}

// From the player's highest candy upwards, or several of that.
std::shared_ptr<VideoOfferCandyBoxUpgrade>
IncentivizeManager::begin_video_offer_candy_box_upgrade(const std::shared_ptr<CandyBox>& box, OpenType type)
{
	if (!box || box->CandyBoxType() != CandyBoxType::VideoUpgrade) return {};
	const auto offer = std::make_shared<VideoOfferCandyBoxUpgrade>();
	offer->Definition = box->Definition() ? box->Definition() : CandyManager::DefinitionMax();
	const int32_t delta = Random::global().range(ABVariables::CANDY_VIDEO_BOX_UPGRADE_LEVEL_DELTA_MIN,
	                                             ABVariables::CANDY_VIDEO_BOX_UPGRADE_LEVEL_DELTA_MAX + 1);
	offer->DefinitionUpgrade =
	    CandyManager::get_definition_clamped(PlayerManager::get_candy_level_max() + delta);
	offer->Amount = ABVariables::CANDY_VIDEO_BOX_UPGRADE_NUM_CANDY;
	offer->IncentType = IncentType::VideoCandyBoxUpgrade;
	offer->CandySource = box->CandySource();
	offer->CandyBox = box;
	offer->OpenType = type;
	if (!offer->Definition || !offer->DefinitionUpgrade) return {};
	const int32_t gain = offer->DefinitionUpgrade->Level() - offer->Definition->Level();
	return gain > 0 || (gain == 0 && offer->Amount > 1) ? offer : nullptr;
}

} // namespace game
