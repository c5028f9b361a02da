#pragma once

#include "engine/log/IRestLogger.h"
#include "server/config/ConfigService.h"

#include <QString>

#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

struct ProfanityWordList
{
    std::vector<QString> SwearWords;
    std::vector<QString> Whitelist; // harmless whole words that hold a forbidden one
    static constexpr auto Fields()
    {
        return FieldList(Field("swearWords", &ProfanityWordList::SwearWords),
                         Field("whitelist", &ProfanityWordList::Whitelist));
    }
};

/// Finds forbidden words inside a text, however their letters are written and whatever stands between them.
class ProfanityMatcher
{
public:
    explicit ProfanityMatcher(const ProfanityWordList& words);
    bool IsMatch(const QString& text) const;

private:
    struct Node
    {
        std::unordered_map<char16_t, int> Children;
        int Fail = 0;
        bool IsEndOfWord = false;
    };
    void BuildFailureLinks();
    QString MaskWhitelisted(const QString& text) const;
    int Step(int node, char16_t letter) const;

    std::vector<Node> nodes{Node{}}; // the root first
    std::vector<QString> whitelist;  // folded
};

/// Keeps the matcher of the list in use.
class ProfanityGuard
{
public:
    explicit ProfanityGuard(const ProfanityWordList& defaultWordList = {}) : matcher(defaultWordList) {}
    bool IsProfane(const QString& text) const { return matcher.IsMatch(text); }
    void UpdateWordList(const ProfanityWordList& wordList) { matcher = ProfanityMatcher(wordList); }
    /// The list that the game is built with.
    static ProfanityWordList BuiltInWordList();

private:
    ProfanityMatcher matcher;
};

/// A list from the configuration takes the place of the built-in one.
class ProfanityConfigSync
{
public:
    ProfanityConfigSync(ConfigService& config, ProfanityGuard& guard, IRestLogger& logger)
        : config(config), guard(guard), logger(logger)
    {
    }
    bool IsProfane(const QString& text);

private:
    ConfigService& config;
    ProfanityGuard& guard;
    IRestLogger& logger;
    std::optional<qint64> appliedRevision;
};
