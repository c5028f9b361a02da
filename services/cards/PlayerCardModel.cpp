/*
 * Ranks a player's positions, turns their scores to JSON and back, and gives an owned copy its own
 * score without touching the shared card.
 */
#include "services/cards/PlayerCardModel.h"

#include <algorithm>

// Codes that the map doesn't know are skipped. When two server codes with 80 and 70 mean the same
// position, it is placed by the 80 and the 70 is dropped.
std::vector<PositionCode> PositionScores::Preferred() const
{
    auto ranked = Scores;
    std::ranges::stable_sort(ranked, std::greater(), &std::pair<QString, int>::second);
    std::vector<PositionCode> preferred;
    for (const auto& [serverCode, score] : ranked)
        if (const auto code = PositionCodeMap::TryFromServer(serverCode))
            if (std::ranges::find(preferred, *code) == preferred.end())
                preferred.push_back(*code);
    return preferred;
}

void to_json(Json& json, const PositionScores& positions)
{
    // Starts from an empty object, so that having no scores gives an object too and not a null.
    json = Json::object();
    for (const auto& [code, score] : positions.Scores)
        json[code.toStdString()] = score;
}

void from_json(const Json& json, PositionScores& positions)
{
    positions.Scores.clear();
    for (const auto& [code, score] : json.items())
        positions.Scores.emplace_back(QString::fromStdString(code), score.get<int>());
}

PlayerCardPointer WithAdditionalActiveScore(const PlayerCardPointer& card, int score)
{
    // A null card comes back as null.
    if (!card || card->AdditionalActiveScore == score)
        return card;
    auto own = std::make_shared<PlayerCardModel>(*card);
    own->AdditionalActiveScore = score;
    return own;
}
