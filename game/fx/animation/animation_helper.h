// Plays, resets, skips and steers clip players and animation state machines.
#pragma once

#include "engine/motion/animation.h"
#include "engine/motion/clip.h"
#include "engine/motion/state_machine.h"
#include "game/enums/animation_type.h"
#include "game/enums/state_machine_param_type.h"
#include "game/util/ptr.h"

#include <string_view>
#include <vector>

namespace game {

class AnimationDefinition;
class AnimationSoundDefinition;

// For a null component, clip or an empty name, changes do nothing and queries return 0 or false.
class AnimationHelper {
public:
	using Animation = engine::Ref<engine::Animation>;
	using Animations = std::vector<Animation>;
	using Clip = engine::Ref<engine::AnimationClip>;
	using Machine = engine::Ref<engine::AnimationStateMachine>;

	static constexpr const char* RESET = "Reset";
	static constexpr const char* SKIP = "Skip";

	// Return the first definition of that type, or null.
	static Ptr<AnimationDefinition> get(const std::vector<Ptr<AnimationDefinition>>& definitions,
	                                    AnimationType type);
	static Ptr<AnimationSoundDefinition> get(const std::vector<Ptr<AnimationSoundDefinition>>& definitions,
	                                         AnimationType type);

	// ---- Clip players. Without a clip or name they use the player's default clip.
	// Activates the player and returns the clip's length in seconds; for a list, the longest.
	static float play(Animation animation);
	static float play(Animation animation, Clip clip);
	static float play(const Animations& animations);
	// Shows the first frame and stops.
	static void reset(Animation animation);
	static void reset(Animation animation, std::string_view clip_name);
	static void reset(const Animations& animations);
	// Shows the last frame and stops.
	static void skip(Animation animation);
	static void skip(Animation animation, Clip clip);
	static void skip(Animation animation, std::string_view clip_name);
	static void skip(const Animations& animations);
	static bool is_playing(Animation animation);
	static bool is_any_playing(const Animations& animations);

	// ---- State machines. Parameters are read and written only while the machine's object is active.
	static bool get_bool(Machine machine, std::string_view name);
	static void set_bool(Machine machine, std::string_view name, bool value);
	static void set_trigger(Machine machine, std::string_view name);
	static void reset_trigger(Machine machine, std::string_view name);
	static void set_float(Machine machine, std::string_view name, float value);
	static void set_int(Machine machine, std::string_view name, int32_t value);
	static bool has_parameter(Machine machine, std::string_view name,
	                          engine::AnimationStateMachine::Type type);
	static bool has_parameter(Machine machine, std::string_view name, StateMachineParamType type);
	static void reset(Machine machine); // raises the bool and the trigger named RESET, if it has them
	static void skip(Machine machine);  // likewise for SKIP
	static bool is_playing(Machine machine);
	static bool is_playing(Machine machine, int32_t layer);
	static bool is_playing(Machine machine, std::string_view state_name); // during the state's first cycle
};

} // namespace game
