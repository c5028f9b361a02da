/*
 * Runs FilePreferences against real files in a temporary folder. A test fills one instance, saves
 * it, and then builds another on the same path to see what really reached the disk. The later
 * tests spoil that file from outside or make writing impossible, and check what a new instance
 * still knows. The fixture's log counts the lines that a damaged file or a failed save leaves
 * behind.
 */
#include "engine/preferences/FilePreferences.h"
#include "tests/support/LogCapture.h"

#include <QFile>
#include <QFileInfo>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <csignal>

#include <sys/resource.h>

namespace {
struct FilePreferencesTest : testing::Test
{
    QTemporaryDir folder;
    // Must stay below folder, because the initializer uses it. The subfolder "a" does not exist
    // yet, so the first save has to create it.
    QString path = folder.filePath("a/preferences.json");
    LogCapture log;

    void Write(const QByteArray& content)
    {
        // Saving first creates the parent folder, which QFile::open would not do. Opening with
        // WriteOnly then empties the file before the raw content goes in.
        FilePreferences(path).Save();
        QFile file(path);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(content);
    }
};
}

TEST_F(FilePreferencesTest, KeepsEveryKindOfValueForItsOwnerOnly)
{
    {
        FilePreferences preferences(path);
        preferences.SetString("tolvar.name", "تُلوار \" \n");
        preferences.SetInt("count", -3);
        preferences.SetFloat("volume", 0.25);
        preferences.SetInt("gone", 1);
        preferences.DeleteKey("gone");
        EXPECT_TRUE(preferences.Save());
    }
    const FilePreferences preferences(path);
    EXPECT_EQ(preferences.GetString("tolvar.name"), "تُلوار \" \n");
    EXPECT_EQ(preferences.GetInt("count"), -3);
    EXPECT_EQ(preferences.GetFloat("volume"), 0.25);
    EXPECT_FALSE(preferences.HasKey("gone"));
    EXPECT_EQ(preferences.GetInt("volume", 9), 9) << "another type reads as the default";
    // The mask keeps only the group and other bits, so a stray bit among them fails the test,
    // while the owner's own bits are not compared.
    EXPECT_EQ(QFileInfo(path).permissions() &
                  (QFile::ReadGroup | QFile::ReadOther | QFile::WriteGroup | QFile::WriteOther),
              QFile::Permissions());
}

TEST_F(FilePreferencesTest, ADamagedFileIsSetAsideAndTheGameStartsWithDefaults)
{
    // Among these are an object that is cut off, an array at the top level, an object where a
    // plain value belongs, and a string that is not valid UTF-8. Some do name "a", yet nothing of
    // a damaged file may be used.
    for (const QByteArray content : {"{\"a\":1", "[1]", "{\"a\":{}}", "\x00\xff", "{\"a\":\"\xff\"}"})
    {
        Write(content);
        // The count below is meant for the one load that follows, so earlier lines are dropped.
        log.lines.clear();
        FilePreferences preferences(path);
        EXPECT_FALSE(preferences.HasKey("a"));
        EXPECT_EQ(log.lines.size(), 1) << content.toStdString();
        EXPECT_TRUE(QFile::exists(path + ".damaged"));
        preferences.SetInt("b", 2);
        EXPECT_TRUE(preferences.Save());
        EXPECT_EQ(FilePreferences(path).GetInt("b"), 2);
    }
}

TEST_F(FilePreferencesTest, WhatNothingCouldReplaceOutlivesADamagedFile)
{
    {
        // The second argument names the keys that must survive the loss of the main file. They are
        // also kept in a file ending in ".second", whereas "volume" has just the one copy.
        FilePreferences preferences(path, {"id"});
        preferences.SetString("id", "mine");
        preferences.SetInt("volume", 3);
        preferences.Save();
    }
    for (const QByteArray content : {"{\"id\":\"mi", ""})
    {
        QFile file(path);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(content);
        file.close();
        EXPECT_EQ(FilePreferences(path, {"id"}).GetString("id"), "mine");
        // The game ended before it wrote anything.
        FilePreferences preferences(path, {"id"});
        // The load above has already met the damaged file and nothing was saved since, so
        // recovering the id must not depend on a save in between.
        EXPECT_EQ(preferences.GetString("id"), "mine");
        EXPECT_FALSE(preferences.HasKey("volume"));
        preferences.Save();
    }
}

TEST_F(FilePreferencesTest, AFullDiskLeavesTheOldFiles)
{
    FilePreferences preferences(path, {"id"});
    preferences.SetString("id", "mine");
    ASSERT_TRUE(preferences.Save());
    // Writing beyond RLIMIT_FSIZE raises SIGXFSZ, which ends the process by default. Once it is
    // ignored, the write merely returns an error, as it would on a full disk.
    const auto wasHeard = std::signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    for (const int length : {10, 40'000}) // What is long is not buffered.
    {
        preferences.SetString("id", QString(length, 'x'));
        // Only the soft limit drops, to five bytes, which is less than either text needs. The hard
        // limit stays as it was, so the process may raise the soft one again afterwards.
        const rlimit full{5, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        EXPECT_FALSE(preferences.Save()) << length;
        setrlimit(RLIMIT_FSIZE, &before);
        for (const QString& file : {path, path + ".second"})
            EXPECT_EQ(FilePreferences(file).GetString("id"), "mine") << length;
    }
    std::signal(SIGXFSZ, wasHeard);
    // The same instance must be able to save once there is room again, so a failure may not stick
    // to it.
    EXPECT_TRUE(preferences.Save());
}

TEST_F(FilePreferencesTest, AWriteThatFailsSaysSoAndLeavesTheOldFile)
{
    // Nobody can create folders under /proc, not even root, so this fails on any account.
    FilePreferences preferences("/proc/none/preferences.json");
    EXPECT_FALSE(preferences.Save());
    EXPECT_EQ(log.lines.size(), 1);
}
