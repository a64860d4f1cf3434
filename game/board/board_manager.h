// The board on which candies are merged.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/base/saved_time.h"
#include "game/save/saved.h"
#include "game/util/ptr.h"

#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace game {

class Animal;
class BoardObject;
class BoardSocket;
class Candy;
class CandyBox;
class CandyDefinition;
class CurrencyBox;
class CurrencyDelta;
class Egg;
class EggBox;
class EggDefinition;
class LuckyEvent;
class LuckyEventBox;
class LuckyEventDefinition;
struct CandyChangeData;
struct CandyMergeData;
enum class CandyBoxType : int32_t;
enum class CandySource : int32_t;
enum class CandyType : int32_t;
enum class CurrencySource : int32_t;
enum class EggSource : int32_t;
enum class EggType : int32_t;
enum class HabitatType : int32_t;
enum class LuckyEventSource : int32_t;
enum class OpenType : int32_t;
enum class VisualEffectType : int32_t;

// Owns the sockets, whose number only grows, and the rules for placing, moving, merging, opening and removing
// board objects. Each object is owned and saved by the manager of its kind; this class only assigns its
// socket. Objects that find no free socket wait in QueueManager. The create and open functions return the
// object that is now on the board, or null.
class BoardManager : public ManagerSingleton<BoardManager> {
	COMPONENT(BoardManager, ManagerSingleton<BoardManager>)

	static void setup(); // call after the setup of every manager that owns board objects

	// ---- Sockets
	static constexpr int32_t NUM_SOCKETS_MIN = 4;
	static constexpr int32_t NUM_SOCKETS_MAX = 18;
	static int32_t NumSockets() { return s_num_sockets; }
	static void set_NumSockets(int32_t count);
	static int32_t SocketCountInitial();
	static void add_sockets(int32_t amount); // capped at NUM_SOCKETS_MAX
	static BoardSocket* get_socket(int32_t index);
	static BoardSocket* get_socket(const Ptr<BoardObject>& object);
	static BoardSocket* get_empty_socket(); // a random empty socket; null if the board is full
	static bool has_empty_socket() { return get_num_empty_sockets() > 0; }
	static int32_t get_num_empty_sockets();
	static void free_up_socket(); // if the board is full, moves its lowest candy to the front of the queue

	// ---- Creating. Overloads without a socket use any empty one. If the board is full, candies and boxes
	// with a known candy go to the queue.
	static Ptr<Candy> create_candy(CandySource source); // of a random level in the player's range
	static Ptr<Candy> create_candy(CandyType type, CandySource source);
	static Ptr<Candy> create_candy(const Ptr<CandyDefinition>& definition, CandySource source);
	static Ptr<Candy> create_candy(BoardSocket* socket, CandyType type, CandySource source);
	static Ptr<Candy> create_candy(BoardSocket* socket, const Ptr<CandyDefinition>& definition,
	                               CandySource source);
	static std::vector<Ptr<Candy>> create_candy(const Ptr<CandyDefinition>& definition, int32_t amount,
	                                            CandySource source);
	static std::vector<Ptr<Candy>> create_candy(const std::map<int32_t, int32_t>& amounts_by_level,
	                                            CandySource source);

	static Ptr<CandyBox> create_candy_box(CandySource source); // a random box
	static Ptr<CandyBox> create_candy_box(CandyBoxType type, CandySource source);
	static Ptr<CandyBox> create_candy_box(const Ptr<CandyDefinition>& definition, CandySource source);
	static Ptr<CandyBox> create_candy_box(const Ptr<CandyDefinition>& definition, CandyBoxType type,
	                                      CandySource source);
	static Ptr<CandyBox> create_candy_box(BoardSocket* socket, const Ptr<CandyDefinition>& definition,
	                                      CandySource source);
	static Ptr<CandyBox> create_candy_box(BoardSocket* socket, const Ptr<CandyDefinition>& definition,
	                                      CandyBoxType type, CandySource source);
	static std::vector<Ptr<CandyBox>> create_candy_boxes(const Ptr<CandyDefinition>& definition,
	                                                     int32_t amount, CandySource source);
	static std::vector<Ptr<CandyBox>> create_candy_boxes(const std::map<int32_t, int32_t>& amounts_by_level,
	                                                     CandySource source);

