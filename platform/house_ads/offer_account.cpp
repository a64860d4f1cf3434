#include "platform/house_ads/offer_account.h"

#include "engine/core/log.h"
#include "engine/system/files.h"
#include "engine/values/number_text.h"

#include <algorithm>
#include <sstream>
#include <utility>

namespace platform {

static constexpr int32_t MOST_POINTS = 1'000'000;

// The file holds the balance in its first line, and the id of a completed offer in each further line.
OfferAccount::OfferAccount(const std::string& network) : m_path(engine::data_folder() + "/offers_" + network)
{
	std::istringstream lines(engine::read_file(m_path).value_or(""));
	std::string line;
	std::getline(lines, line);
	m_balance = std::clamp(engine::parse_int(line).value_or(0), 0, MOST_POINTS);
	while (std::getline(lines, line)) m_done.insert(line);
}

bool OfferAccount::complete(const std::string& offer_id, int32_t points)
{
	std::set<std::string> done = m_done;
	return done.insert(offer_id).second && store(m_balance + points, std::move(done));
}

bool OfferAccount::spend(int32_t points)
{
	return points > 0 && points <= m_balance && store(m_balance - points, m_done);
}

bool OfferAccount::store(int32_t balance, std::set<std::string> done)
{
	std::string text = engine::number_text(balance) + "\n";
	for (const std::string& id : done) text += id + "\n";
	if (!engine::replace_file(m_path, text)) {
		engine::log_warning("The offerwall's account could not be written: " + m_path);
		return false;
	}
	m_balance = balance;
	m_done = std::move(done);
	return true;
}

} // namespace platform
