#pragma once

#include <QtGlobal>

#include <random>
#include <utility>
#include <vector>

/// Chance comes in as an argument, so that a test can choose it.
class IRandom
{
public:
    virtual ~IRandom() = default;
    /// Uniform in [0, 1).
    virtual double Value() = 0;

    /// Uniform in [least, bound); `least` when the range is empty.
    int Range(int least, int bound) { return bound <= least ? least : least + int(Value() * (double(bound) - least)); }
    double Range(double least, double bound) { return least + (bound - least) * Value(); }
    bool Chance(double probability) { return Value() < probability; }
    template <class T>
    const T& Pick(const std::vector<T>& from)
    {
        return from.at(std::size_t(Range(0, int(from.size()))));
    }
    template <class T>
    void Shuffle(std::vector<T>& items)
    {
        for (int i = int(items.size()) - 1; i > 0; --i)
            std::swap(items[std::size_t(i)], items[std::size_t(Range(0, i + 1))]);
    }
};

/// The same seed gives the same draws on every machine.
class SeededRandom : public IRandom
{
public:
    explicit SeededRandom(quint64 seed) : generator(seed) {}
    // The standard's distributions differ between libraries; the upper 53 bits as a fraction do not.
    double Value() override { return double(generator() >> 11) * 0x1.0p-53; }

private:
    std::mt19937_64 generator;
};

/// A different sequence on every run.
class UnseededRandom : public SeededRandom
{
public:
    UnseededRandom() : SeededRandom(quint64(std::random_device{}()) << 32 | std::random_device{}()) {}
};