	// These functions first try to free a socket on a full board. If that fails, eggs go to the queue and
	// other objects are not created.
	static Ptr<CurrencyBox> create_currency_box(const CurrencyDelta& delta);
	static Ptr<LuckyEventBox> create_lucky_event_box(); // for the pending lucky event
	static Ptr<LuckyEventBox> create_lucky_event_box(const Ptr<LuckyEventDefinition>& definition,
	                                                 LuckyEventSource source);
	static Ptr<Egg> create_egg(EggSource source);
	static Ptr<Egg> create_egg(EggType type, EggSource source);
	static Ptr<Egg> create_egg(const Ptr<EggDefinition>& definition, EggSource source);
	static Ptr<Egg> create_egg(BoardSocket* socket, const Ptr<EggDefinition>& definition, EggSource source);
	static void create_egg(EggType type, int32_t amount, EggSource source);
	static void create_egg(const Ptr<EggDefinition>& definition, int32_t amount, EggSource source);
	static Ptr<EggBox> create_egg_box(EggSource source);
	static Ptr<EggBox> create_egg_box(EggType type, EggSource source);
	static Ptr<EggBox> create_egg_box(const Ptr<EggDefinition>& definition, EggSource source);
	static Ptr<EggBox> create_egg_box(BoardSocket* socket, const Ptr<EggDefinition>& definition,
	                                  EggSource source);
	static void create_egg_box(EggType type, int32_t amount, EggSource source);
	static void create_egg_box(const Ptr<EggDefinition>& definition, int32_t amount, EggSource source);

	// ---- Queries. Functions that return one object return the first match in socket order, or null.
	template<class T> static Ptr<T> find(int32_t start_index = 0)
	{
		return find_if<T>([](const T&) { return true; }, start_index);
	}
	static std::vector<Ptr<Candy>> get_candy(); // every candy on the board
	static Ptr<Candy> get_candy(const Ptr<CandyDefinition>& definition);
	static Ptr<Candy> get_candy(CandySource source);
	static Ptr<Candy> get_candy(int32_t level);
	static Ptr<CandyBox> get_candy_box();
	static Ptr<CandyBox> get_candy_box(CandySource source);
	static Ptr<CurrencyBox> get_currency_box(CurrencySource source);
	static Ptr<Egg> get_egg();
	static Ptr<Egg> get_egg(EggSource source);
	static Ptr<Egg> get_egg(EggType type);
	static Ptr<Egg> get_egg_to_hatch(); // skips those that EggManager::can_hatch() refuses
	static Ptr<EggBox> get_egg_box();
	static Ptr<EggBox> get_egg_box(EggSource source);
	static Ptr<EggBox> get_egg_box(EggType type);
	static Ptr<LuckyEventBox> get_lucky_event_box();
	static Ptr<Candy> find_candy_max(int32_t level_requirement); // the highest candy of at least that level
	static Ptr<Candy> find_candy_min();
	static bool is_consumable(const Ptr<BoardObject>& object) { return get_socket(object); }

	// ---- Moving and merging
	static bool merge_candy(BoardSocket* source, BoardSocket* target);
	// Returns false after a merge.
	static bool move_object(const Ptr<BoardObject>& object, BoardSocket* target);
	static std::pair<Ptr<Candy>, Ptr<Candy>> find_merge_pair();

	// ---- The combo: merges that follow each other within three seconds
	static constexpr float MERGE_COMBO_TIMEOUT = 3;
	static constexpr int32_t MERGE_COMBO_MIN = 2;
	static constexpr int32_t MERGE_COMBO_FREQUENCY = 3; // the player is praised every this many merges
	static void process_combo(BoardSocket* socket, int32_t level);
	static bool IsMergeComboActive() { return s_coroutine_merge_combo && s_merge_combo_length > 1; }
	static bool IsMergeComboUnlocked();
	static int32_t MergeComboLength() { return s_merge_combo_length; }
	static int32_t PlayerLevelRequirementMergeCombo();
	static float SecondsRemainingMergeCombo() { return s_seconds_remaining_merge_combo; }
	static VisualEffectType get_combo_visual_effect_type_burst(int32_t combo_length);

	// ---- Opening boxes. The content takes the box's socket or is granted to the player.
	static Ptr<Candy> open(const Ptr<CandyBox>& box, OpenType type);
	static std::optional<CurrencyDelta> open(const Ptr<CurrencyBox>& box, OpenType type);
	static Ptr<Egg> open(const Ptr<EggBox>& box, OpenType type);
	static Ptr<LuckyEvent> open(const Ptr<LuckyEventBox>& box, OpenType type);

	// ---- Removing. These return false if the object is not in a socket.
	static bool remove(const Ptr<Candy>& candy);
	static bool remove(const Ptr<CandyBox>& box);
	static bool remove(const Ptr<CurrencyBox>& box);
	static bool remove(const Ptr<Egg>& egg, HabitatType habitat); // HabitatType::Invalid discards the egg
	static bool remove(const Ptr<EggBox>& box);
	static bool remove(const Ptr<LuckyEventBox>& box);
	static bool is_selling_available(); // true only if the board is full and no other move is possible

