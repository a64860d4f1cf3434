// Small things that fit the interface to its device. Each acts once, when it wakes.
#pragma once

#include "engine/core/math.h"
#include "game/base/validation_behavior.h"

#include <vector>

namespace game {

// Parts of the screen that a hole or a rounded corner takes, or factors for them.
class SafeArea : public engine::Record {
	RECORD(SafeArea, engine::Record)
	FIELDS(Top, Bottom, Left, Right)
	float Top = 1, Bottom = 1, Left = 1, Right = 1;
};

// Keeps the widget beside it off these parts, as far as its factors say.
class ToolkitSafeAreaSettings : public engine::Component {
	COMPONENT(ToolkitSafeAreaSettings, engine::Component)
	FIELDS(m_safe_area_multiplier)

protected:
	void on_wake() override;

private:
	SafeArea m_safe_area_multiplier;
};

// Moves its object on Android devices: to the first offset that is meant for all of them.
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

// Removes its object when that is marked.
class DeviceBasedDestroy : public engine::Component {
	COMPONENT(DeviceBasedDestroy, engine::Component)
	FIELDS(m_is_whitelist)

protected:
	void on_wake() override;

private:
	bool m_is_whitelist = false;
};

// Enables components that rest until the game runs.
class ConditionalEnabler : public engine::Component {
	COMPONENT(ConditionalEnabler, engine::Component)
	FIELDS(m_disable_in_edit_mode)

protected:
	void on_wake() override;

private:
	std::vector<engine::Ref<engine::Component>> m_disable_in_edit_mode;
};

} // namespace game
