/*
 * Reads the project's sources as plain text and fails where a line breaks a rule on calls,
 * includes, names, screens or pictures. Tree loads the files once, on first use, and the tests
 * share that copy. The test of avoided calls walks it with the rules from ReadRules; most others
 * go through EachMatch, which hands each match to a callback and returns the count. Those counts
 * are mostly held against a floor, because a pattern that finds nothing would otherwise pass
 * without a word. Lines are matched one by one, so a statement broken over two lines can escape a
 * pattern.
 */
#include <QDirIterator>
#include <QRegularExpression>

#include <gtest/gtest.h>

#include <map>
#include <set>

namespace {
// Both the folders that are searched and the names that count as the project's own in an include.
// A first path part that isn't here, such as a library's, is let through.
const std::set<QString> folders{"assets", "engine", "foundation", "server",      "simulation", "services", "doors",
                                "flows",  "ui",     "startup",    "localserver", "benchmarks", "tests"};

/// The lines of every file that a person writes, by its path from the top.
const std::map<QString, QStringList>& Tree()
{
    static const std::map<QString, QStringList> tree = [] {
        const QDir top(QDir(TOLVAR_SOURCE).absolutePath());
        QStringList paths{"package-lock.json"};
        for (const QString& folder : folders)
            for (QDirIterator files(top.filePath(folder), {"*.h", "*.cpp", "*.qml", "*.json"}, QDir::Files,
                                    QDirIterator::Subdirectories);
                 files.hasNext();)
                paths << top.relativeFilePath(files.next());
        std::map<QString, QStringList> found;
        // A file that can't be opened is left out without a failure.
        for (const QString& path : paths)
            if (QFile file(top.filePath(path)); file.open(QIODevice::ReadOnly))
                found[path] = QString::fromUtf8(file.readAll()).split('\n');
        return found;
    }();
    return tree;
}

/// Calls back for each place in a folder where a line matches, and says how many there are.
template <class Action>
int EachMatch(const QString& folder, const QRegularExpression& wanted, Action action)
{
    int seen = 0;
    // The folder is a plain prefix of the path: the slash in "ui/" keeps out a folder that merely
    // starts with ui, and {} takes in every file. Places count lines from 1, so the first line of
    // ui/a.qml is "ui/a.qml:1".
    for (const auto& [path, lines] : Tree())
        for (int i = 0; path.startsWith(folder) && i < lines.size(); ++i)
            for (auto found = wanted.globalMatch(lines[i]); found.hasNext(); ++seen)
                action(path, QStringLiteral("%1:%2").arg(path).arg(i + 1), found.next());
    return seen;
}

// One entry of calls-to-avoid.txt: the pattern, sample lines it must find, the files it covers,
// the path prefixes where a match is allowed, and the advice printed with a failure.
struct Rule
{
    QRegularExpression avoid;
    QStringList like;
    // An "in" line replaces these defaults and doesn't add to them.
    QStringList in{"*.h", "*.cpp", "*.qml"};
    QStringList home;
    QString use;

    // A place with a star is a suffix, any other is one whole path: *.qml takes ui/shop/A.qml,
    // package-lock.json takes only that file. A place must not be empty, as its first character is
    // read.
    bool IsFor(const QString& path) const
    {
        return std::ranges::any_of(
            in, [&](const QString& place) { return place[0] == '*' ? path.endsWith(place.mid(1)) : path == place; });
    }
};

// An "avoid" line opens a new rule and the other keys fill the last one opened, so "avoid" has to
// come first. "like" may be repeated, while a second "in", "home" or "use" replaces the one
// before. An unknown key fails the test unless it starts with #.
std::vector<Rule> ReadRules()
{
    std::vector<Rule> rules;
    QFile page(TOLVAR_SOURCE "/tests/rules/calls-to-avoid.txt");
    EXPECT_TRUE(page.open(QIODevice::ReadOnly));
    for (const QString& line : QString::fromUtf8(page.readAll()).split('\n', Qt::SkipEmptyParts))
    {
        const QString key = line.section(' ', 0, 0);
        const QString value = line.mid(key.size()).trimmed();
        if (key == "avoid")
            rules.emplace_back().avoid = QRegularExpression(value, QRegularExpression::UseUnicodePropertiesOption);
        else if (key == "like")
            rules.back().like << value;
        else if (key == "in")
            rules.back().in = value.split(' ');
        else if (key == "home")
            rules.back().home = value.split(' ');
        else if (key == "use")
            rules.back().use = value;
        else
            EXPECT_TRUE(key.startsWith('#')) << qUtf8Printable(line);
    }
    return rules;
}
}

