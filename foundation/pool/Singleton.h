#pragma once

#include "engine/log/EngineLog.h"

#include <memory>
#include <mutex>

/// One living object of a kind for the whole process, made on first use. A second one that somebody makes by hand does
/// not take the first one's place. After the program began to end there is none any more.
///
///     class AdInitializer : public Singleton<AdInitializer> { ... };
template <class T>
class Singleton
{
public:
    Singleton(const Singleton&) = delete;
    virtual ~Singleton()
    {
        // A duplicate may go; only the end of the registered one means that the program is ending.
        if (instance == this)
        {
            instance = nullptr;
            applicationIsQuitting = true;
        }
    }

    static T* Instance()
    {
        const std::lock_guard lock(guard);
        if (applicationIsQuitting)
        {
            EngineLog::Warning("[Singleton] Instance '" + TypeName(typeid(T)) +
                               "' already destroyed on application quit. Won't create again - returning null.");
            return nullptr;
        }
        if (!instance)
        {
            static std::unique_ptr<T> owned;
            owned = std::make_unique<T>();
            EngineLog::Plain("[Singleton] An instance of " + TypeName(typeid(T)) +
                             " is needed, so it was created and kept.");
        }
        return static_cast<T*>(instance);
    }

protected:
    Singleton()
    {
        if (!instance)
            instance = this;
    }

private:
    static inline std::recursive_mutex guard; // Making one may ask for another of its kind's helpers.
    static inline Singleton* instance = nullptr;
    static inline bool applicationIsQuitting = false;
};
