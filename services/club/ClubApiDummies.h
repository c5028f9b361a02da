#pragma once

#include "services/club/ClubService.h"
#include "services/club/KitService.h"
#include "services/club/LogoService.h"
#include "services/club/Trophies.h"

// Ports that answer from memory, for work on a screen without a server. Nothing binds them.

/// Takes a formation, a logo and a kit; everything else it is told changes nothing.
class ClubApiDummy : public IClubApi
{
public:
    Task<Result<UserClubResponse>> GetClub(CancellationToken) override { return Record(); }
    Task<Result<UserClubResponse>> SetCaptain(int, CancellationToken) override { return Record(); }
    Task<Result<UserClubResponse>> SetFormation(int formationId, CancellationToken token) override;
    Task<Result<UserClubResponse>> SetSquad(std::vector<SetSquadMemberRequest>, CancellationToken) override
    {
        return Record();
    }
    Task<Result<UserClubResponse>> SetAppearance(int logoId, int kitId, CancellationToken token) override;
    Task<Result<LineupRecommendationResponse>> GetLineupRecommendation(CancellationToken) override
    {
        return Done(Result<LineupRecommendationResponse>::Ok({}));
    }
    Task<Result<OptimizeLineupResponse>> OptimizeLineup(CancellationToken) override
    {
        return Done(Result<OptimizeLineupResponse>::Ok({.Club = club, .Changed = false}));
    }
    Task<Result<ClubStatsResponse>> GetStats(CancellationToken) override
    {
        return Done(Result<ClubStatsResponse>::Ok({}));
    }

private:
    Task<Result<UserClubResponse>> Record() const { return Done(Result<UserClubResponse>::Ok({club, {}})); }
    ClubModel club{1, "00000000-0000-0000-0000-00000000dead", "Dummy FC", 1, 1, 1, true};
};

/// Pictures lie below the given address.
class KitApiDummy : public IKitApi
{
public:
    explicit KitApiDummy(QString contentUrl) : contentUrl(std::move(contentUrl)) {}
    Task<Result<std::vector<KitItem>>> GetKits(CancellationToken token) override;

private:
    QString contentUrl;
};
class LogoApiDummy : public ILogoApi
{
public:
    explicit LogoApiDummy(QString contentUrl) : contentUrl(std::move(contentUrl)) {}
    Task<Result<std::vector<LogoItem>>> GetLogos(CancellationToken token) override;

private:
    QString contentUrl;
};

/// The seven league titles, of which the player has won the first thrice and the second once.
class TrophyApiDummy : public ITrophyApi
{
public:
    Task<Result<std::vector<TrophyCatalogItem>>> GetCatalog(CancellationToken token) override;
    Task<Result<std::vector<UserTrophy>>> GetMine(CancellationToken token) override;
};