TEST(RulesTest, NothingIsCalledThatShouldBeAvoided)
{
    for (const Rule& rule : ReadRules())
    {
        EXPECT_FALSE(rule.like.isEmpty() || rule.use.isEmpty()) << qUtf8Printable(rule.avoid.pattern());
        for (const QString& line : rule.like)
            EXPECT_TRUE(rule.avoid.match(line).hasMatch()) << "The rule does not find " << qUtf8Printable(line);
        // Starts with all homes and loses each one that a match needs. What remains is an
        // exception without a use, and fails below.
        std::set<QString> unused(rule.home.begin(), rule.home.end());
        for (const auto& [path, lines] : Tree())
            for (int i = 0; rule.IsFor(path) && i < lines.size(); ++i)
            {
                const auto found = rule.avoid.match(lines[i]);
                if (!found.hasMatch())
                    continue;
                // The first prefix that fits gets the match. Of two overlapping homes, doors/ and
                // then doors/shop/, the second would stay unused and be reported.
                const auto home = std::ranges::find_if(rule.home, [&](const auto& h) { return path.startsWith(h); });
                if (home != rule.home.end())
                    unused.erase(*home);
                else
                    ADD_FAILURE() << qUtf8Printable(path) << ':' << i + 1 << ": " << qUtf8Printable(found.captured())
                                  << "\nUse instead: " << qUtf8Printable(rule.use);
            }
        for (const QString& home : unused)
            ADD_FAILURE() << "Nobody needs this exception any more: " << qUtf8Printable(home);
    }
}

TEST(RulesTest, FoldersKnowOnlyWhatStandsBelowThem)
{
    // Folders that aren't keys here, such as startup and tests, aren't examined, but those that
    // are may not mention them.
    const std::map<QString, std::set<QString>> known{
        {"engine", {"engine", "assets"}},
        {"foundation", {"foundation", "engine"}},
        {"server", {"server", "foundation", "engine"}},
        {"simulation", {"simulation", "engine"}},
        {"services", {"services", "server", "simulation", "foundation", "engine"}},
        {"doors", {"doors", "services", "server", "simulation", "foundation", "engine"}},
        {"flows", {"flows", "doors", "services", "server", "simulation", "foundation", "engine"}},
        {"ui", {"ui", "flows", "doors", "services", "server", "simulation", "foundation", "engine"}},
        {"localserver", {"localserver", "engine"}},
    };
    const std::map<QString, QString> modules{{"Engine", "engine"}, {"Foundation", "foundation"}, {"Screens", "ui"}};
    const QRegularExpression mention("^#include \"(\\w+)/|^import (Engine|Foundation|Screens)\\b");
    int seen = 0;
    for (const auto& [own, mayKnow] : known)
        seen += EachMatch(own + "/", mention, [&](const QString&, const QString& place, const auto& found) {
            // An include fills the first group, an import the second. "import Screens.Shop" in
            // services/ becomes ui, which services may not know, so it fails.
            const QString folder = found.captured(1).isEmpty() ? modules.at(found.captured(2)) : found.captured(1);
            EXPECT_TRUE(mayKnow.contains(folder) || !folders.contains(folder))
                << qUtf8Printable(place) << " reaches up to " << qUtf8Printable(folder)
                << "\nUse instead: a small interface here, which start-up binds";
        });
    EXPECT_GT(seen, 500);
}

/// The areas of the screens meet in ui/common and doors/ alone.
TEST(RulesTest, AreasOfScreensDoNotKnowEachOther)
{
    const QRegularExpression mention("^#include \"ui/(\\w+)/|^import Screens\\.(\\w+)");
    const int seen = EachMatch("ui/", mention, [](const QString& path, const QString& place, const auto& found) {
        // Only one of the groups is filled, so joining them gives the area. Screens.Common becomes
        // common; the area in the path isn't lowered, so its folder has to be lowercase.
        const QString other = (found.captured(1) + found.captured(2)).toLower();
        const QString own = path.section('/', 1, 1);
        EXPECT_TRUE(other == own || other == "common")
            << qUtf8Printable(place) << " knows " << qUtf8Printable(other)
            << "\nUse instead: a data model in doors/, or a shared part in ui/common";
    });
    EXPECT_GT(seen, 100);
}

