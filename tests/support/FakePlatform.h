/*
 * Notes what the game asks of the device and does none of it, so a test can open links or quit and
 * still go on. Opened links add up in order, while the clipboard keeps the last text alone.
 */
#pragma once

#include "foundation/device/Platform.h"

#include <QStringList>

class FakePlatform : public IPlatform
{
public:
    QStringList opened;
    QString clipboard;
    QString model = "Model 7";
    int quits = 0;
    bool isScreenAwake = false;

    void OpenUrl(const QString& url) override { opened << url; }
    void CopyToClipboard(const QString& text) override { clipboard = text; }
    QString DeviceModel() const override { return model; }
    void KeepScreenAwake() override { isScreenAwake = true; }
    void Quit() override { ++quits; }
};
