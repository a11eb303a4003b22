# The packages behind these stand in packages.txt. They are linked by name: all lie in the system's own folders, and
# with no flags of their own every target compiles alike and can share the precompiled headers.
# The script engine is linked statically: its compiler is a tenth faster so, UnheldObjects.cpp replaces one of its files,
# and Mends.cpp stands before these functions.
set(MENDED_FUNCTIONS
    _ZN9asCStringC1EPKcm
    _ZNK11AngelScript12asCTokenizer8GetTokenEPKcmPmPNS_13asETokenClassE
    _ZN11AngelScript16asCVariableScope11GetVariableEPKc
    _ZN11AngelScript11asCByteCode5InstrENS_10asEBCInstrE
    _ZN11AngelScript11asCCompilerC1EPNS_15asCScriptEngineE
    _ZN11AngelScript11asCDataType12MakeReadOnlyEb
    _ZN11AngelScript11asCByteCode9InstrWORDENS_10asEBCInstrEt
    _ZN11AngelScript11asCByteCode13InstrSHORT_QWENS_10asEBCInstrEsm
    _ZN11AngelScript11asCByteCode8TryBlockEs
    _ZN11AngelScript11asCByteCode25ExtractObjectVariableInfoEPNS_17asCScriptFunctionE
    _ZN11AngelScript17asCScriptFunction10JITCompileEv
    _ZN11AngelScript18asStringScanDoubleEPKcPm)
list(TRANSFORM MENDED_FUNCTIONS PREPEND -Wl,--wrap=)
set(ENGINE_LIBRARIES ${MENDED_FUNCTIONS}
    libangelscript-addon.a libangelscript.a boost_json crypto curl fmt icuuc jpeg png ssl z zip pthread)
set(DISPLAY_LIBRARIES EGL freetype GLESv2 glfw)
set(GAME_LIBRARIES bz2 icui18n libdeflate.a lz4 protobuf-lite sqlite3)
set(TEST_LIBRARIES gmock gtest)
set(BENCHMARK_LIBRARIES benchmark_main benchmark)

add_compile_definitions(AS_USE_NAMESPACE ZLIB_CONST)
