// What an offerwall's server would keep for the player: the offers that are done and the unspent points.
#pragma once

#include <cstdint>
#include <set>
#include <string>

namespace platform {

// Kept in a file of the data folder. A change that cannot be written is refused.
class OfferAccount {
public:
	explicit OfferAccount(const std::string& network);

	int32_t balance() const { return m_balance; }
	bool is_done(const std::string& offer_id) const { return m_done.contains(offer_id); }
	bool complete(const std::string& offer_id, int32_t points); // returns false if it was done before
	bool spend(int32_t points);                                 // returns false if the balance is lower

private:
	bool store(int32_t balance, std::set<std::string> done);

	std::string m_path;
	int32_t m_balance = 0;
	std::set<std::string> m_done;
};

} // namespace platform
