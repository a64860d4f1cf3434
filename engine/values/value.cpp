#include "engine/values/value.h"

#include "engine/values/number_text.h"
#include "engine/values/utf8.h"

#include <algorithm>
#include <new>

namespace engine {

static constexpr size_t INDEXED_FROM = 16;

template<class T> void Value::hold(T value)
{
	static_assert(sizeof(T) <= sizeof m_held && alignof(T) <= 8);
	new (m_held) T(std::move(value));
}

Value::Value(const char* text) : Value(std::string(text ? text : "")) {}
Value::Value(std::string_view text) : Value(std::string(text)) {}
Value::Value(std::string text) : m_kind(Text) { hold(std::move(text)); }
Value::Value(Date date) : m_kind(DateTime) { hold(date); }
Value::Value(Vec3 vector) : m_kind(Vector) { hold(vector); }
Value::Value(EnumValue member) : m_kind(Enum) { hold(member); }
Value::Value(AnyRef reference) : m_kind(Reference) { hold(reference); }
Value::Value(ValueList list) : m_kind(List) { hold(std::move(list)); }
Value::Value(ValueMap map) : m_kind(Map) { hold(std::move(map)); }

Value::Value(std::shared_ptr<Record> record)
{
	if (!record) return;
	hold(std::move(record));
	m_kind = Object;
}

Value::Value(Callback callback)
{
	if (!callback) return;
	hold(std::move(callback));
	m_kind = Call;
}

Value::Value(const Value& other)
{
	switch (other.m_kind) {
	case Text: hold(other.as<std::string>()); break;
	case Object: hold(other.as<std::shared_ptr<Record>>()); break;
	case Call: hold(other.as<Callback>()); break;
	case List: hold(other.as<ValueList>()); break;
	case Map: hold(other.as<ValueMap>()); break;
	default: std::copy_n(other.m_held, sizeof m_held, m_held);
	}
	m_kind = other.m_kind;
}

void Value::take(Value& other)
{
	switch (other.m_kind) {
	case Text: hold(std::move(other.as<std::string>())); break;
	case Object: hold(std::move(other.as<std::shared_ptr<Record>>())); break;
	case Call: hold(std::move(other.as<Callback>())); break;
	case List: hold(std::move(other.as<ValueList>())); break;
	case Map: hold(std::move(other.as<ValueMap>())); break;
	default: std::copy_n(other.m_held, sizeof m_held, m_held);
	}
	m_kind = other.m_kind;
	other.release();
	other.m_kind = Nothing;
}

// `other` may be nested inside this value.
Value& Value::operator=(Value&& other) noexcept
{
	Value taken(std::move(other));
	release();
	take(taken);
	return *this;
}

void Value::destroy()
{
	switch (m_kind) {
	case Text: std::destroy_at(&as<std::string>()); break;
	case Object: std::destroy_at(&as<std::shared_ptr<Record>>()); break;
	case Call: std::destroy_at(&as<Callback>()); break;
	case List: std::destroy_at(&as<ValueList>()); break;
	case Map: std::destroy_at(&as<ValueMap>()); break;
	default: break;
	}
}

std::shared_ptr<Record> Value::held_record() const
{
	return m_kind == Object ? as<std::shared_ptr<Record>>() : nullptr;
}

Living* Value::held_living() const { return m_kind == Reference ? as<AnyRef>().living() : nullptr; }

double Value::as_double() const
{
	switch (m_kind) {
	case Bool: return as<bool>();
	case Int8: return as<int8_t>();
	case UInt8: return as<uint8_t>();
	case Int16: return as<int16_t>();
	case UInt16: return as<uint16_t>();
	case Int32: return as<int32_t>();
	case UInt32: return as<uint32_t>();
	case Int64: return double(as<int64_t>());
	case UInt64: return double(as<uint64_t>());
	case Float: return as<float>();
	case Double: return as<double>();
	default: return 0;
	}
}

static std::string text_of(const EnumValue& member)
{
	const std::string_view name = member.table ? member.table->name_of(member.value) : std::string_view{};
	return name.empty() ? number_text(member.value) : std::string(name);
}

static std::string text_of(const ValueList& list)
{
	std::string text;
	for (const Value& value : list) text += (text.empty() ? "[" : ", ") + value.text();
	return text.empty() ? "[]" : text + "]";
}

static std::string text_of(const ValueMap& map)
{
	std::string text;
	for (const auto& [key, value] : map) text += (text.empty() ? "{" : ", ") + key + ": " + value.text();
	return text.empty() ? "{}" : text + "}";
}

std::string Value::text() const
{
	switch (m_kind) {
	case Nothing: return {};
	case Bool: return as<bool>() ? "True" : "False";
	case UInt64: return number_text(as<uint64_t>());
	case Int64: return number_text(as<int64_t>());
	case Float: return number_text(as<float>());
	case Character: {
		std::string text;
		append_utf8(text, as<char32_t>());
		return text;
	}
	case Text: return as<std::string>();
	case DateTime: return as<Date>().text();
	case Vector: {
		const Vec3& v = as<Vec3>();
		return "(" + number_text(v.x) + ", " + number_text(v.y) + ", " + number_text(v.z) + ")";
	}
	case Enum: return text_of(as<EnumValue>());
	case Object: return std::string(held_record()->class_name());
	case Reference: return held_living() ? held_living()->describe() : std::string{};
	case Call: return "Callback";
	case List: return text_of(as<ValueList>());
	case Map: return text_of(as<ValueMap>());
	default: return number_text(as_double()); // the other numbers are exact in it
	}
}

const Value& Value::operator[](std::string_view key) const
{
	static const Value nothing;
	const Value* found = m_kind == Map ? as<ValueMap>().find(key) : nullptr;
	return found ? *found : nothing;
}

bool Value::operator==(const Value& other) const
{
	if (m_kind != other.m_kind) return false;
	switch (m_kind) {
	case Nothing: return true;
	case Int64: return as<int64_t>() == other.as<int64_t>();
	case UInt64: return as<uint64_t>() == other.as<uint64_t>();
	case Character: return as<char32_t>() == other.as<char32_t>();
	case Text: return as<std::string>() == other.as<std::string>();
	case DateTime: return as<Date>() == other.as<Date>();
	case Vector: return as<Vec3>() == other.as<Vec3>();
	case Enum: return as<EnumValue>() == other.as<EnumValue>();
	case Object: return as<std::shared_ptr<Record>>() == other.as<std::shared_ptr<Record>>();
	case Reference: return as<AnyRef>() == other.as<AnyRef>();
	case Call: return false;
	case List: return as<ValueList>() == other.as<ValueList>();
	case Map: return as<ValueMap>() == other.as<ValueMap>();
	default: return as_double() == other.as_double();
	}
}

ValueMap::ValueMap() noexcept = default;
ValueMap::ValueMap(ValueMap&& other) noexcept = default;
ValueMap::~ValueMap() = default;

ValueMap::ValueMap(std::initializer_list<Entry> entries)
{
	for (const auto& [key, value] : entries) set(key, value);
}

ValueMap::ValueMap(const ValueMap& other)
{
	m_entries.reserve(other.size());
	for (const Entry& entry : other) m_entries.push_back(std::make_unique<Entry>(entry));
	if (other.m_index) m_index = std::make_unique<std::vector<uint32_t>>(*other.m_index);
}

ValueMap& ValueMap::operator=(ValueMap other) noexcept
{
	m_entries.swap(other.m_entries);
	m_index.swap(other.m_index);
	return *this;
}

// Index slots hold 1-based entry positions, or 0 if free. At least half of them are free.
static size_t first_slot(const std::vector<uint32_t>& index, std::string_view key)
{
	return std::hash<std::string_view>{}(key) & (index.size() - 1);
}

static void add_to_index(std::vector<uint32_t>& index, std::string_view key, size_t place)
{
	size_t slot = first_slot(index, key);
	while (index[slot]) slot = (slot + 1) & (index.size() - 1);
	index[slot] = uint32_t(place + 1);
}

void ValueMap::build_index()
{
	m_index.reset();
	if (size() < INDEXED_FROM) return;
	size_t slots = 4 * INDEXED_FROM;
	while (slots < 3 * size()) slots *= 2;
	m_index = std::make_unique<std::vector<uint32_t>>(slots);
	for (size_t i = 0; i < size(); ++i) add_to_index(*m_index, m_entries[i]->first, i);
}

const Value* ValueMap::find(std::string_view key) const
{
	if (!m_index) {
		for (const Entry& entry : *this)
			if (entry.first == key) return &entry.second;
		return nullptr;
	}
	const std::vector<uint32_t>& index = *m_index;
	for (size_t slot = first_slot(index, key); index[slot]; slot = (slot + 1) & (index.size() - 1))
		if (const Entry& entry = *m_entries[index[slot] - 1]; entry.first == key) return &entry.second;
	return nullptr;
}

Value& ValueMap::add(std::string key)
{
	Entry& entry = *m_entries.emplace_back(std::make_unique<Entry>(std::move(key), Value()));
	if (m_index && 2 * size() <= m_index->size())
		add_to_index(*m_index, entry.first, size() - 1);
	else if (size() >= INDEXED_FROM)
		build_index();
	return entry.second;
}

Value& ValueMap::operator[](std::string_view key)
{
	Value* found = find(key);
	return found ? *found : add(std::string(key));
}

void ValueMap::set(std::string key, Value value)
{
	Value* found = find(key);
	(found ? *found : add(std::move(key))) = std::move(value);
}

bool ValueMap::erase(std::string_view key)
{
	const Value* found = find(key);
	if (!found) return false;
	m_entries.erase(std::ranges::find(m_entries, found, [](const auto& entry) { return &entry->second; }));
	build_index();
	return true;
}

void ValueMap::clear()
{
	m_entries.clear();
	m_index.reset();
}

bool ValueMap::operator==(const ValueMap& other) const
{
	if (size() != other.size()) return false;
	return std::ranges::all_of(*this, [&](const Entry& entry) {
		const Value* value = other.find(entry.first);
		return value && *value == entry.second;
	});
}

} // namespace engine
