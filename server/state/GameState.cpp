/*
 * Loads and saves the account type and the match count, and binds callbacks to the values of the
 * club profile. UserProfileStateUpdater fills its state from UserStateStorage when it is made, and
 * later sets the state before it writes the preferences. ClubProfileState delivers a value once
 * directly and then again on each PropertyChanged that carries its name, until the token fires or
 * the state is gone.
 */
#include "server/state/GameState.h"

#include <algorithm>
#include <iterator>

namespace {
const QString accountTypeKey = QStringLiteral("UserState_UserAccountType");
const QString matchCountKey = QStringLiteral("UserState_MatchCount");
// The order is that of UserAccountType: the position of a name is the number of its type. These
// names are also the stored text, so a changed name no longer matches what was saved before.
const char* const accountTypeNames[] = {"Anonymous", "NewUser", "NewUserSocialAccount", "OldUser",
                                        "OldUserSocialAccount"};
}

QString NameOf(UserAccountType type)
{
    // There is no range check, so the type must be one of the five declared values.
    return QString::fromLatin1(accountTypeNames[int(type)]);
}

UserAccountType UserStateStorage::LoadUserAccountType(UserAccountType otherwise) const
{
    const QString name = preferences.GetString(accountTypeKey);
    const auto found = std::ranges::find(accountTypeNames, name);
    // The position found is turned back into the type: "OldUser" stands at 3 and gives OldUser. A
    // name not in the table gives the caller's default.
    return found == std::end(accountTypeNames) ? otherwise : UserAccountType(found - std::begin(accountTypeNames));
}

int UserStateStorage::LoadMatchCount() const
{
    return preferences.GetInt(matchCountKey);
}

void UserStateStorage::SaveMatchCount(int value)
{
    preferences.SetInt(matchCountKey, value);
    preferences.Save();
}

void UserStateStorage::SaveUserAccountType(UserAccountType value)
{
    preferences.SetString(accountTypeKey, NameOf(value));
    preferences.Save();
}

void UserStateStorage::ClearAllUserState()
{
    preferences.DeleteKey(accountTypeKey);
    preferences.DeleteKey(matchCountKey);
    preferences.Save();
}

UserProfileStateUpdater::UserProfileStateUpdater(IPreferences& preferences) : storage(preferences)
{
    // Uses the Store methods, not the Set methods, so that values just read are not written back.
    StoreUserAccountType(storage.LoadUserAccountType(::UserAccountType::Anonymous));
    StoreMatchCount(storage.LoadMatchCount());
}

void UserProfileStateUpdater::SetMatchCount(int count)
{
    StoreMatchCount(count);
    storage.SaveMatchCount(count);
}

void UserProfileStateUpdater::SetUserAccountType(::UserAccountType type)
{
    StoreUserAccountType(type);
    storage.SaveUserAccountType(type);
}

void ClubProfileState::Bind(const char* propertyName, std::function<void()> deliver, const CancellationToken& token)
{
    // Runs before deliver is moved into the subscription below, and even when the token has
    // already fired.
    deliver();
    // The callback just run may itself have cancelled the token; then nothing is subscribed.
    if (token.IsCancelled())
        return;
    const auto link = std::make_shared<Subscriptions>();
    *link += PropertyChanged.Subscribe([name = QString::fromLatin1(propertyName),
                                        deliver = std::move(deliver)](FeatureState&, const QString& changed) {
        if (changed == name)
            deliver();
    });
    // Without a token the binding lives as long as the state.
    *link += token.Register([this, weak = std::weak_ptr(link)] {
        // The token may outlive this state. Only the state's list owns the link, so a failed lock
        // means that "this" must not be touched.
        const auto live = weak.lock();
        if (!live)
            return; // The state is gone, and its bindings with it.
        // The local pointer keeps the subscriptions alive after their removal from the list, so
        // that Clear still has an object to work on.
        std::erase(bindings, live);
        live->Clear();
    });
    bindings.push_back(link);
}

// Name serves as the method's suffix, as the getter and as the text to compare. BIND(ClubId,
// OnNumber) makes BindClubId, which waits for "ClubId", the text StoreClubId announces, and then
// passes on ClubId(). An empty callback binds nothing.
#define BIND(Name, Callback)                                                                                           \
    void ClubProfileState::Bind##Name(Callback callback, const CancellationToken& token)                               \
    {                                                                                                                  \
        if (callback)                                                                                                  \
            Bind(                                                                                                      \
                #Name, [this, callback = std::move(callback)] { callback(Name()); }, token);                           \
    }
BIND(ClubId, OnNumber)
BIND(ClubName, OnText)
BIND(CoachName, OnText)
BIND(MobileNumber, OnText)
BIND(KitId, OnNumber)
BIND(LogoId, OnNumber)
BIND(TeamPower, OnNumber)
BIND(TeamColorHex, OnText)
#undef BIND
