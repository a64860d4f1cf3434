/*
 * Returns the fixed name by which the sample adapter identifies itself.
 */
#include "framework/ads/adapters/sample_adapter.h"

namespace hadrix {

std::string SampleAdapter::get_identity() const { return "SampleAdapter"; }

} // namespace hadrix
