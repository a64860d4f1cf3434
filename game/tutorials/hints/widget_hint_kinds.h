// The four hints. Each replaces a repeatable step, and starts that step's cooldown when it ends.
#pragma once

#include "game/tutorials/hints/widget_hint.h"

namespace game {

class WidgetCandy;
class WidgetHabitatSocket;
class WorldObjectAnimal;

// From one candy of the board's first merge pair to the other.
class WidgetHintMerge : public WidgetHintDrag {
	COMPONENT(WidgetHintMerge, WidgetHintDrag)
	FIELDS(m_cooldown_duration)

	engine::Vec3 WorldPositionSource() const override;
	engine::Vec3 WorldPositionTarget() const override;

protected:
	void cache_position_data() override;
	void on_dismiss_start() override;

private:
	float m_cooldown_duration = 0; // seconds
	engine::Ref<WidgetCandy> m_widget_candy_source;
	engine::Ref<WidgetCandy> m_widget_candy_target;
};

// From the lowest candy to the sell zone, which is shown for as long as the hint.
class WidgetHintCandySell : public WidgetHintDrag {
	COMPONENT(WidgetHintCandySell, WidgetHintDrag)
	FIELDS(m_cooldown_duration)

	engine::Vec3 WorldPositionSource() const override;
	engine::Vec3 WorldPositionTarget() const override;

protected:
	void cache_position_data() override;
	void on_show_start() override;
	void on_dismiss_start() override;

private:
	float m_cooldown_duration = 0; // seconds
	engine::Ref<WidgetCandy> m_widget_candy;
};

// From a candy to the animal that asks for it. The animal walks to its socket and waits there, because that
// is where a candy must be dropped.
class WidgetHintFeed : public WidgetHintDrag {
	COMPONENT(WidgetHintFeed, WidgetHintDrag)
	FIELDS(m_cooldown_duration)

	engine::Vec3 WorldPositionSource() const override;
	engine::Vec3 WorldPositionTarget() const override;

protected:
	void cache_position_data() override;
	void on_dismiss_start() override;

private:
	float m_cooldown_duration = 0; // seconds
	engine::Ref<WidgetCandy> m_widget_candy;
	engine::Ref<WidgetHabitatSocket> m_widget_socket;
	engine::Ref<WorldObjectAnimal> m_world_object_animal;
};

// On the quick-buy button.
class WidgetHintQuickBuy : public WidgetHintTap {
	COMPONENT(WidgetHintQuickBuy, WidgetHintTap)
	FIELDS(m_cooldown_duration)

	engine::Vec3 WorldPositionTarget() const override;

protected:
	void on_dismiss_start() override;

private:
	float m_cooldown_duration = 0; // seconds
};

} // namespace game
