// Rewarded videos and offerwalls.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/candy_box_type.h"
#include "game/enums/incent_type.h"

#include <memory>

namespace game {

class CandyBox;
class CandyDefinition;
class VideoOfferCandyBoxUpgrade;
class VideoOfferCandyUpgrade;
enum class CandySource : int32_t;
enum class OpenType : int32_t;

// Placeholder: showing videos and offerwalls and paying out their points are not implemented.
class IncentivizeManager : public ManagerSingleton<IncentivizeManager> {
	COMPONENT(IncentivizeManager, ManagerSingleton<IncentivizeManager>)
	static void setup() {}
	static void show_offerwall(IncentType) {}
	static void show_incent_video(IncentType) {}
	static bool is_available(IncentType) { return false; }
	static int32_t NumVideosWatched() { return 0; }
	static bool add_user_tags(const std::vector<std::string>& /*tags*/) { return false; }
	static bool remove_user_tags(const std::vector<std::string>& /*tags*/) { return false; }
	static bool is_available(IncentType, std::string& /*message*/) { return false; }
	static double TimeOfferwall() { return 0; }
	static double TimeVideo() { return 0; }
	static bool has_points(IncentType) { return false; }
	static inline engine::Event<IncentType, int32_t /*points*/> on_incent_complete_event;
	static inline engine::Event<IncentType> on_incent_displayed_event;
	static inline engine::Event<IncentType> on_incent_failed_event;
	static inline engine::Event<IncentType> on_points_changed_event;

	// ---- Candy box upgrades: some random boxes offer better candies for watching a video
	static CandyBoxType get_candy_box_type(); // type of the next random box
	// May return null.
	static std::shared_ptr<VideoOfferCandyBoxUpgrade>
	begin_video_offer_candy_box_upgrade(const std::shared_ptr<CandyBox>& box, OpenType type);
	static inline engine::Event<IncentType> on_video_conditions_changed_event;

	// Placeholder: the free candy and the upgrade of a bought candy for a video are never offered.
	static std::shared_ptr<CandyDefinition> get_definition_free_candy() { return {}; }
	static std::shared_ptr<VideoOfferCandyUpgrade>
	begin_video_offer_product_candy_upgrade(ValidationBehavior* /*source*/,
	                                        const std::shared_ptr<CandyDefinition>&, CandySource)
	{
		return {};
	}
};

} // namespace game