/// Folders of services and of flows may use each other, but never in a circle: none could then be read, built or tested
/// alone.
TEST(RulesTest, ServicesAndFlowsStandOnEachOtherWithoutCircles)
{
    const QRegularExpression mention("^#include \"((?:services|flows)/\\w+)/");
    std::map<QString, std::set<QString>> uses;
    for (const char* floor : {"services/", "flows/"})
        EachMatch(floor, mention, [&uses](const QString& path, const QString&, const auto& found) {
            // A folder that includes its own headers is no circle; kept, the entry could never be
            // taken away below.
            if (const QString own = path.section('/', 0, 1); own != found.captured(1))
                uses[own].insert(found.captured(1));
        });
    EXPECT_GT(uses.size(), 5U);
    // Who uses nobody any more is taken away; what is left stands in circles.
    for (bool isSmaller = true; isSmaller;)
    {
        isSmaller = false;
        // Say flows/shop uses services/bank, which uses services/clock, which uses nobody. The
        // clock has no entry, so the bank loses it, then the shop loses the bank, and a pass
        // without a change ends the loop. Two folders that use each other never get an empty set,
        // so both remain.
        for (auto& [folder, others] : uses)
            isSmaller |= std::erase_if(others, [&](const QString& other) {
                             const auto found = uses.find(other);
                             return found == uses.end() || found->second.empty();
                         }) > 0;
    }
    // A folder that only leads into a circle keeps its entry too, so the one named need not be
    // part of it. The message is put together only on failure, when others has a first element.
    for (const auto& [folder, others] : uses)
        EXPECT_TRUE(others.empty()) << qUtf8Printable(folder) << " and " << qUtf8Printable(*others.begin())
                                    << " stand in a circle";
}

/// Facts are true without a screen. Who tells the player of them stands in flows/ or ui/.
TEST(RulesTest, ServicesShowNothing)
{
    const QRegularExpression mention("^#include \"([\\w/]+)\\.h\"");
    // Everything under foundation/popups/ counts as showing, and so does a ShowError header in
    // whatever folder. Under foundation/screens/ only the four whole names do: PageFlowState would
    // pass.
    const QRegularExpression showing(
        "^foundation/(popups/|screens/(PageFlow|PopupFlow|UIFactory|Navigators)$)|/ShowError$");
    const int seen = EachMatch("services/", mention, [&](const QString&, const QString& place, const auto& found) {
        EXPECT_FALSE(showing.match(found.captured(1)).hasMatch())
            << qUtf8Printable(place) << "\nUse instead: an event here, and a flow that hears it";
    });
    EXPECT_GT(seen, 100);
}

/// What the build generates out of headers and templates includes them by their bare names.
TEST(RulesTest, NoHeaderOrTemplateSharesItsName)
{
    // Keyed by bare name. emplace keeps the first path and returns false for a second, so the
    // message can name both.
    std::map<QString, QString> paths;
    for (const auto& [path, lines] : Tree())
        if (const QString name = path.section('/', -1); name.endsWith(".h") || name.endsWith(".qml"))
            EXPECT_TRUE(paths.emplace(name, path).second) << qUtf8Printable(path + " and " + paths[name]);
}

/// build/pictures/all.png shows all screens side by side.
TEST(RulesTest, EveryScreenIsOnTheSheet)
{
    QFile page(TOLVAR_SOURCE "/tests/gallery/screens.txt");
    ASSERT_TRUE(page.open(QIODevice::ReadOnly));
    const QString screens = QString::fromUtf8(page.readAll());
    const QRegularExpression declaration("^const DeclaredScreen<(\\w+)Presenter> ");
    const int seen = EachMatch("ui/", declaration, [&](const QString&, const QString&, const auto& found) {
        // The name must open a line and end at a space, so Shop isn't found in ShopItem. Because
        // of the newline in front, a screen on the file's very first line isn't found.
        EXPECT_TRUE(screens.contains("\n" + found.captured(1) + " "))
            << "Add to tests/gallery/screens.txt: " << qUtf8Printable(found.captured(1))
            << ", and a picture of it that a test saves";
    });
    EXPECT_GT(seen, 40);
}

/// A picture that isn't there leaves an empty place, and nobody says a word.
TEST(RulesTest, EveryPictureThatIsNamedIsThere)
{
    const QRegularExpression mention("\":(/[\\w./-]+\\.svg)\"");
    const int seen = EachMatch({}, mention, [](const QString& path, const QString& place, const auto& found) {
        // Names in tests/ and localserver/ count towards the floor but aren't looked up. The
        // others must be among the Qt resources of this test program, which is where a path with a
        // leading colon points.
        const bool isOfTheGame = !path.startsWith("tests/") && !path.startsWith("localserver/");
        EXPECT_TRUE(!isOfTheGame || QFile::exists(":" + found.captured(1)))
            << qUtf8Printable(place) << ": " << qUtf8Printable(found.captured(1));
    });
    EXPECT_GT(seen, 100);
}
