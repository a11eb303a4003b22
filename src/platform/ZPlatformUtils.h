#pragma once

#include "engine/core/math/Rect.h"
#include "foundation/Engine.h"

namespace game {

// What the puzzle asks of the device. Main thread only.
class ZPlatformUtils : public engine::Object {
public:
    using Text = std::string_view;

    static constexpr std::string_view DefaultLanguage = "EN";

    // A ZPlatformUtilsEditor, on every platform.
    static ZPlatformUtils& Instance();

    // "de" gives "DE", and what isn't known exactly so the default.
    static std::string SystemLangToLanguageCode(Text sysLang);

    // Random small letters: a label, never a secret.
    static std::string GenUUID(int len);

    virtual std::string GetUUID() = 0;
    virtual std::string GetSystemLanguage() = 0;
    virtual std::string GetCountryCode() = 0;
    virtual std::string GetDeviceName() = 0;
    virtual std::string GetPlatform() = 0;
    virtual std::string GetPlatformVersion() = 0;
    virtual std::string GetIpAddress();  // the last of version 4, or "?"
    virtual int64_t GetTotalMemory() = 0;
    virtual int64_t GetFileSystemFreeSize() = 0;  // kilobytes

    // Milliseconds since 1970: now, and when the system was started.
    virtual int64_t GetSystemUpTime() = 0;
    int64_t GetBootUpTime();
    virtual std::string GetTimeZone();  // in whole hours: "UTC+8"

    virtual engine::Rect GetSafeArea();
    virtual bool HasNavBar() { return false; }
    virtual bool IsIPhoneX() { return false; }
    virtual void NeverSleep();
    virtual void Exit() {}

    virtual void SendEmail(Text title, Text body, Text address) = 0;
    virtual void RateApp(Text url) = 0;
    virtual void NativeShare(Text title, Text content, Text url, Text image) = 0;
    virtual void SaveImageToGallery(Text folder, Text imagePath) = 0;
    virtual void SaveVideoToGallery(Text folder, Text videoPath) = 0;
    virtual bool IsFbMessengerInstalled() = 0;
    virtual void ShareToFbMessenger(Text title, Text subtitle, Text imageUrl, Text url) = 0;

    virtual void RequestNotificationAuthorization(Text /*cbParam*/) {}
    virtual void GetNotificationAuthorization(Text /*cbParam*/) {}
    virtual void OpenNotificationSettings() {}
    virtual void ScheduleNotifications(const std::vector<Value>& notifications, Text receiverClassName) = 0;
    virtual void ClearNotifications(Text receiverClassName) = 0;

    // The consent dialog.
    virtual void ShowSystemGdpr(Text title, Text message, Text linkTitle, Text linkUrl, Text agreeTitle,
                                Text cancelTitle) = 0;
    virtual void ShowSystemGDPR(Text, Text, Text, Text, Text, Text) {}

    BOOST_DESCRIBE_CLASS(ZPlatformUtils, (),
                         (Instance, SystemLangToLanguageCode, GenUUID, GetUUID, GetSystemLanguage, GetCountryCode,
                          GetDeviceName, GetPlatform, GetPlatformVersion, GetIpAddress, GetTotalMemory,
                          GetFileSystemFreeSize, GetSystemUpTime, GetBootUpTime, GetTimeZone, GetSafeArea, HasNavBar,
                          IsIPhoneX, NeverSleep, Exit, SendEmail, RateApp, NativeShare, SaveImageToGallery,
                          SaveVideoToGallery, IsFbMessengerInstalled, ShareToFbMessenger,
                          RequestNotificationAuthorization, GetNotificationAuthorization, OpenNotificationSettings,
                          ScheduleNotifications, ClearNotifications, ShowSystemGdpr, ShowSystemGDPR),
                         (), ())
};

// Gets by with what the engine knows; the services that would need the phone do nothing.
class ZPlatformUtilsEditor : public ZPlatformUtils {
public:
    std::string GetUUID() override;  // four letters, kept in the preferences
    std::string GetSystemLanguage() override;
    std::string GetCountryCode() override { return "US"; }
    std::string GetDeviceName() override;
    std::string GetPlatform() override { return "Editor"; }
    std::string GetPlatformVersion() override { return ""; }
    int64_t GetTotalMemory() override { return 0; }
    int64_t GetFileSystemFreeSize() override;
    int64_t GetSystemUpTime() override;
    engine::Rect GetSafeArea() override;

    void SendEmail(Text title, Text body, Text address) override;
    void RateApp(Text url) override;

    void NativeShare(Text, Text, Text, Text) override {}
    void SaveImageToGallery(Text, Text) override {}
    void SaveVideoToGallery(Text, Text) override {}
    bool IsFbMessengerInstalled() override { return false; }
    void ShareToFbMessenger(Text, Text, Text, Text) override {}
    void ScheduleNotifications(const std::vector<Value>&, Text) override {}
    void ClearNotifications(Text) override {}
    void ShowSystemGdpr(Text, Text, Text, Text, Text, Text) override {}
};

}  // namespace game
