// Remote variables that hold one value.
#pragma once

#include "framework/services/variables/ab_variable_base.h"

#include <optional>

namespace hadrix {

// Inclusive valid range of a numeric variable. A value outside it reads as the default.
template<class T> struct ABVariableBounds {
	std::optional<T> m_min;
	std::optional<T> m_max;
	bool contains(T value) const { return !(m_min && value < *m_min) && !(m_max && value > *m_max); }
	std::string text() const;
};
struct NoBounds {
	template<class T> bool contains(const T&) const { return true; }
	std::string text() const { return {}; }
};
template<> struct ABVariableBounds<bool> : NoBounds {};
template<> struct ABVariableBounds<std::string> : NoBounds {};

// Instantiated for int32_t, float, bool and std::string.
template<class T> class ABVariable : public ABVariableBase {
public:
	ABVariable(std::string name, T default_value, ABVariableBounds<T> bounds = {});
	const T DefaultValue;
	const T& Value() const { return m_value; }                    // the effective value
	const T& RawValue() const { return m_latest_received_value; } // last received, or else the default

	bool OverrideEnabled() const override { return m_override.has_value(); }
	std::string_view UnderlyingType() const override;
	std::string_view ValueType() const override { return UnderlyingType(); }
	std::string ToString() const override { return ABVariableBase::ToString() + m_bounds.text(); }

	bool debug_set_override_value(const engine::Value& value) override; // developer builds only
	void debug_clear_set_value();
	void clear_override() override {} // single-value variables keep their override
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
	T m_latest_received_value;
	T m_value;
};

using ABVariableInt = ABVariable<int32_t>;
using ABVariableFloat = ABVariable<float>;
using ABVariableBool = ABVariable<bool>;
using ABVariableString = ABVariable<std::string>;

} // namespace hadrix
