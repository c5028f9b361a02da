/*
 * Declares the page for choosing a club's crest and shirt: its data model, the grid cell, the view
 * and the presenter. One grid serves both catalogues. The presenter keeps the two item lists and
 * the staged ids, hands the view the list of the active tab, and gets the chosen id back through
 * Chosen and then ItemChosen.
 */
#pragma once

#include "foundation/audio/SoundServices.h"
#include "foundation/device/Platform.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "foundation/widgets/TabSwitcherStyle.h"
#include "server/payments/FreshFacts.h"
#include "services/club/ClubService.h"
#include "services/club/KitService.h"
#include "services/club/LogoService.h"
#include "ui/club/parts/ClubIdentityCard.h"
#include "ui/club/parts/TrophyGalleryRow.h"
#include "ui/common/RetryOffer.h"

class EditTeamAccountPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/EditTeamAccount";
    EditTeamAccountPageDataModel() : DataModelBase(ADDRESS) {}
};

/// In the order of the tab strip.
enum class EditTeamAccountTab
{
    // The values go to the tab strip as plain integers, so they must keep matching its positions.
    // Honors never becomes the active tab, as its button just shows a message.
    Honors = 0,
    Logo = 1,
    Kit = 2,
};

/// A crest or a shirt to choose. Without a picture its cell is empty, but can be chosen.
struct EditTeamAccountItemData
{
    int Id = 0;
    // When empty, Setup hides the icon.
    QString Icon;
};

// A pooled cell that is given a new item each time the grid is drawn. Its selected state is a QML
// property, so the look of a chosen cell can follow it through bindings.
class EditTeamAccountGridItem : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, icon)
    ELEMENT(ButtonElement, button)
    Q_PROPERTY(bool selected READ IsSelected NOTIFY selectedChanged)
public:
    explicit EditTeamAccountGridItem(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<int> Chosen;
    void Setup(const EditTeamAccountItemData& data, bool isSelected);
    int Id() const { return id; }
    bool IsSelected() const { return selected; }
    void SetSelected(bool value);

Q_SIGNALS:
    void selectedChanged();

protected:
    void OnCreated() override
    {
        // One subscription serves the cell for good: the id is read at the click, so it belongs to
        // the item set last.
        clicks = button->Clicked.Subscribe([this] { Chosen.Raise(id); });
    }

private:
    int id = 0;
    // To be changed through SetSelected alone, as a direct write would leave QML without the
    // signal.
    bool selected = false;
    Subscription clicks;
};

class EditTeamAccountPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ClubIdentityCard, identityCard)
    ELEMENT(TrophyGalleryRow, trophyGallery)
    ELEMENT(ScrollElement, gridScroll)
    ELEMENT(QQuickItem, gridContainer)
    ELEMENT(QQmlComponent, gridItemTemplate)
    ELEMENT(RetryOffer, retry) // in place of a grid
    ELEMENT(ButtonElement, honorsTabButton)
    ELEMENT(ButtonElement, logoTabButton)
    ELEMENT(ButtonElement, kitTabButton)
    ELEMENT(TabSwitcherStyle, tabStrip)
    ELEMENT(ButtonElement, confirmButton)
    ELEMENT(ButtonElement, cancelButton)
    Q_PROPERTY(QString defaultLogoSprite MEMBER defaultLogoSprite)
public:
    Event<int> ItemChosen;

    const QString& DefaultLogoSprite() const { return defaultLogoSprite; }
    // Moves the mark on the tab strip and nothing else; the grid is drawn separately.
    void SetActiveTab(EditTeamAccountTab tab) { tabStrip->Select(int(tab)); }
    // Marks the cells already drawn, without building the grid again.
    void SetGridSelection(int selectedId);
    /// A few cells in each frame, so that a long catalogue doesn't hold up the page.
    Task<> RenderGridAsync(std::vector<EditTeamAccountItemData> items, int selectedId, int perFrame,
                           CancellationToken token);

private:
    QString defaultLogoSprite;
    // Empty until the first drawing, when the template and container from QML are known.
    std::optional<Pool<EditTeamAccountGridItem>> pool;
    // Belongs to the cells now shown and is replaced at each drawing.
    Subscriptions choices;
};

/// Crest and shirt. What is chosen here is saved when the player confirms it, both at once.
class EditTeamAccountPagePresenter : public Presenter<EditTeamAccountPageView, EditTeamAccountPageDataModel>
{
public:
    static inline const QString COMING_SOON_MESSAGE = QStringLiteral("به‌زودی ...");
    static inline const QString USER_ID_COPIED_MESSAGE = QStringLiteral("شناسه کاربری کپی شد");
    static inline const QString ERROR_TITLE = QStringLiteral("باشگاه");
    static inline const QString ERROR_CONFIRM = QStringLiteral("باشه");
    // A grid of 23 cells waits four times, before the 6th, 11th, 16th and 21st.
    static constexpr int CELLS_PER_FRAME = 5;

    // The members added here are references and must outlive the presenter, which keeps its own
    // copy of the struct.
    struct Services : Everyday
    {
        GameStateMain& gameState;
        KitService& kits;
        LogoService& logos;
        TrophyService& trophies;
        ClubService& clubs;
        FreshFacts& facts;
        BackKey& backKey;
        IPlatform& platform;
        ErrorSoundPlayer& errorSound;
    };
    explicit EditTeamAccountPagePresenter(Services services) : services(services) {}

protected:
    void OnOpen() override;
    void OnClose() override;

private:
    void ListenToButtons();
    void BindClub(const CancellationToken& token);
    // Serves both the opening of the page and the retry offer.
    Task<> FillGridsAsync(Until closed);
    void SelectTab(EditTeamAccountTab tab);
    void RenderActiveGrid();
    // Takes its own copy of the list, so the stored lists may be rebuilt while it is drawing.
    Task<> DrawGridAsync(std::vector<EditTeamAccountItemData> items, int selectedId, CancellationToken token);
    void HandleItemSelected(int id);
    void HandleBackPressed();
    void Leave();
    void CopyUserId();
    Task<> ConfirmAsync();
    Task<> SaveAsync(int logo, int kit);
    Task<> ShowErrorAsync(QString message);

    Services services;
    EditTeamAccountTab activeTab = EditTeamAccountTab::Kit;
    // Both lists are kept, so changing tabs redraws from memory without loading again.
    std::vector<EditTeamAccountItemData> kitItems;
    std::vector<EditTeamAccountItemData> logoItems;
    bool hasAsked = false; // What is empty now did not come.
    // The picks not yet saved. They outlast a change of tab, so a crest and a shirt can be chosen
    // one after the other and confirmed together.
    int stagedKit = 0;
    int stagedLogo = 0;
    // Controls the current drawing alone; RenderActiveGrid cancels and replaces it each time.
    CancellationSource gridDrawing;
    // While true, confirm, cancel and the back key do not act on the page, so it is not left by
    // them in the middle of a save.
    bool isSaving = false;
};
