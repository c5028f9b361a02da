/*
 * Searches a text for all forbidden words in one pass, with a letter tree whose failure links
 * spare it from starting again at each position (Aho-Corasick). Words and texts go through the
 * same folding, so spelling variants meet in one form. Harmless whole words are masked before the
 * search. The guard holds the matcher in use, and the sync swaps its list when the configuration
 * has a new revision.
 */
#include "server/profanity/ProfanityFilter.h"

#include "engine/assets/AssetCatalog.h"

#include <deque>

namespace {
/// One letter for all that sound or look alike; 0 for what is no letter.
char16_t Fold(QChar c)
{
    static const std::unordered_map<char16_t, char16_t> table = [] {
        std::unordered_map<char16_t, char16_t> folded;
        // The first letter of each group stands for the whole group.
        for (const char16_t* group : {u"اآإأ", u"یيى", u"کك", u"حهة", u"قغ", u"تط", u"ضزذظ", u"سصث", u"وؤ"})
            for (const char16_t* letter = group; *letter; ++letter)
                folded[*letter] = *group;
        return folded;
    }();
    if (const auto found = table.find(c.unicode()); found != table.end())
        return found->second;
    return c.isLetter() ? c.toLower().unicode() : 0;
}

QString FoldLettersOnly(const QString& word)
{
    QString folded;
    for (const QChar c : word)
        if (const char16_t letter = Fold(c))
            folded += QChar(letter);
    return folded;
}
}

ProfanityMatcher::ProfanityMatcher(const ProfanityWordList& words)
{
    for (const QString& word : words.SwearWords)
    {
        const QString folded = FoldLettersOnly(word);
        int node = 0;
        for (const QChar letter : folded)
        {
            // The number offered is the index that a new node will get. If the letter is there
            // already, its child is kept and the number is dropped.
            const auto [child, isNew] =
                nodes[std::size_t(node)].Children.try_emplace(letter.unicode(), int(nodes.size()));
            // Read before the vector grows, since growing may relocate the nodes and the maps
            // inside them.
            node = child->second;
            if (isNew)
                nodes.emplace_back();
        }
        // A word without a single letter ends at the root. Marking that would make every text with
        // a letter in it a match.
        if (node != 0)
            nodes[std::size_t(node)].IsEndOfWord = true;
    }
    BuildFailureLinks();
    for (const QString& word : words.Whitelist)
        if (const QString folded = FoldLettersOnly(word); !folded.isEmpty())
            whitelist.push_back(folded);
}

void ProfanityMatcher::BuildFailureLinks()
{
    // Goes level by level, because a link leads to a shorter way, which must be finished first.
    std::deque<int> queue{0};
    while (!queue.empty())
    {
        const int node = queue.front();
        queue.pop_front();
        for (const auto& [letter, child] : nodes[std::size_t(node)].Children)
        {
            // The longest ending of this way that also begins a word.
            const int fail = node == 0 ? 0 : Step(nodes[std::size_t(node)].Fail, letter);
            nodes[std::size_t(child)].Fail = fail;
            // With the words "abcd" and "bc", the way "abc" links to "bc" and so counts as an end
            // too. Without this, "abcx" would pass.
            nodes[std::size_t(child)].IsEndOfWord |= nodes[std::size_t(fail)].IsEndOfWord;
            queue.push_back(child);
        }
    }
}

int ProfanityMatcher::Step(int node, char16_t letter) const
{
    // Ends at the latest at the root, as each link leads to a shorter way.
    for (;;)
    {
        const Node& current = nodes[std::size_t(node)];
        if (const auto child = current.Children.find(letter); child != current.Children.end())
            return child->second;
        if (node == 0)
            return 0;
        node = current.Fail;
    }
}

QString ProfanityMatcher::MaskWhitelisted(const QString& text) const
{
    QString masked = text;
    // Holds one entry for each character, zeros included, so that an index means the same place in
    // the text and here.
    std::vector<char16_t> folded;
    for (const QChar c : text)
        folded.push_back(Fold(c));
    const int length = int(folded.size());
    for (const QString& word : whitelist)
    {
        const int size = int(word.size());
        for (int i = 0; i + size <= length; ++i)
        {
            // Only whole words count: on both sides there must be the text's edge or something
            // that is no letter.
            bool matches =
                (i == 0 || !folded[std::size_t(i - 1)]) && (i + size == length || !folded[std::size_t(i + size)]);
            for (int k = 0; matches && k < size; ++k)
                matches = folded[std::size_t(i + k)] == word[k].unicode();
            // The mask is as long as the word, so later positions still fit. It folds to 0, so
            // IsMatch skips it like a blank, and letters before and after it may still join into a
            // forbidden word.
            if (matches)
                masked.replace(i, size, QString(size, '#'));
        }
    }
    return masked;
}

bool ProfanityMatcher::IsMatch(const QString& text) const
{
    // Only the root means that no word is forbidden.
    if (nodes.size() == 1 || text.isEmpty())
        return false;
    int node = 0;
    for (const QChar c : MaskWhitelisted(text))
    {
        const char16_t letter = Fold(c);
        if (!letter)
            continue; // Blanks, digits and points never break a word.
        node = Step(node, letter);
        if (nodes[std::size_t(node)].IsEndOfWord)
            return true;
    }
    return false;
}

ProfanityWordList ProfanityGuard::BuiltInWordList()
{
    try
    {
        const std::optional<Json> data = AssetCatalog::LoadData(QStringLiteral("ProfanityDefaultWordList"));
        // Data that is absent or cannot be read gives an empty list, which matches nothing.
        return data ? data->get<ProfanityWordList>() : ProfanityWordList();
    }
    catch (const std::exception&)
    {
        return {};
    }
}

bool ProfanityConfigSync::IsProfane(const QString& text)
{
    // Before the first list the applied revision is empty and differs from any number. The matcher
    // is built anew once for each revision, not for each text.
    if (const auto& bundle = config.Current(); bundle && bundle->Revision != appliedRevision)
        if (const auto list = config.TryGetValue<ProfanityWordList>("moderation", "word_list"))
        {
            guard.UpdateWordList(*list);
            appliedRevision = bundle->Revision;
            logger.Debug(QStringLiteral("[Profanity] word list updated to revision %1.").arg(*appliedRevision));
        }
    return guard.IsProfane(text);
}
