#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/Precompiled.h"