	// ---- Events
	template<class... A> using Event = engine::Event<A...>;
	// Either socket may now be empty.
	static inline Event<BoardSocket&, BoardSocket&> on_board_objects_swapped_event;
	static inline Event<> on_board_socket_count_changed_event;
	static inline Event<BoardSocket&> on_board_socket_free_up_event;
	static inline Event<BoardSocket&, const Ptr<CandyBox>&> on_candy_box_created_event;
	static inline Event<BoardSocket&, const Ptr<CandyBox>&> on_candy_box_removed_event;
	static inline Event<BoardSocket&, const Ptr<CandyBox>&, const Ptr<Candy>&, OpenType>
	    on_candy_box_opened_event;
	static inline Event<BoardSocket&, const Ptr<Candy>&> on_candy_created_event;
	static inline Event<BoardSocket&, const Ptr<Candy>&> on_candy_removed_event;
	static inline Event<const CandyMergeData&> on_candy_merged_event;
	static inline Event<BoardSocket&, const Ptr<CurrencyBox>&> on_currency_box_created_event;
	static inline Event<BoardSocket&, const Ptr<CurrencyBox>&> on_currency_box_removed_event;
	static inline Event<BoardSocket&, const Ptr<CurrencyBox>&, const CurrencyDelta&, OpenType>
	    on_currency_box_opened_event;
	static inline Event<BoardSocket&, const Ptr<EggBox>&> on_egg_box_created_event;
	static inline Event<BoardSocket&, const Ptr<EggBox>&> on_egg_box_removed_event;
	static inline Event<BoardSocket&, const Ptr<EggBox>&, const Ptr<Egg>&, OpenType> on_egg_box_opened_event;
	static inline Event<BoardSocket&, const Ptr<Egg>&> on_egg_created_event;
	static inline Event<BoardSocket&, const Ptr<Egg>&> on_egg_removed_event;
	static inline Event<BoardSocket&, const Ptr<LuckyEventBox>&> on_lucky_event_box_created_event;
	static inline Event<BoardSocket&, const Ptr<LuckyEventBox>&> on_lucky_event_box_removed_event;
	static inline Event<BoardSocket&, const Ptr<LuckyEventBox>&, const Ptr<LuckyEvent>&, OpenType>
	    on_lucky_event_box_opened_event;
	static inline Event<BoardSocket&, int32_t /*length*/, int32_t /*highest level*/>
	    on_merge_combo_ended_event;

	// ---- Offline time, which earns candy boxes
	static double TimePaused(); // game time of the last pause; the current time if there was none
	static void set_TimePaused(double time);

private:
	template<class T, class Test> static Ptr<T> find_if(Test test, int32_t start_index = 0)
	{
		for (size_t i = start_index < 0 ? 0 : size_t(start_index); i < s_sockets.size(); ++i)
			if (auto object = std::dynamic_pointer_cast<T>(object_at(i)); object && test(*object))
				return object;
		return {};
	}
	static const Ptr<BoardObject>& object_at(size_t index);
	template<class T, class Created>
	static Ptr<T> place(BoardSocket& socket, Ptr<T> object, const Created& event);
	template<class T, class Destroy, class Removed>
	static bool remove_object(const Ptr<T>& object, Destroy destroy, const Removed& event);

	static void add_listeners();
	static void restore_objects();
	static engine::Routine merge_combo_routine(BoardSocket* socket, int32_t level);
	static void on_candy_definitions_changed_listener(const CandyChangeData& data);
	static void on_candy_sold_listener(const Ptr<Candy>& candy, const CurrencyDelta& delta);
	static void on_egg_hatch_listener(const Ptr<Egg>& egg, const Ptr<Animal>& animal, bool is_duplicate);
	static void on_main_pause_listener();
	static void on_main_unpause_listener();

	static inline std::vector<Ptr<BoardSocket>> s_sockets;
	static inline Saved<int32_t> s_num_sockets{
	    "BoardManager::SocketCount", NUM_SOCKETS_MIN, {NUM_SOCKETS_MIN, NUM_SOCKETS_MAX}};
	static inline SavedTime s_time_paused{"BoardManager::TimePaused", in_past};

	static inline int32_t s_merge_combo_length = 0;
	static inline int32_t s_merge_combo_candy_level = 0; // highest level merged in this combo
	static inline float s_seconds_remaining_merge_combo = 0;
	static inline engine::RoutineSlot s_coroutine_merge_combo;
};

} // namespace game
