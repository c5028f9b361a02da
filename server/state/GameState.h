/*
 * Holds the shared facts of the game as states that announce their changes. STATE_VALUE gives a
 * state a public getter and a protected Store method, and a derived updater class opens the Store
 * methods as public setters, so code that is handed the base type can read but not set.
 * GameStateMain owns one updater for each of the four states. Only the user profile is kept in the
 * preferences; the other states begin with their defaults at each start.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "engine/preferences/IPreferences.h"
#include "foundation/state/FeatureState.h"

#include <functional>

/// A value of a state that tells of every setting, also to the same value.
#define STATE_VALUE(Type, Name, initial)                                                                               \
public:                                                                                                                \
    Type Name() const                                                                                                  \
    {                                                                                                                  \
        return value##Name;                                                                                            \
    }                                                                                                                  \
                                                                                                                       \
protected:                                                                                                             \
    void Store##Name(Type value)                                                                                       \
    {                                                                                                                  \
        value##Name = std::move(value);                                                                                \
        OnPropertyChanged(QStringLiteral(#Name));                                                                      \
    }                                                                                                                  \
                                                                                                                       \
private:                                                                                                               \
    Type value##Name = initial;

// The numbers are positions in the name table behind NameOf and LoadUserAccountType, so they must
// stay without gaps from 0. A new type needs its name at the same position there.
enum class UserAccountType
{
    Anonymous = 0,
    NewUser = 1,
    NewUserSocialAccount = 2,
    OldUser = 3,
    OldUserSocialAccount = 4,
};
// Gives the text under which UserStateStorage saves the type, so it is more than a label for
// display.
QString NameOf(UserAccountType type);

/// What the program itself goes through.
class GameLiveEventsState : public FeatureState
{
    // Makes the public CurrentSceneName(), the protected StoreCurrentSceneName() and the private
    // field valueCurrentSceneName. The macro ends in a private section, so whatever follows the
    // last value needs its own access word.
    STATE_VALUE(QString, CurrentSceneName, {})
    STATE_VALUE(bool, IsApplicationPaused, false)
    STATE_VALUE(bool, IsApplicationFocused, true)
};
class GameLiveEventsUpdater : public GameLiveEventsState
{
public:
    // Announces the name even when it is the same as before, so loading a scene again is noticed
    // too.
    void SetCurrentSceneName(const QString& name) { StoreCurrentSceneName(name); }
    void SetApplicationPaused(bool paused) { StoreIsApplicationPaused(paused); }
    void SetApplicationFocused(bool focused) { StoreIsApplicationFocused(focused); }
};

/// Real time in seconds since the program began.
class UserGameState : public FeatureState
{
    // Stays 0 until the updater sets it, so 0 also stands for no start so far.
    STATE_VALUE(float, LastGameStartTime, 0)
    STATE_VALUE(float, LastGameEndTime, 0)
};
class UserGameStateUpdater : public UserGameState
{
public:
    void SetLastGameStartTime(float time) { StoreLastGameStartTime(time); }
    void SetLastGameEndTime(float time) { StoreLastGameEndTime(time); }
};

/// The two facts of the player that outlive a restart.
class UserStateStorage
{
public:
    // Keeps a reference, so the preferences must outlive this object and any updater that holds
    // it.
    explicit UserStateStorage(IPreferences& preferences) : preferences(preferences) {}
    /// A stored name that means nothing reads as the default.
    UserAccountType LoadUserAccountType(UserAccountType otherwise) const;
    int LoadMatchCount() const;
    // Saves the preferences at once, not at some later point, so each call costs a write.
    void SaveMatchCount(int value);
    void SaveUserAccountType(UserAccountType value);
    // Removes the stored values only. A UserProfileStateUpdater already made keeps its own values
    // in memory, and its next setter stores that value again.
    void ClearAllUserState();

private:
    IPreferences& preferences;
};

class UserProfileState : public FeatureState
{
    // The leading colons are needed: the macro makes a getter called UserAccountType, which hides
    // the enum of that name inside this class and those derived from it.
    STATE_VALUE(::UserAccountType, UserAccountType, ::UserAccountType::Anonymous)
    STATE_VALUE(int, MatchCount, 0)
};
class UserProfileStateUpdater : public UserProfileState
{
public:
    // Both values are loaded before it returns, so a reader does not meet the defaults above
    // unless loading gave them.
    explicit UserProfileStateUpdater(IPreferences& preferences);
    // Listeners are told before the value is saved, so a listener that reads the preferences
    // directly still finds the old count.
    void SetMatchCount(int count);
    void SetUserAccountType(::UserAccountType type);

private:
    // Made from the constructor's preferences before the constructor body runs, which loads
    // through it.
    UserStateStorage storage;
};

/// Who the player is. A binding gets the value at once and every later one until its token fires.
class ClubProfileState : public FeatureState
{
    STATE_VALUE(int, ClubId, 0)
    STATE_VALUE(QString, ClubName, QStringLiteral(""))
    STATE_VALUE(QString, CoachName, QStringLiteral(""))
    STATE_VALUE(QString, MobileNumber, QStringLiteral(""))
    STATE_VALUE(int, KitId, 0)
    STATE_VALUE(int, LogoId, 0)
    STATE_VALUE(int, TeamPower, 0)
    STATE_VALUE(QString, TeamColorHex, {})
public:
    using OnNumber = std::function<void(int)>;
    using OnText = std::function<void(const QString&)>;
    // Calls back at once with the present value, even if the token has already fired; in that case
    // no later value follows. An empty callback is ignored. The other Bind methods keep the same
    // rules.
    void BindClubId(OnNumber callback, const CancellationToken& token);
    void BindClubName(OnText callback, const CancellationToken& token);
    void BindCoachName(OnText callback, const CancellationToken& token);
    void BindMobileNumber(OnText callback, const CancellationToken& token);
    void BindKitId(OnNumber callback, const CancellationToken& token);
    void BindLogoId(OnNumber callback, const CancellationToken& token);
    void BindTeamPower(OnNumber callback, const CancellationToken& token);
    void BindTeamColorHex(OnText callback, const CancellationToken& token);

private:
    // The name must equal the one given to STATE_VALUE, letter for letter, or later changes do not
    // reach deliver. deliver takes no value and has to read the getter itself.
    void Bind(const char* propertyName, std::function<void()> deliver, const CancellationToken& token);
    // The lasting owner of the links; the token callbacks hold weak pointers. When the state goes,
    // its links go too, and a token that fires later finds nothing to do.
    std::vector<std::shared_ptr<Subscriptions>> bindings;
};
// Changes are announced one value at a time, so a listener to ClubId may still see the old
// ClubName if that is set afterwards.
class ClubProfileStateUpdater : public ClubProfileState
{
public:
    void SetClubId(int value) { StoreClubId(value); }
    void SetClubName(const QString& value) { StoreClubName(value); }
    void SetCoachName(const QString& value) { StoreCoachName(value); }
    void SetMobileNumber(const QString& value) { StoreMobileNumber(value); }
    void SetKitId(int value) { StoreKitId(value); }
    void SetLogoId(int value) { StoreLogoId(value); }
    void SetTeamPower(int value) { StoreTeamPower(value); }
    void SetTeamColorHex(const QString& value) { StoreTeamColorHex(value); }
};

/// The facts that many screens and the analytics need at once.
class GameStateMain : public FeatureMain
{
public:
    // The preferences go to the user profile alone and must outlive this object.
    explicit GameStateMain(IPreferences& preferences) : userProfile(preferences) {}

    // Hands out the updater, so callers of this and the next three getters may set values as well
    // as read them. The references are valid as long as this object is.
    UserProfileStateUpdater& GetUserProfileState() { return userProfile; }
    UserGameStateUpdater& GetUserGameState() { return userGame; }
    GameLiveEventsUpdater& GetLiveEvents() { return liveEvents; }
    ClubProfileStateUpdater& GetClubProfile() { return clubProfile; }
    // The user profile answers for the whole feature; the other three states are not asked.
    bool IsFeatureOn() const override { return userProfile.IsFeatureOn(); }
    // True from the start, since the constructor has already loaded what is stored.
    bool IsInitialized() const override { return true; }

private:
    UserProfileStateUpdater userProfile;
    UserGameStateUpdater userGame;
    GameLiveEventsUpdater liveEvents;
    ClubProfileStateUpdater clubProfile;
};
