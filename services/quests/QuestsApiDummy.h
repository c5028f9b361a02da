/*
 * Declares a quest API that holds its two lasting chains as members, so claims are remembered
 * exactly as long as the object lives.
 */
#pragma once

#include "services/quests/QuestsService.h"

/// Quests without a server, for trying out a screen.
class QuestsApiDummy : public IQuestsApi
{
public:
    QuestsApiDummy();
    Task<Result<ChainStatus>> GetChain(QString chainType, CancellationToken token) override;
    Task<Result<ClaimResponse>> Claim(QString questCode, std::optional<QString> periodKey,
                                      CancellationToken token) override;

private:
    std::vector<QuestStatus> monthly;
    std::vector<QuestStatus> onboarding;
};
