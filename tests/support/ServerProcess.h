#pragma once

#include <QProcess>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <csignal>
#include <sys/prctl.h>

/// The real game server as a process of its own, on a free loopback port.
class ServerProcess
{
public:
    explicit ServerProcess(const QString& program, const QString& dataFile = {}, quint16 port = 0)
        : dataFile(dataFile.isEmpty() ? folder.filePath("server.sqlite") : dataFile)
    {
        Start(program, port);
    }
    ~ServerProcess() { Kill(); }

    void Start(const QString& program, quint16 wantedPort)
    {
        process.setProcessChannelMode(QProcess::MergedChannels);
        // A test that crashes leaves no server behind.
        process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
        process.start(program, {"--port", QString::number(wantedPort), "--data", dataFile});
        EXPECT_TRUE(WaitFor("Ready on port (\\d+)")) << output.toStdString();
        port = match.captured(1).toUShort();
    }
    /// As a power cut does.
    void Kill()
    {
        process.kill();
        process.waitForFinished(5000);
        output.clear();
    }
    /// Waits for a line of the server's console.
    bool WaitFor(const QString& pattern, int milliseconds = 10000)
    {
        const QRegularExpression wanted(pattern);
        for (;;)
        {
            output += QString::fromUtf8(process.readAll());
            match = wanted.match(output);
            if (match.hasMatch())
                return true;
            if (!process.waitForReadyRead(milliseconds))
                return false;
        }
    }
    QString Url() const { return QStringLiteral("http://127.0.0.1:%1").arg(port); }

    QTemporaryDir folder;
    QString dataFile;
    QProcess process;
    QString output;
    QRegularExpressionMatch match;
    quint16 port = 0;
};
