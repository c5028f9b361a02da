/*
 * Measures three parts of the engine against plain code that does comparable work: tweens against
 * bare interpolation, awaited coroutines against bare allocations, and decoding into records
 * against parsing alone. Each benchmark hands both sides to Promises::Ratio and the result to
 * Promises::Keep, so the limits are multiples and not times, and depend less on the speed of the
 * machine.
 */
#include "benchmarks/Promises.h"
#include "engine/frames/FrameLoop.h"
#include "engine/json/Json.h"
#include "engine/motion/Tween.h"

namespace {
void RunningTweens(benchmark::State& state)
{
    constexpr int count = 1000;
    // At 60 frames a second a tween of a million seconds ends after 60 million updates, so none
    // finishes while it is measured.
    constexpr double endless = 1e6;
    FrameLoop frames;
    struct Plain
    {
        double from, to, seconds, elapsed, value;
    };
    std::vector<Plain> plain(count, {0, 100, endless, 0, 0});
    // Sized before the tweens start: each keeps a reference to its element, so the vector must not
    // grow afterwards.
    std::vector<double> moved(count);
    for (double& value : moved)
        Tween::Float(0, 100, endless, [&value](double now) { value = now; });
    frames.Update(1.0 / 60);

    // The plain side pays for an easing curve as well, not just for the multiplication.
    const QEasingCurve curve(QEasingCurve::OutQuad);
    const double ratio = Promises::Ratio(
        state, [&] { frames.Update(1.0 / 60); },
        [&] {
            for (Plain& one : plain)
            {
                one.elapsed += 1.0 / 60;
                one.value = one.from + (one.to - one.from) * curve.valueForProgress(one.elapsed / one.seconds);
            }
            benchmark::DoNotOptimize(plain.data());
        });
    Promises::Keep(state, "1,000 running tweens, to as many interpolations", ratio, 3, "times");
}
BENCHMARK(RunningTweens);

// It has nothing to wait for, so awaiting it costs the coroutine machinery and little else.
Task<int> AtOnce(int value)
{
    co_return value;
}

Task<int> AwaitMany(int count)
{
    // The numbers from 0 to 9,999 add up to 49,995,000, which fits an int.
    int sum = 0;
    for (int i = 0; i < count; ++i)
        sum += co_await AtOnce(i);
    co_return sum;
}

void AwaitedTasks(benchmark::State& state)
{
    constexpr int count = 10000;
    const double ratio = Promises::Ratio(
        state, [] { Forget(AwaitMany(count)); },
        [] {
            for (int i = 0; i < count; ++i)
            {
                // As large as what a small coroutine needs: its frame and its result.
                void* frame = ::operator new(128);
                // Compilers may drop a pair of new and delete whose pointer nobody sees.
                benchmark::DoNotOptimize(frame);
                void* result = ::operator new(96);
                benchmark::DoNotOptimize(result);
                ::operator delete(result);
                ::operator delete(frame);
            }
        });
    Promises::Keep(state, "10,000 awaited tasks, to as many pairs of allocations", ratio, 4, "times");
}
BENCHMARK(AwaitedTasks);

struct Card
{
    qint64 id = 0;
    QString name;
    int overall = 0;
    std::optional<int> age;
    std::map<std::string, int> positions;
    std::vector<int> traits;
    QString photo;

    static constexpr auto Fields()
    {
        return FieldList(Field("id", &Card::id), Field("name", &Card::name), Field("overall", &Card::overall),
                         Field("age", &Card::age), Field("positions", &Card::positions), Field("traits", &Card::traits),
                         Field("photo", &Card::photo));
    }
};

void DecodedReply(benchmark::State& state)
{
    std::vector<Card> cards;
    QByteArray text;
    // Each turn adds 100 cards and writes all of them anew, so the text ends at 307,200 bytes or
    // somewhat above.
    while (text.size() < 300 * 1024)
    {
        for (int i = 0; i < 100; ++i)
        {
            const int id = int(cards.size());
            // Card 40, for example, gets an overall of 60 + 5 = 65, an age of 18 + 0 = 18 and the
            // traits 5, 0 and 3.
            cards.push_back({id,
                             QStringLiteral("بازیکن شمارهٔ %1").arg(id),
                             60 + id % 35,
                             18 + id % 20,
                             {{"CM", 80}, {"RM", 74}, {"ST", 66}},
                             {id % 7, id % 5, 3},
                             QStringLiteral("/assets/faces/%1.png").arg(id)});
        }
        text = WriteJson(Json(cards));
    }
    // Both sides parse the same text. A ratio of 2 therefore means that filling the records takes
    // as long as the parse itself.
    const double ratio = Promises::Ratio(
        state, [&] { benchmark::DoNotOptimize(ParseJson(text).get<std::vector<Card>>()); },
        [&] { benchmark::DoNotOptimize(ParseJson(text)); });
    Promises::Keep(state, "a reply of 300 KB into records, to its bare parse", ratio, 2, "times");
}
BENCHMARK(DecodedReply);
}
