#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"
#include "framework/runtime/crypto/simple_encoded_int.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "game/app/main.h"
#include "game/save/save_system.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/popups/popup_generic_message.h"
#include "platform/store/store_orders.h"
#include "tests/support/store.h"

#include <doctest/doctest.h>
#include <string>
#include <vector>

using namespace game;
using hadrix::IAPManager;
using hadrix::IAPReceiptValidator;
using platform::StoreOrders;

namespace {

constexpr const char* GOODS = "StoreTest::Goods";
std::vector<std::string> s_errors;

void grant(const hadrix::IAPReceipt&, const hadrix::IAPOffer*) { SaveSystem::increment_int(GOODS, 1); }
void keep_error(const hadrix::IAPTransactionInfo& info) { s_errors.push_back(info.Error); }
int32_t goods() { return SaveSystem::get_int(GOODS); }

void start()
{
	IAPManager::on_receipt_validated_event.add<&grant>();
	IAPManager::on_purchase_attempt_failed_event.add<&keep_error>();
	open_the_store();
}

// Waits long enough for the next try at a receipt that has had no answer.
void wait_for_answer(const std::function<bool()>& condition)
{
	run_until(condition, 2 * IAPManager::VALIDATION_RETRY_INTERVAL);
}

void buy() { IAPManager::purchase(&IAPManager::Offers.front(), "", {{"Where", "Test"}}); }

void save_and_wait()
{
	Main::save();
	REQUIRE(SaveSystem::finish_writing());
}

// Restarts the game and checks that one purchase was granted and that nothing of it is left over.
void check_granted_once(GameFolder& folder)
{
	folder.play([] {
		expect_report("set aside"); // a file that a test has damaged
		start();
		wait_for_answer([] { return goods() == 1 && IAPManager::Receipts().empty(); });
		CHECK(StoreOrders::unconsumed().empty());
		run_for(1);
		CHECK(goods() == 1);
	});
}

std::string receipts_path() { return hadrix::DeviceUtilities::get_internal_storage_path() + "/iap/receipts"; }

// Buys and closes the game while the purchase waits for the server.
void leave_a_receipt(GameFolder& folder)
{
	folder.play([] {
		answer_receipts(IAPReceiptValidator::Result::NoAnswer);
		start();
		buy();
		wait_for_answer([] { return StoreOrders::unconsumed().empty(); });
		CHECK(goods() == 0);
	});
}

void rewrite(const std::string& path, const std::function<void(std::string&)>& change)
{
	std::string content = engine::read_file(path).value();
	change(content);
	REQUIRE(engine::replace_file(path, content));
}

} // namespace

TEST_CASE("store: a purchase is granted once, at whichever step the game is killed")
{
	const std::function<void()> steps[] = {
	    [] { CHECK(StoreOrders::unconsumed().size() == 1); },
	    [] {
		    Player::step();
		    CHECK(StoreOrders::unconsumed().empty());
		    CHECK(goods() == 0);
	    },
	    [] { wait_for_answer([] { return goods() == 1; }); },
	    [] {
		    save_and_wait();
		    CHECK(IAPManager::Receipts().size() == 1);
	    },
	    [] { wait_for_answer([] { return IAPManager::Receipts().empty(); }); }};
	for (size_t last = 0; last < std::size(steps); ++last) {
		CAPTURE(last);
		GameFolder folder;
		folder.play_and_kill([&] {
			start();
			buy();
			for (size_t step = 0; step <= last; ++step) steps[step]();
		});
		check_granted_once(folder);
	}
}

TEST_CASE("store: a purchase whose receipt cannot be written stays with the store")
{
	GameFolder folder;
	folder.play_and_kill([] {
		start();
		REQUIRE(engine::create_folders(receipts_path() + "/in the way"));
		buy();
		wait_for_answer([] { return goods() == 1; });
		CHECK(StoreOrders::unconsumed().size() == 1);
		save_and_wait();
		engine::delete_recursively(receipts_path());
	});
	check_granted_once(folder);
}

TEST_CASE("store: the sheet buys, cancels by button and back key, and allows one attempt at a time")
{
	GameFolder().play([] {
		start();
		run_to_habitat();
		platform::s_store_answer = platform::StoreAnswer::Ask;
		const auto click = [](const char* name) {
			run_for(0.1);
			Player::click(*platform::Overlay::newest()->object().find(name));
			run_for(0.1);
		};
		buy();
		buy();
		click("Cancel");
		buy();
		Player::tap(engine::Key::Escape);
		run_for(0.5);
		CHECK_FALSE(PopupManager::is_any_active()); // the game did not get the back key
		CHECK(s_errors == std::vector<std::string>{"Purchase Already Pending for Offer", "User Cancelled",
		                                           "User Cancelled"});
		CHECK(goods() == 0);
		buy();
		click("Buy");
		CHECK(goods() == 1);
		CHECK_FALSE(platform::Overlay::newest());
	});
}

