#pragma once

#include "config/records/MetaBase.h"

namespace game {

// A sound file, with its volume, looping and delay.
struct Audio_QRVMeta : MetaBase<Audio_QRVMeta> {
    int id, soundValue, loop, loopTime, addSelf, delay, sn;
    std::string type, name, fileName;
};
DESCRIBE_RECORD(Audio_QRVMeta, (id, soundValue, loop, loopTime, addSelf, delay, sn, type, name, fileName), ())

// A rule for playing a named piece of music or sound. One name may have several.
struct MusicOverviewMeta : MetaBase<MusicOverviewMeta> {
    std::string isTest, musicName;
    int musicCycle, cycleInterval, musicReverberation, music3D, musicInterrupt, type, countLimit, minLnterval, overrun,
        sn;
    float fadeInTime, fadeOutTime, soundVolume;

    // The name's first rule when it has none at that index; null for an empty or unknown name.
    static const MusicOverviewMeta* GetMusicOverviewMetaByMusicName(std::string_view musicName, int index);

    static const Grouped<std::string, const MusicOverviewMeta*>& nameKeyMetaDic() { return Indexes().byName; }

    struct Index {
        Grouped<std::string, const MusicOverviewMeta*> byName;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(MusicOverviewMeta,
                (isTest, musicName, musicCycle, cycleInterval, musicReverberation, music3D, musicInterrupt, type,
                 countLimit, minLnterval, overrun, sn, fadeInTime, fadeOutTime, soundVolume),
                (GetMusicOverviewMetaByMusicName, nameKeyMetaDic))

}  // namespace game
