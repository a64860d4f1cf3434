// The social API's requests that load data. ReturnedData is the "ReturnData" of the last accepted reply.
#pragma once

#include "framework/accounts/social_api_relay.h"

namespace hadrix {

// Loads kinds of user data for a player and their friends: {"UserData": {user id: {type: value}}}.
class GetData : public UserDataRelay {
public:
	GetData(std::string main_user_id, SecondaryIds secondary_ids, std::optional<Texts> friend_ids,
	        std::optional<Texts> data_types);
	engine::ValueMap ReturnedData;

protected:
	const char* ACTION_TYPE() const override { return "GetData"; }
	void add_send_data(engine::ValueMap& send_data) const override;
	bool verify_sent_data(const engine::Value& echoed_request) const override;
	bool read_returned_data(const engine::Value& return_data) override;

private:
	std::optional<Texts> m_friend_ids;
	std::optional<Texts> m_data_types;
};

// Lists a player's save states: {"HeaderInfo": {save type: [save id]}}.
class GetHeaderData : public UserDataRelay {
public:
	GetHeaderData(std::string main_user_id, SecondaryIds secondary_ids);
	engine::ValueMap ReturnedData;

protected:
	const char* ACTION_TYPE() const override { return "GetSaveStateHeaderData"; }
	bool read_returned_data(const engine::Value& return_data) override;
};

// Loads one save state.
class GetStateData : public UserDataRelay {
public:
	GetStateData(std::string user_id, SecondaryIds secondary_ids, std::string save_type, int32_t save_id);
	const std::string SaveType;
	const int32_t SaveId;
	engine::ValueMap ReturnedData;
	std::string SaveData; // the decrypted payload

protected:
	const char* ACTION_TYPE() const override { return "LoadState"; }
	void add_send_data(engine::ValueMap& send_data) const override;
	bool verify_sent_data(const engine::Value& echoed_request) const override;
	bool read_returned_data(const engine::Value& return_data) override;
};

} // namespace hadrix
