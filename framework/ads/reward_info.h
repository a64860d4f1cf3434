// What an ad network reports about the reward of a video or an offerwall.
#pragma once

#include <cstdint>
#include <string>

namespace hadrix {

struct RewardInfo {
	std::string m_provider_name;
	std::string m_placement_alias; // the game's name for the placement
	std::string m_placement_id;    // the network's name for it
	bool m_is_offerwall = false;
	int32_t m_reward_amount = 0;
	std::string m_error_message; // empty when the reward is granted
	std::string m_additional_data;
};

} // namespace hadrix
