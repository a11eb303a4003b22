#pragma once

#include "engine/core/Describe.h"

#include <string_view>

namespace game::ZIV::EXCEPTION {

// The launch errors as the player reads them: in English, since the locale may be what failed.
struct ErrorCode {
    using Text = std::string_view;

    static constexpr Text error_code_unknown =
        "Sorry for this error. Please restart the app or contact GM. (Error 10000: network error)";
    static constexpr Text error_code_version =
        "Sorry for this error. Please restart the app or contact GM. (Error 10001: download version info error)";
    static constexpr Text error_code_version_parse =
        "Sorry for this error. Please contact GM. (Error 10002: version data parse error)";
    static constexpr Text error_code_editor_script_download =
        "Sorry for this error. Please restart the app or contact GM. (Error 10003: editor download script error)";
    static constexpr Text error_code_script_download =
        "Sorry for this error. Please restart the app or contact GM. (Error 10004: download script error)";
    static constexpr Text error_code_script_save =
        "Sorry for this error. Please restart the app or contact GM. (Error 10005: download script save error)";
    static constexpr Text error_code_script_load_package =
        "Sorry for this error. Please contact GM. (Error 10006: load package script error)";
    static constexpr Text error_code_uncompress_obb_bundles =
        "Sorry for this error. Please re-install the app or contact GM. (Error 10007: decompress obb bundles error)";
    static constexpr Text error_code_create_directory =
        "Sorry for this error. Please check your device storage. (Error 10008: create directory error.)";
    static constexpr Text error_code_load_package_mapdata =
        "Sorry for this error. Please contact GM. (Error 10009: load terrain data error)";
    static constexpr Text error_code_load_local_locale =
        "Sorry for this error. Please contact GM. (Error 10010: load local locale error)";
    static constexpr Text error_code_download_locale =
        "Sorry for this error. Please restart the app or contact GM. (Error 10011: download locale error)";
    static constexpr Text error_code_save_locale =
        "Sorry for this error. Please check your device storage. (Error 10012: save locale error)";
    static constexpr Text error_code_load_local_meta =
        "Can't load obb resources. Please allow the game to use External Storage and restart the game. Go to Settings "
        "=> Apps, find the APP then turn on the use of External Storage.";
    static constexpr Text error_code_load_obb_fail = "Can't load obb resources. Please allow restart the game.";
    static constexpr Text error_code_download_meta =
        "Sorry for this error. Please restart the app or contact GM. (Error 10014: download meta error)";
    static constexpr Text error_code_save_meta =
        "Sorry for this error. Please check your device storage. (Error 10015: save meta error)";
    static constexpr Text error_code_load_local_assetlist =
        "Sorry for this error. Please contact GM. (Error 10016: load local asset list error)";
    static constexpr Text error_code_download_assetlist =
        "Sorry for this error. Please restart the app or contact GM. (Error 10017: download asset list error)";
    static constexpr Text error_code_save_assetlist =
        "Sorry for this error. Please check your device storage. (Error 10018: save asset list error)";
    static constexpr Text error_code_load_all_shader =
        "Sorry for this error. Please contact GM. (Error 10019: load shader error)";
    static constexpr Text error_code_download_assets_error =
        "Sorry for this error. Please contact GM. (Error 10020: download resource error)";

    BOOST_DESCRIBE_CLASS(ErrorCode, (),
                         (error_code_unknown, error_code_version, error_code_version_parse,
                          error_code_editor_script_download, error_code_script_download, error_code_script_save,
                          error_code_script_load_package, error_code_uncompress_obb_bundles,
                          error_code_create_directory, error_code_load_package_mapdata, error_code_load_local_locale,
                          error_code_download_locale, error_code_save_locale, error_code_load_local_meta,
                          error_code_load_obb_fail, error_code_download_meta, error_code_save_meta,
                          error_code_load_local_assetlist, error_code_download_assetlist, error_code_save_assetlist,
                          error_code_load_all_shader, error_code_download_assets_error),
                         (), ())
};

}  // namespace game::ZIV::EXCEPTION

namespace game {
using ZIV::EXCEPTION::ErrorCode;
}
