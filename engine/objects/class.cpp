#include "engine/objects/class.h"

#include "engine/objects/component.h"
#include "engine/values/number_text.h"

#include <algorithm>
#include <map>

namespace engine {

// ---- Classes --------------------------------------------------------------------

static std::map<std::string_view, ClassEntry>& classes()
{
	static auto& all = *new std::map<std::string_view, ClassEntry>;
	return all;
}

void ClassRegistry::add(const ClassEntry& entry) { classes().emplace(entry.name, entry); }

const ClassEntry* ClassRegistry::find(std::string_view name)
{
	const auto at = classes().find(name);
	return at != classes().end() ? &at->second : nullptr;
}

std::vector<const ClassEntry*> ClassRegistry::all()
{
	std::vector<const ClassEntry*> all;
	for (const auto& [name, entry] : classes()) all.push_back(&entry);
	return all;
}

bool ClassRegistry::is_a(std::string_view name, std::string_view base)
{
	const ClassEntry* const entry = find(name);
	return name == base || (entry && is_a(entry->base, base));
}

std::vector<const ClassEntry*> ClassRegistry::derived_from(std::string_view base)
{
	std::vector<const ClassEntry*> found;
	for (const auto& [name, entry] : classes())
		if (name != base && is_a(name, base)) found.push_back(&entry);
	return found;
}

std::shared_ptr<Record> share(Record* made) { return std::shared_ptr<Record>(made); }

// ---- Fields and actions ---------------------------------------------------------

void FieldVisitor::visit_all(std::string_view list, std::initializer_list<Field> fields)
{
	for (const Field& f : fields) field(next_entry(list), f);
}

namespace {

struct Finder : FieldVisitor {
	explicit Finder(std::string_view n) : name(n) {}
	std::string_view name;
	Field found{};
	void field(std::string_view n, Field f) override
	{
		if (n == name || (n.starts_with("m_") && n.substr(2) == name)) found = f;
	}
};

} // namespace

template<class T> static Field find_field_of(T& object, std::string_view name)
{
	Finder finder(name);
	object.visit_fields(finder);
	return finder.found;
}

Field find_field(Record& record, std::string_view name) { return find_field_of(record, name); }
Field find_field(Component& component, std::string_view name) { return find_field_of(component, name); }

const Action* find_action(std::span<const Action> actions, std::string_view name)
{
	for (const Action& action : actions)
		if (action.name == name) return &action;
	return nullptr;
}

bool Action::read(std::string_view given, ActionArgument& argument) const
{
	argument = {!given.empty(), 0, 0, std::string(given)};
	if (given.empty()) return takes == None || takes == Text;
	switch (takes) {
	case None: return false;
	case Text: return true;
	case Truth: argument.whole = given == "true"; return given == "true" || given == "false";
	case Member: {
		const EnumTable::Member* const member = enum_table().find(given);
		if (member) argument.whole = member->value;
		return member != nullptr;
	}
	default: {
		const auto number = parse_double(given);
		if (number) argument.number = *number;
		argument.whole = int32_t(std::clamp<double>(argument.number, INT32_MIN, INT32_MAX));
		return number && (takes == Fraction || argument.number == argument.whole);
	}
	}
}

} // namespace engine
