// A field that reads and writes its value directly in the save, caching the lookup.
//	static inline Saved<int32_t> s_session{"Main::Session", 1};	of a manager; 1 until something is stored
//	Saved<double> m_weight{this, "Weight"};		of a saved object, whose prefix may come later
// Use it like the value: s_session += 1; if (m_weight > 3) ...
#pragma once

#include "game/save/save_system.h"

#include <algorithm>
#include <limits>
#include <type_traits>

namespace game {

class SaveObjectBase;

// The type-independent base of Saved<T>.
class SavedValue {
public:
	SavedValue(const SavedValue&) = delete;
	void set_key(std::string key);  // for keys not known at construction; nothing is stored until then
	const std::string& key() const; // empty while there is none

protected:
	explicit SavedValue(std::string key) : m_name(std::move(key)) {}
	SavedValue(const SaveObjectBase* owner, std::string name) : m_owner(owner), m_name(std::move(name)) {}
	template<class S> S* find() const;
	void set(int32_t value);
	void set(float value);
	void set(double value);
	void set(std::string_view value);
	void set(engine::Date value);
	void set(engine::TimeSpan value);
	engine::Date get_date(engine::Date otherwise) const;
	engine::TimeSpan get_time_span(engine::TimeSpan otherwise) const;

private:
	template<class S, class V> void change(const V& value);
	uint32_t version() const;
	const SaveObjectBase* m_owner = nullptr;
	std::string m_name;
	mutable void* m_cached_pointer = nullptr; // cached pointer into the store; null if nothing is stored
	mutable uint32_t m_version = 0;           // version() when m_cached_pointer was cached
	mutable const uint32_t* m_key_version = nullptr; // the store's counter for this key; null before a lookup
};

// The range of a saved number, both ends included. A save may be damaged or edited, so give one to every
// count, index and level: a stored value outside the range reads as the nearest end.
//	Saved<int32_t> m_level{this, "Level", 1, {1, MAX_LEVEL}};
//	Saved<double> m_weight{this, "Weight", 0, {.min = 0}};
template<class T> struct SavedBounds {};
template<class T> requires std::is_arithmetic_v<T>
struct SavedBounds<T> {
	T min = std::numeric_limits<T>::lowest();
	T max = std::numeric_limits<T>::max();
};

// T: int32_t, bool, an enumeration, float, double, std::string, engine::Date or engine::TimeSpan.
// Even without bounds, a stored number that an ENUM does not declare reads as the default, floats and doubles
// are finite, and += and -= saturate.
template<class T> class Saved : public SavedValue {
	static constexpr bool IS_WHOLE =
	    std::is_same_v<T, int32_t> || std::is_same_v<T, bool> || std::is_enum_v<T>;
	static constexpr bool IS_TIME = std::is_same_v<T, engine::Date> || std::is_same_v<T, engine::TimeSpan>;
	using Stored = std::conditional_t<IS_WHOLE, int32_t, std::conditional_t<IS_TIME, std::string, T>>;

public:
	// Strings are returned by reference, valid until the string is written or any key is deleted.
	using Read = std::conditional_t<std::is_same_v<T, std::string>, const std::string&, T>;

	explicit Saved(std::string key = {}, T otherwise = {}, SavedBounds<T> bounds = {})
	    : SavedValue(std::move(key)), m_default_value(std::move(otherwise)), m_bounds(bounds)
	{}
	Saved(const SaveObjectBase* owner, std::string name, T otherwise = {}, SavedBounds<T> bounds = {})
	    : SavedValue(owner, std::move(name)), m_default_value(std::move(otherwise)), m_bounds(bounds)
	{}

	Read get() const
	{
		if constexpr (std::is_same_v<T, engine::Date>)
			return get_date(m_default_value);
		else if constexpr (std::is_same_v<T, engine::TimeSpan>)
			return get_time_span(m_default_value);
		else {
			const Stored* stored = find<Stored>();
			if (!stored) return m_default_value;
			if constexpr (std::is_enum_v<T>)
				return engine::is_declared(T(*stored)) ? T(*stored) : m_default_value;
			else if constexpr (std::is_arithmetic_v<T>)
				return std::clamp(T(*stored), m_bounds.min, m_bounds.max);
			else
				return *stored;
		}
	}
	operator Read() const { return get(); }
	bool is_stored() const { return find<Stored>() != nullptr; }
	void remove() { SaveSystem::delete_key<T>(key()); }

	Saved& operator=(const T& value)
	{
		if constexpr (IS_WHOLE)
			set(int32_t(value));
		else
			set(value);
		return *this;
	}
	Saved& operator=(const Saved& o) { return *this = T(o.get()); } // copies the value, not the key
	Saved& operator+=(const T& delta) requires std::is_arithmetic_v<T>
	{
		return *this = narrowed(Wide(get()) + delta);
	}
	Saved& operator-=(const T& delta) requires std::is_arithmetic_v<T>
	{
		return *this = narrowed(Wide(get()) - delta);
	}

private:
	using Wide = std::conditional_t<std::is_same_v<T, int32_t>, int64_t, T>;
	T narrowed(Wide value) const { return T(std::clamp<Wide>(value, m_bounds.min, m_bounds.max)); }

	T m_default_value;
	[[no_unique_address]] SavedBounds<T> m_bounds;
};

} // namespace game
