// Rewarded videos and offerwalls.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/base/saved_time.h"
#include "game/enums/candy_box_type.h"
#include "game/enums/incent_type.h"
#include "game/save/saved.h"
#include "game/util/ptr.h"

#include <set>
#include <string>
#include <vector>

namespace hadrix {
struct RewardInfo;
}

namespace game {

class CandyBox;
class CandyDefinition;
class VideoOfferCandyBoxUpgrade;
class VideoOfferCandyUpgrade;
class WidgetProductCandy;
enum class CandySource : int32_t;
enum class OpenType : int32_t;

// Passes requests to the ad system and reports one result for each. It pays nothing for a video: whoever
// asked for it through UIManager::show_incent() does. An offerwall's points may arrive at any time, and wait
// in the save until the player collects them.
class IncentivizeManager : public ManagerSingleton<IncentivizeManager> {
	COMPONENT(IncentivizeManager, ManagerSingleton<IncentivizeManager>)

	// Placement aliases of the ad profile.
	static constexpr const char* PLACEMENT_VIDEO = "incent_video";
	static constexpr const char* PLACEMENT_OFFERWALL = "offerwall";

	static void setup();

	// ---- Requests
	static bool is_available(IncentType type);
	static bool is_available(IncentType type, std::string& message); // the reason, if it is not available
	static void show_incent_video(IncentType type);
	static void show_offerwall(IncentType type);
	// True from a video's display until its result. The game keeps running beneath it.
	static bool IsVideoPlaying() { return s_is_video_displayed && s_video_requested != IncentType::Invalid; }
	static inline engine::Event<IncentType, int32_t /*points*/> on_incent_complete_event;
	static inline engine::Event<IncentType> on_incent_displayed_event;
	static inline engine::Event<IncentType> on_incent_failed_event;

	// ---- History. Times are seconds on the game clock; 0 means never.
	static int32_t NumVideosWatched() { return s_num_videos; }
	static double TimeOfferwall() { return s_time_offerwall; }
	static double TimeVideo() { return s_time_video; }

	// ---- Offerwall points, one list for each network. The type Offerwall reads and collects both lists.
	static bool has_points(IncentType type) { return get_points(type) > 0; }
	static double get_points(IncentType type);
	static void add_points(IncentType type, int32_t points);
	static double collect_points(IncentType type); // pays one gem a point and returns the amount
	static inline engine::Event<IncentType> on_points_changed_event;

	// ---- Tags by which the offerwall chooses its offers
	static bool add_user_tags(const std::vector<std::string>& tags);
	static bool remove_user_tags(const std::vector<std::string>& tags);
	static const std::set<std::string>& UserTags() { return s_user_tags; }

	// ---- Candies for a video. These return null when there is no offer.
	static CandyBoxType get_candy_box_type(); // of the next random box
	static Ptr<VideoOfferCandyBoxUpgrade> begin_video_offer_candy_box_upgrade(const Ptr<CandyBox>& box,
	                                                                          OpenType type);
	static Ptr<VideoOfferCandyUpgrade>
	begin_video_offer_product_candy_upgrade(WidgetProductCandy* widget,
	                                        const Ptr<CandyDefinition>& definition, CandySource source);
	static Ptr<CandyDefinition> get_definition_free_candy();
	static inline engine::Event<IncentType> on_video_conditions_changed_event;

private:
	static std::vector<Saved<std::string>*> get_point_lists(IncentType type);
	static bool is_video_awaited();
	static void start_free_candy_cooldown();
	static void wait_for_free_candy();
	static engine::Routine held_rewards_routine();

	static void on_video_displayed_listener();
	static void on_video_reward_granted_listener(const hadrix::RewardInfo& reward);
	static void on_video_failed_listener();
	static void on_offerwall_displayed_listener();
	static void on_offerwall_failed_listener();
	static void on_offerwall_reward_granted_listener(const hadrix::RewardInfo& reward);
	static void receive_points(IncentType type, int32_t points);
	static engine::Routine lost_points_routine();

	static inline SavedTime s_time_offerwall{"IncentivizeManager::TimeOfferwall", in_past};
	static inline SavedTime s_time_video{"IncentivizeManager::TimeVideo", in_past};
	static inline Saved<int32_t> s_num_videos{"IncentivizeManager::NumVideos", 0, {.min = 0}};
	static inline Saved<std::string> s_points_tapjoy{"IncentivizeManager::Tapjoy"};
	static inline Saved<std::string> s_points_iron_source{"IncentivizeManager::IronSource"};

	static inline IncentType s_video_requested = IncentType::Invalid;     // until its result is raised
	static inline IncentType s_offerwall_requested = IncentType::Invalid; // until it is displayed or fails
	static inline IncentType s_offerwall_shown = IncentType::Tapjoy;      // the type given to its rewards
	static inline bool s_is_video_displayed = false;                      // for the latest request
	// Offerwall rewards whose complete event waits for the end of a video.
	static inline std::vector<std::pair<IncentType, int32_t>> s_held_rewards;
	static inline std::set<std::string> s_user_tags;
	static inline engine::RoutineSlot s_coroutine_held_rewards;
	static inline engine::RoutineSlot s_coroutine_lost_points;
	static inline engine::RoutineSlot s_wait_for_free_candy;
};

} // namespace game
