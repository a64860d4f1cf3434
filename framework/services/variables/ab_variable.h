// Remote variables that hold one value.
#pragma once

#include "framework/services/variables/ab_variable_base.h"

#include <optional>

namespace hadrix {

// Between which values a number counts; others read as the default.
template<class T> struct ABVariableBounds {
	std::optional<T> m_min, m_max;
	bool hold(T value) const { return !(m_min && value < *m_min) && !(m_max && value > *m_max); }
	std::string text() const;
};
struct NoBounds {
	template<class T> bool hold(const T&) const { return true; }
	std::string text() const { return {}; }
};
template<> struct ABVariableBounds<bool> : NoBounds {};
template<> struct ABVariableBounds<std::string> : NoBounds {};

// Made for int32_t, float, bool and std::string.
template<class T> class ABVariable : public ABVariableBase {
public:
	ABVariable(std::string name, T default_value, ABVariableBounds<T> bounds = {});
	const T DefaultValue;
	const T& Value() const { return m_value; }                    // in force
	const T& RawValue() const { return m_latest_received_value; } // the default until one arrives

	bool OverrideEnabled() const override { return m_override.has_value(); }
	std::string_view UnderlyingType() const override;
	std::string_view ValueType() const override { return UnderlyingType(); }
	std::string ToString() const override { return ABVariableBase::ToString() + m_bounds.text(); }

	bool debug_set_override_value(const engine::Value& value) override; // on developers' builds only
	void debug_clear_set_value();
	void clear_override() override {} // single values keep theirs
	void var_value_changed_listener(const engine::Value& value) override;

protected:
	void apply_file_override() override;
	engine::Value default_object() const override { return DefaultValue; }
	engine::Value value_object() const override { return m_value; }
	engine::Value raw_object() const override { return m_latest_received_value; }

private:
	void update();

	[[no_unique_address]] ABVariableBounds<T> m_bounds;
	std::optional<T> m_override;
	T m_latest_received_value, m_value;
};

using ABVariableInt = ABVariable<int32_t>;
using ABVariableFloat = ABVariable<float>;
using ABVariableBool = ABVariable<bool>;
using ABVariableString = ABVariable<std::string>;

} // namespace hadrix
