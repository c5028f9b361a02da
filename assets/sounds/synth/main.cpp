// make_sounds RECIPES OUT: plays every recipe into OUT/NAME.ogg, each only when it is older than what it is made of.
// A recipe with "variants" gives NAME1.ogg, NAME2.ogg and so on.
// make_sounds RECIPES --mix NAME: says how loud each part of a song is, against the whole.
#include "Loudness.h"
#include "Studio.h"

#include <sndfile.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

namespace fs = std::filesystem;

namespace {
Json Read(const fs::path& path)
{
    std::ifstream file(path);
    if (!file)
        throw std::runtime_error("cannot read " + path.string());
    // The last two arguments make errors throw, and let recipes contain comments.
    return Json::parse(file, nullptr, true, true);
}

// Writes beside the target and renames only when all is finished. A run that breaks off thus
// leaves no half sound under the final name, which would look newer than its recipe and never be
// made again.
void Write(const fs::path& path, const Sound& sound)
{
    const fs::path part = path.string() + ".part";
    SF_INFO info{.samplerate = Rate, .channels = 2, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    SNDFILE* file = sf_open(part.c_str(), SFM_WRITE, &info);
    if (!file)
        throw std::runtime_error("cannot write " + part.string() + ": " + sf_strerror(nullptr));
    double quality = 0.45;
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    std::vector<float> block;
    for (std::size_t at = 0; at < sound.Size(); at += 4096)
    {
        const std::size_t count = std::min<std::size_t>(4096, sound.Size() - at);
        block.resize(count * 2);
        for (std::size_t i = 0; i < count; ++i)
        {
            // The library wants the channels alternating: left, right, left, right.
            block[i * 2] = sound.left[at + i];
            block[i * 2 + 1] = sound.right[at + i];
        }
        sf_writef_float(file, block.data(), sf_count_t(count));
    }
    // The end of the file is written only on closing, so an error may show up as late as here.
    if (sf_close(file) != 0)
        throw std::runtime_error("cannot finish " + part.string());
    fs::rename(part, path);
}

// Brings a sound to the loudness its recipe asks for. Loops are measured as a whole and effects by
// their loudest moment, so silence around an effect does not matter. From -22 to a wanted -16 the
// gain is 6 dB, about twice the samples.
void Master(Sound& sound, const Json& recipe)
{
    const bool song = recipe.contains("form");
    const bool loop = song || recipe.value("loop", false);
    const double wanted = recipe.at("loudness");
    // Holding the peaks takes loudness away, so the second round makes up for it.
    for (int round = 0; round < 2; ++round)
    {
        const Loudness loudness(sound);
        const double gain = FromDecibels(wanted - (loop ? loudness.Whole() : loudness.Loudest()));
        for (auto* channel : {&sound.left, &sound.right})
            for (float& sample : *channel)
                sample *= float(gain);
        // -1.5 dB are about 0.84 of full scale.
        Limit(sound, FromDecibels(-1.5), loop);
    }
}

struct Recipe
{
    Json json;
    fs::file_time_type changed;
};
// Follows "from" down to the recipe that has none, then lays each one over its base on the way
// back. The time is the latest of them all, so a change to the base also renews what is built on
// it.
Recipe ReadRecipe(const fs::path& folder, const std::string& name)
{
    const fs::path path = folder / (name + ".json");
    Recipe recipe{Read(path), fs::last_write_time(path)};
    if (!recipe.json.contains("from"))
        return recipe;
    // The same song, played otherwise.
    auto [merged, changed] = ReadRecipe(folder, recipe.json.at("from"));
    // Objects are merged key by key, anything else is replaced as a whole, lists too, and a null
    // removes the key.
    merged.merge_patch(recipe.json);
    return {merged, std::max(changed, recipe.changed)};
}

void ShowMix(const Json& recipe, const Json& instruments)
{
    // The same seed each time, and without mastering, which would bring every part to the same
    // loudness.
    const auto loudnessOf = [&](const Json& played) { return Loudness(Studio(played, instruments, 1).Make()).Whole(); };
    const double whole = loudnessOf(recipe);
    for (const auto& [name, part] : recipe.at("parts").items())
    {
        // Keeps the form and its chords, so the song stays as long as before, but in each section
        // only this part, with its gain there. Without the part that gives the pulse, nothing is
        // ducked.
        Json alone = recipe;
        alone.erase("sounds");
        int sections = 0;
        for (Json& section : alone["form"])
        {
            std::istringstream words(section[1].get<std::string>());
            std::string mine;
            for (std::string word; words >> word;)
                if (word.substr(0, word.find(':')) == name)
                    mine = word, ++sections;
            section[1] = mine;
        }
        // Silences are not measured, so a part is compared by how loud it is where it plays.
        if (sections)
            std::cout << std::setw(12) << name << std::setw(8) << std::fixed << std::setprecision(1)
                      << loudnessOf(alone) - whole << "  in " << sections << '\n';
    }
}
}

int main(int argc, char** argv)
try
{
    if (argc < 3)
        throw std::runtime_error("where are the recipes, and where do the sounds go?");
    const fs::path recipes = argv[1], out = argv[2];
    // Read once and then shared by all threads, which only read it.
    const Json instruments = Read(recipes / "instruments.json");
    if (out == "--mix" && argc > 3)
    {
        ShowMix(ReadRecipe(recipes, argv[3]).json, instruments);
        return 0;
    }
    fs::create_directories(out);
    struct Job
    {
        Json recipe;
        fs::path to;
        std::uint64_t seed;
    };
    std::vector<Job> jobs;
    std::set<fs::path> wanted;
    for (const auto& entry : fs::directory_iterator(recipes))
    {
        const std::string name = entry.path().stem();
        if (entry.path().extension() != ".json" || name == "instruments")
            continue;
        const auto [recipe, changed] = ReadRecipe(recipes, name);
        // The program counts as well, so building it anew renews every sound. It must be called by
        // a path that leads to its file, or asking for the time throws.
        const auto newest =
            std::max({fs::last_write_time(argv[0]), fs::last_write_time(recipes / "instruments.json"), changed});
        const int variants = recipe.value("variants", 1);
        // Made from the name, so a recipe sounds the same on every run and whatever others there
        // are. "ab" gives 97 * 31 + 98 = 3105, and its first variant 3106.
        std::uint64_t seed = 0;
        for (const char letter : name)
            seed = seed * 31 + std::uint64_t(letter);
        for (int i = 1; i <= variants; ++i)
        {
            const fs::path to = out / (name + (variants > 1 ? std::to_string(i) : "") + ".ogg");
            // Noted even when the file is up to date, or it would be removed below.
            wanted.insert(to);
            if (!fs::exists(to) || fs::last_write_time(to) < newest)
                jobs.push_back({recipe, to, seed + std::uint64_t(i)});
        }
    }
    // The folder belongs to this program: whatever no recipe asks for is removed, also the ".part"
    // files of a run that broke off. This must happen before the threads start, whose own ".part"
    // files would go too.
    for (const auto& entry : fs::directory_iterator(out))
        if (!wanted.contains(entry.path()))
            fs::remove(entry.path());
    // The long ones first, so that all cores finish together.
    std::stable_sort(jobs.begin(), jobs.end(),
                     [](const Job& a, const Job& b) { return a.recipe.contains("form") > b.recipe.contains("form"); });

    std::atomic<std::size_t> next = 0;
    std::atomic<bool> failed = false;
    std::mutex talk;
    const auto work = [&] {
        // Each thread takes the next number until none is left, so no job is done twice.
        for (std::size_t i; (i = next++) < jobs.size();)
            try
            {
                Sound sound = Studio(jobs[i].recipe, instruments, jobs[i].seed).Make();
                Master(sound, jobs[i].recipe);
                Write(jobs[i].to, sound);
            }
            catch (const std::exception& e)
            {
                const std::lock_guard lock(talk);
                std::cerr << jobs[i].to.stem().string() << ": " << e.what() << '\n';
                failed = true;
            }
    };
    std::vector<std::jthread> threads;
    // Counts from 1 because the main thread works too. If the number of cores is unknown it is 0,
    // and the main thread does everything.
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i)
        threads.emplace_back(work);
    work();
    // Waits for all threads, so `failed` is final when it is returned. True becomes the exit code
    // 1.
    threads.clear();
    return failed;
}
catch (const std::exception& e)
{
    std::cerr << "make_sounds: " << e.what() << '\n';
    return 1;
}
