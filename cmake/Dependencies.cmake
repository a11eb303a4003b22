# The packages behind these stand in packages.txt. They are linked by name: all lie in the system's own folders, and
# with no flags of their own every target compiles alike and can share the precompiled headers.
# The script engine is linked statically: its compiler is a tenth faster so, and UnheldObjects.cpp replaces one of its files.
# Translation.cpp stands before two of its functions, to know what the compiler is at.
set(ENGINE_LIBRARIES -Wl,--wrap=_ZN9asCStringC1EPKcm
    -Wl,--wrap=_ZNK11AngelScript12asCTokenizer8GetTokenEPKcmPmPNS_13asETokenClassE
    libangelscript-addon.a libangelscript.a boost_json crypto curl fmt icuuc jpeg png ssl z zip pthread)
set(DISPLAY_LIBRARIES EGL freetype GLESv2 glfw)
set(GAME_LIBRARIES bz2 icui18n libdeflate.a lz4 protobuf-lite sqlite3)
set(TEST_LIBRARIES gmock gtest)
set(BENCHMARK_LIBRARIES benchmark_main benchmark)

add_compile_definitions(AS_USE_NAMESPACE ZLIB_CONST)