TEST_CASE("store: an unanswered receipt is announced once and granted later; a refused one is dropped")
{
	const auto is_told = [] { return PopupManager::is_active<PopupGenericMessage>(); };
	GameFolder folder;
	folder.play([&] {
		start();
		run_to_habitat();
		for (const auto result :
		     {IAPReceiptValidator::Result::Refused, IAPReceiptValidator::Result::NoAnswer}) {
			answer_receipts(result);
			buy();
			run_for(1);
			CHECK(is_told());
			Player::tap(engine::Key::Escape);
			run_for(1);
		}
		CHECK(IAPManager::Receipts().size() == 1);
		CHECK(engine::read_file(receipts_path())->find(IAPManager::Receipts()[0].order_id) ==
		      std::string::npos);
	});
	folder.play([&] {
		answer_receipts(IAPReceiptValidator::Result::NoAnswer);
		start();
		run_for(1);
		CHECK_FALSE(is_told());
		CHECK(goods() == 0);
		answer_receipts(IAPReceiptValidator::Result::Valid);
		wait_for_answer([] { return goods() == 1; });
	});
	check_granted_once(folder);
}

TEST_CASE("store: a paid purchase that waits for the server survives damage to any one file")
{
	const std::pair<const char*, std::function<void(const std::string&)>> damages[] = {
	    {"truncated", [](auto& path) { rewrite(path, [](auto& text) { text.resize(text.size() / 2); }); }},
	    {"empty", [](auto& path) { rewrite(path, [](auto& text) { text.clear(); }); }},
	    {"one bit changed",
	     [](auto& path) { rewrite(path, [](auto& text) { text[text.size() / 2] ^= 1; }); }},
	    {"missing", [](auto& path) { REQUIRE(engine::delete_recursively(path)); }}};
	for (const auto& [name, damage] : damages)
		for (const std::string file :
		     {"/internal/iap/receipts", "/internal/iap/receipts_copy", "/preferences"}) {
			INFO(file, " is ", name);
			GameFolder folder;
			leave_a_receipt(folder);
			damage(folder.path() + file);
			check_granted_once(folder);
		}
}

TEST_CASE("store: a receipt that the previous version stored is granted")
{
	GameFolder folder;
	leave_a_receipt(folder);
	folder.play([] { // That version kept one file, encrypted with RC4 under a key in the preferences.
		answer_receipts(IAPReceiptValidator::Result::NoAnswer);
		start();
		constexpr int32_t KEY = 123456;
		hadrix::SimpleEncodedInt key;
		key.set_Value(KEY);
		key.save("IAP::receipts");
		REQUIRE(engine::Preferences::flush());
		const engine::ValueList receipts{IAPManager::Receipts().at(0).to_map()};
		REQUIRE(engine::replace_file(
		    receipts_path(), hadrix::RaruzaRirurizod::qv_rc4_encrypt(
		                         std::to_string(KEY), *hadrix::MiniJsonExtensions::to_json(receipts))));
		REQUIRE(engine::delete_recursively(receipts_path() + "_copy"));
	});
	check_granted_once(folder);
}

TEST_CASE("store: a purchase survives the loss of the newest save, whichever save that is")
{
	expect_report("The save is damaged");
	const std::function<void()> steps[] = {
	    [] { wait_for_answer([] { return goods() == 1; }); }, [] { save_and_wait(); },
	    [] { wait_for_answer([] { return IAPManager::Receipts().empty(); }); }};
	for (size_t last = 1; last < std::size(steps); ++last)
		for (const bool is_restarted : {false, true}) {
			CAPTURE(last);
			CAPTURE(is_restarted);
			GameFolder folder;
			folder.play_and_kill([&] {
				start();
				save_and_wait();
				buy();
				for (size_t step = 0; step <= last; ++step) steps[step]();
			});
			if (is_restarted)
				folder.play_and_kill([] {
					start();
					Player::step(3);
				});
			const std::string save = folder.path() + "/internal/QuibSave.sav";
			rewrite(save, [](std::string& text) { text.resize(text.size() / 2); });
			check_granted_once(folder);
		}
}

TEST_CASE("store: a purchase survives a damaged order book, and an unreadable one stops sales")
{
	const std::string book = "/store/orders";
	GameFolder folder;
	leave_a_receipt(folder);
	folder.play([&] {
		rewrite(engine::data_folder() + book, [](std::string& text) { text.pop_back(); });
		expect_report("set aside");
		CHECK(StoreOrders::unconsumed().empty()); // sets the book aside
		CHECK_FALSE(StoreOrders::was_issued({"another order", "gems_220"}).has_value());
	});
	check_granted_once(folder);
	folder.play([&] {
		REQUIRE(engine::delete_recursively(engine::data_folder() + book));
		REQUIRE(engine::create_folders(engine::data_folder() + book));
		CHECK_FALSE(StoreOrders::issue("gems_220"));
	});
}
