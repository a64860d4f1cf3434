#include "game/save/saved.h"

#include "game/save/save_numbers.h"
#include "game/save/save_object_base.h"

namespace game {

void SavedValue::set_key(std::string key)
{
	m_name = std::move(key);
	m_key_version = nullptr;
}

const std::string& SavedValue::key() const
{
	if (!m_owner) return m_name;
	static std::string s_key; // reused to avoid allocations
	s_key = m_owner->SaveKeyPrefix();
	if (!s_key.empty()) s_key += m_name;
	return s_key;
}

// The counters only rise, so their sum changes whenever one of them does.
uint32_t SavedValue::version() const
{
	return SaveSystem::s_version + *m_key_version + (m_owner ? m_owner->m_prefix_version : 0);
}

template<class S> S* SavedValue::find() const
{
	if (!m_key_version || m_version != version()) {
		const std::string& name = key();
		m_key_version = &SaveSystem::version_of(name);
		m_cached_pointer = SaveSystem::find<S>(name);
		m_version = version();
	}
	return static_cast<S*>(m_cached_pointer);
}
template int32_t* SavedValue::find() const;
template float* SavedValue::find() const;
template double* SavedValue::find() const;
template std::string* SavedValue::find() const;

void SavedValue::set(int32_t value) { SaveSystem::store(find<int32_t>(), key(), value); }
void SavedValue::set(float value) { SaveSystem::store(find<float>(), key(), value); }
void SavedValue::set(double value) { SaveSystem::store(find<double>(), key(), value); }
void SavedValue::set(std::string_view value) { SaveSystem::store(find<std::string>(), key(), value); }
void SavedValue::set(engine::Date value) { set(SaveNumber(value)); }
void SavedValue::set(engine::TimeSpan value) { set(SaveNumber(value)); }

engine::Date SavedValue::get_date(engine::Date otherwise) const
{
	return SaveNumber::read(find<std::string>(), otherwise);
}
engine::TimeSpan SavedValue::get_time_span(engine::TimeSpan otherwise) const
{
	return SaveNumber::read(find<std::string>(), otherwise);
}

} // namespace game
