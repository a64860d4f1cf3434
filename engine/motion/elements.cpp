// Motion in content files: <tween> and <clip>, inside what moves.
#include "engine/content/element.h"
#include "engine/content/value_text.h"
#include "engine/motion/clip.h"
#include "engine/motion/tween_values.h"
#include "engine/objects/scene_object.h"

namespace engine {

// ---- <tween scale="0.7 1" move="0,40 0,0" time="0.25" delay="0.1" curve="spring" loop="swing"/>

// Reads an attribute's start and end values and returns their numbers concatenated. A single number may stand
// for all components. Returns an empty vector if the attribute is missing.
static std::vector<float> take_range(Attributes& attributes, std::string_view name, size_t numbers,
                                     bool fills = false)
{
	const std::string text = attributes.text(name);
	if (text.empty()) return {};
	const std::vector<std::string_view> words = split_words(text);
	std::vector<float> range;
	for (const std::string_view word : words) {
		std::vector<float> value = read_numbers(word, numbers, ",");
		if (value.empty()) break;
		value.resize(numbers, fills ? value.back() : 0);
		range.insert(range.end(), value.begin(), value.end());
	}
	if (words.size() == 2 && range.size() == 2 * numbers) return range;
	attributes.report(std::string(name) + "=\"" + text + "\" should be two values, as in \"0,40 0,0\"");
	return {};
}

static void take_colors(TweenValues& tween, Attributes& attributes)
{
	const std::string text = attributes.text("color");
	if (text.empty()) return;
	const std::vector<std::string_view> words = split_words(text);
	const auto from = read_color(words.front()), to = read_color(words.back());
	if (words.size() == 2 && from && to)
		tween.set_color(*from, *to);
	else
		attributes.report("color=\"" + text + "\" should be two colours");
}

static Component* make_tween(SceneObject& around, Attributes& attributes)
{
	TweenValues& tween = around.add<TweenValues>();
	if (const auto v = take_range(attributes, "move", 3); !v.empty())
		tween.set_position({v[0], v[1], v[2]}, {v[3], v[4], v[5]});
	if (const auto v = take_range(attributes, "turn", 1); !v.empty())
		tween.set_rotation({0, 0, v[0]}, {0, 0, v[1]});
	if (const auto v = take_range(attributes, "scale", 3, true); !v.empty())
		tween.set_scale({v[0], v[1], v[2]}, {v[3], v[4], v[5]});
	if (const auto v = take_range(attributes, "size", 2, true); !v.empty())
		tween.set_size({v[0], v[1]}, {v[2], v[3]});
	if (const auto v = take_range(attributes, "alpha", 1); !v.empty()) tween.set_alpha(v[0], v[1]);
	take_colors(tween, attributes);

	tween.set_duration(attributes.number("time", 0.25f));
	const float stagger = attributes.number("stagger"); // seconds for each sibling before its object
	tween.set_delay(attributes.number("delay") + (stagger > 0 ? stagger * float(around.sibling_index()) : 0));
	if (attributes.has("curve")) tween.set_curve(attributes.curve("curve"));
	const std::string loop = attributes.text("loop");
	if (loop == "swing")
		tween.set_style(Tween::Style::PingPong);
	else if (loop == "true")
		tween.set_style(Tween::Style::Loop);
	else if (!loop.empty())
		attributes.report("loop=\"" + loop + "\" should be swing or true");
	tween.set_plays_by_itself(attributes.name().empty()); // code cannot start an unnamed tween
	return &tween;
}

// ---- <clip name="walk" length="2">
//			<track of="wheel" turn="0:0 2:720"/>
//			<at time="1.6" call="on_reveal"/>
//		</clip>

static void read_track(AnimationClip& clip, SceneObject& around, Attributes& attributes)
{
	AnimationTrack& track = clip.tracks().emplace_back();
	for (const char* name : {"x", "y", "z", "turn_x", "turn_y", "turn", "scale", "scale_x", "scale_y",
	                         "alpha", "stride", "step", "nod"})
		if (attributes.has(name)) find_field(track, name).as<Curve>() = attributes.curve(name);
	track.of = &around;
	const std::string name = attributes.text("of");
	if (name.empty()) return;
	attributes.later([&attributes, &clip, name, index = clip.tracks().size() - 1] {
		clip.tracks()[index].of = attributes.named(name);
	});
}

static Component* make_clip(SceneObject& around, Attributes& attributes)
{
	AnimationClip& clip = around.add<AnimationClip>();
	clip.set_name(attributes.name());
	clip.set_length(attributes.number("length", 1));
	clip.set_looping(attributes.truth("loop"));
	attributes.each("track", [&](Attributes& track) { read_track(clip, around, track); });
	attributes.each("at", [&](Attributes& at) {
		AnimationMoment& moment = clip.moments().emplace_back();
		moment.time = at.number("time");
		at.calls("call", moment.calls);
	});
	return &clip;
}

static const bool s_is_registered = [] {
	add_element_kind({"tween", nullptr, make_tween});
	add_element_kind({"clip", nullptr, make_clip});
	return true;
}();

} // namespace engine
