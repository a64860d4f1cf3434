// Purchases with money.
#pragma once

namespace hadrix {

class IAPManager {
public:
	static void initialize(bool /*consume_receipts*/) {}
};

} // namespace hadrix
