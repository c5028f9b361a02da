#pragma once

#include "server/accounts/RegistrationApi.h"
#include "server/config/ConfigService.h"
#include "server/profile/PlayerProfileApi.h"

// Ports that answer from memory, for work on a screen without a server. Nothing binds them.

class ConfigApiDummy : public IConfigApi
{
public:
    Task<Result<CheckUpdateResponse>> CheckUpdate(CheckUpdateRequest request, CancellationToken) override
    {
        return Done(Result<CheckUpdateResponse>::Ok({.Action = "ok",
                                                     .LatestVersion = request.Version,
                                                     .MinVersion = request.Version,
                                                     .LatestVersionName = "1.0.0",
                                                     .Message = "نسخه جدید آماده است",
                                                     .ChangeList = {"رفع کرش", "فروشگاه جدید"}}));
    }
    Task<Result<PublicConfigBundle>> GetPublicConfig(CancellationToken) override
    {
        const Json links{{"telegram", "https://t.example/tolvar"},
                         {"bale", "https://bale.example/tolvar"},
                         {"eita", "https://eita.example/tolvar"}};
        return Done(Result<PublicConfigBundle>::Ok(
            {.Revision = 1,
             .Hash = "dummy",
             .Config = {{"links", {{"social_links", links}}},
                        {"pricing", {{"actions", {{"changeClubName", 300}}}}},
                        {"economy",
                         {{"rates", {{"coin_token", 5}, {"coin_money", 20}, {"token_money", 2}}},
                          {"kit_conversion",
                           {{"stamina_point", {{"coins", 8}, {"kits", 20}}},
                            {"health_point", {{"coins", 8}, {"kits", 7}}}}}}}}}));
    }
};

/// Lets everybody in and keeps no session.
class RegistrationApiDummy : public IRegistrationApi
{
public:
    Task<Result<>> GuestLogin(CancellationToken) override { return Done(Result<>::Ok()); }
    Task<Result<OtpInfo>> RequestLoginOtp(LoginOtpRequest, CancellationToken) override
    {
        return Done(Result<OtpInfo>::Ok({120, 60}));
    }
    Task<Result<VerifyOtpResponse>> VerifyOtp(VerifyOtpRequest, CancellationToken) override
    {
        return Done(Result<VerifyOtpResponse>::Ok({"offline-verification", false}));
    }
    Task<Result<AuthSuccessResponse>> Register(RegistrationRequest, CancellationToken) override
    {
        return Welcome("registered");
    }
    Task<Result<AuthSuccessResponse>> Login(LoginRequest, CancellationToken) override { return Welcome("registered"); }
    Task<Result<AuthSuccessResponse>> UpgradeGuest(UpgradeGuestRequest, CancellationToken) override
    {
        return Welcome("registered");
    }
    Task<Result<AuthSuccessResponse>> RefreshToken(CancellationToken) override { return Welcome("guest"); }

private:
    static Task<Result<AuthSuccessResponse>> Welcome(const char* accountType)
    {
        return Done(Result<AuthSuccessResponse>::Ok({"offline-user", "offline-session", accountType, "", false}));
    }
};

class PlayerProfileApiDummy : public IPlayerProfileApi
{
public:
    Task<Result<ClubProfileResponse>> GetClubProfileAsync(CancellationToken) override { return Answer(sample); }
    Task<Result<ClubProfileResponse>> SaveClubProfileAsync(QString coachName, QString clubName, int logoId, int kitId,
                                                           CancellationToken) override
    {
        return Answer({1001, coachName, clubName, kitId, logoId, "guest", "", 7});
    }
    Task<Result<ClubProfileResponse>> RenameClubAsync(QString clubName, CancellationToken) override
    {
        ClubProfileResponse renamed = sample;
        renamed.ClubName = clubName;
        return Answer(renamed);
    }

private:
    static Task<Result<ClubProfileResponse>> Answer(const ClubProfileResponse& profile)
    {
        return Done(Result<ClubProfileResponse>::Ok(profile));
    }
    const ClubProfileResponse sample{1001, "سارا", "ستاره شمال", 1, 2, "registered", "09120000000", 7};
};
