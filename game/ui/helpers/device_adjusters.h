// Components that adapt the UI to the device. Each acts once, in on_wake().
#pragma once

#include "engine/values/math.h"
#include "game/base/validation_behavior.h"

#include <vector>

namespace game {

// Screen insets caused by notches or rounded corners, or multipliers for those insets.
class SafeArea : public engine::Record {
	RECORD(SafeArea, engine::Record)
	FIELDS(Top, Bottom, Left, Right)
	float Top = 1;
	float Bottom = 1;
	float Left = 1;
	float Right = 1;
};

// Insets the widget on the same object by the device's safe area, scaled by the multipliers.
class ToolkitSafeAreaSettings : public engine::Component {
	COMPONENT(ToolkitSafeAreaSettings, engine::Component)
	FIELDS(m_safe_area_multiplier)

protected:
	void on_wake() override;

private:
	SafeArea m_safe_area_multiplier;
};

// On Android, moves its object by the first offset that has AllDevices set.
class DeviceBasedPositionOffset : public ValidationBehavior {
	class Config : public engine::Record {
		RECORD(Config, engine::Record)
		FIELDS(AllDevices, Offset)
		bool AllDevices = false;
		engine::Vec3 Offset;
	};

	COMPONENT(DeviceBasedPositionOffset, ValidationBehavior)
	FIELDS(m_google_configs)

protected:
	void on_wake() override;

private:
	std::vector<Config> m_google_configs;
};

// Destroys its object if m_is_whitelist is set.
class DeviceBasedDestroy : public engine::Component {
	COMPONENT(DeviceBasedDestroy, engine::Component)
	FIELDS(m_is_whitelist)

protected:
	void on_wake() override;

private:
	bool m_is_whitelist = false;
};

// Enables components that are authored as disabled.
class ConditionalEnabler : public engine::Component {
	COMPONENT(ConditionalEnabler, engine::Component)
	FIELDS(m_disable_in_edit_mode)

protected:
	void on_wake() override;

private:
	std::vector<engine::Ref<engine::Component>> m_disable_in_edit_mode;
};

} // namespace game
