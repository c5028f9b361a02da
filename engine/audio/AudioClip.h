#pragma once

#include <QString>

#include <memory>
#include <vector>

/// A decoded sound.
struct AudioClip
{
    QString name;
    std::vector<short> samples; // of all channels in turn
    int channels = 1;
    int rate = 44100;

    double Length() const { return double(samples.size()) / channels / rate; }

    /// From a file or a resource; null, with a line in the log, when it cannot be read.
    static std::shared_ptr<const AudioClip> Load(const QString& path);
};
using AudioClipPointer = std::shared_ptr<const AudioClip>;
