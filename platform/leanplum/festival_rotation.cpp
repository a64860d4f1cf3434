#include "platform/leanplum/festival_rotation.h"

#include "engine/content/resources.h"
#include "engine/core/log.h"
#include "engine/values/number_text.h"

#include <algorithm>
#include <sstream>

namespace platform {

static constexpr const char* ROTATION_FILE = "festival/rotation.txt";
static constexpr int64_t DAYS_AHEAD = 730;

std::optional<FestivalRotation> FestivalRotation::load()
{
	const std::optional<std::string> text = engine::load_text(ROTATION_FILE);
	if (!text) return std::nullopt;

	FestivalRotation rotation;
	std::istringstream lines(*text);
	int number = 1;
	for (std::string line; std::getline(lines, line); ++number) {
		if (rotation.read_line(line)) continue;
		engine::log_error(std::string(ROTATION_FILE) + ":" + std::to_string(number) + ": \"" + line +
		                  "\" has a mistake, so no festival will run");
		return std::nullopt;
	}
	if (!rotation.m_first_start.is_none() && rotation.m_days_apart > 0 && !rotation.m_festivals.empty())
		return rotation;
	engine::log_error(std::string(ROTATION_FILE) +
	                  " needs first_start, days_apart and a festival, so none will run");
	return std::nullopt;
}

bool FestivalRotation::read_line(const std::string& line)
{
	std::string key, value;
	std::istringstream(line) >> key >> value;
	if (key.empty() || key.starts_with('#')) return true;
	if (key == "initial") {
		m_initial = value;
	} else if (key == "first_start") {
		m_first_start = engine::Date::parse(value).value_or(engine::Date());
		return !m_first_start.is_none();
	} else if (key == "days_apart") {
		m_days_apart = engine::parse_int(value).value_or(0);
		return m_days_apart > 0;
	} else if (key == "festival") {
		m_festivals.push_back(value);
	} else {
		return false;
	}
	return !value.empty();
}

std::string FestivalRotation::get_schedule(engine::Date now) const
{
	const int64_t today = std::max<int64_t>((now - m_first_start).days(), 0);
	const int64_t first = std::max<int64_t>(today / m_days_apart - 1, 0);
	std::string schedule;
	for (int64_t turn = first; turn <= (today + DAYS_AHEAD) / m_days_apart + 1; ++turn) {
		if (!schedule.empty()) schedule += '|';
		schedule += m_festivals[size_t(turn) % m_festivals.size()] + ',' +
		            m_first_start.add_days(double(turn * m_days_apart)).text("MM/dd/yyyy HH:mm:ss");
	}
	return schedule;
}

std::string FestivalRotation::add_to(std::string json, engine::Date now) const
{
	const size_t brace = json.find('{');
	if (brace == json.npos) return json;
	const bool has_members = json.find('"', brace) != json.npos;
	return json.insert(brace + 1, R"("Festivals.InitialFestivalType":")" + m_initial +
	                                  R"(","Festivals.Schedule":")" + get_schedule(now) +
	                                  (has_members ? "\"," : "\""));
}

} // namespace platform
