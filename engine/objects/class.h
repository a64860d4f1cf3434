// The registry of classes that data can name. COMPONENT and RECORD register a class; FIELDS and ACTIONS
// declare what data may set and call.
#pragma once

#include "engine/objects/action.h"
#include "engine/objects/field.h"

#include <memory>
#include <string_view>
#include <vector>

namespace engine {

class Component;
class SceneObject;

// A registered class. Abstract classes can be field types but have no factory function.
struct ClassEntry {
	std::string_view name;
	std::string_view base;
	Component& (*add_to)(SceneObject& object) = nullptr; // for components
	std::shared_ptr<Record> (*make)() = nullptr;         // for records
};

class ClassRegistry {
public:
	static const ClassEntry* find(std::string_view name);
	static std::vector<const ClassEntry*> all(); // sorted by name
	// All descendants, sorted by name.
	static std::vector<const ClassEntry*> derived_from(std::string_view base);
	// True for `base` itself and its descendants.
	static bool is_a(std::string_view name, std::string_view base);
	static void add(const ClassEntry& entry);
};

template<class T> Component& add_component(SceneObject& object);
template<class T> struct ComponentClass {
	ComponentClass()
	{
		ClassEntry entry{T::CLASS_NAME, T::Base::CLASS_NAME};
		if constexpr (requires { T(); }) // not for abstract ones
			entry.add_to = &add_component<T>;
		ClassRegistry::add(entry);
	}
};
std::shared_ptr<Record> share(Record* made);
template<class T> struct RecordClass {
	RecordClass()
	{
		ClassEntry entry{T::CLASS_NAME, type_name<typename T::Base>()};
		if constexpr (requires { T(); }) // not for abstract ones
			entry.make = [] {
				static_assert(!requires(T& t) { t.weak_from_this(); }, "what data makes cannot share itself");
				return share(new T);
			};
		ClassRegistry::add(entry);
	}
};

// In a component's class body:
//	COMPONENT(WidgetCandy, WidgetBoardObject)	its exact name and its base
//	FIELDS(m_label_level, m_scale_drag)		what authored data may set
//	ACTIONS(on_confirm_click)			what authored data may call
#define ENGINE_CLASS(Class, BaseClass, Entry)                                                          \
public:                                                                                                \
	using Self = Class;                                                                                \
	using Base = BaseClass;                                                                            \
	static constexpr std::string_view CLASS_NAME = #Class;                                             \
	std::string_view class_name() const override { return CLASS_NAME; }                                \
	bool is_a(std::string_view name) const override { return name == CLASS_NAME || Base::is_a(name); } \
                                                                                                       \
private:                                                                                               \
	[[maybe_unused]] static inline const ::engine::Entry<Class> s_class{};                             \
                                                                                                       \
public:

#define COMPONENT(Class, BaseClass)                \
	ENGINE_CLASS(Class, BaseClass, ComponentClass) \
	friend class ::engine::SceneObject;

// For records that data names and fills. A record with constructor arguments needs none of this.
#define RECORD(Class, BaseClass) ENGINE_CLASS(Class, BaseClass, RecordClass)

} // namespace engine
