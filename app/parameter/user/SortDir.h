/*
 * Gives the two directions in which a chain of sort orders can run.
 */
#pragma once

namespace talvek::parameter::user {

enum class SortDir { Descending, Ascending };

}  // namespace talvek::parameter::user
