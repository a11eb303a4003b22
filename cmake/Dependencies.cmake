# The packages behind these stand in packages.txt. They are linked by name: all lie in the system's own folders, and
# with no flags of their own every target compiles alike and can share the precompiled headers.
set(ENGINE_LIBRARIES script-engine boost_json crypto curl fmt icuuc jpeg png ssl z zip pthread)
set(DISPLAY_LIBRARIES EGL freetype GLESv2 glfw)
set(GAME_LIBRARIES bz2 icui18n libdeflate.a lz4 protobuf-lite sqlite3)
set(TEST_LIBRARIES gmock gtest)
set(BENCHMARK_LIBRARIES benchmark_main benchmark)

add_compile_definitions(AS_USE_NAMESPACE ZLIB_CONST)
