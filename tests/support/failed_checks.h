#pragma once

int failed_checks(); // Returns the number of failed checks in the current test.
