#pragma once

#include "ui/packs/walkout/WalkoutSchedule.h"
#include "ui/packs/walkout/beats/WalkoutBeat.h"
#include "ui/packs/walkout/light/DissolvePicture.h"
#include "ui/packs/walkout/light/GlowStripGraphic.h"
#include "ui/packs/walkout/light/WalkoutParticles.h"

/// Where the player comes from, where he plays, and for whom. Each comes out of the light above the card, pushes the
/// one before it away, and leaves its emblem on the card and in the bar.
class AttributeRevealBeat : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    // Above the card.
    ELEMENT(GroupElement, bigFlag)
    ELEMENT(DissolvePicture, bigFlagImage)
    ELEMENT(GroupElement, topLeague)
    ELEMENT(DissolvePicture, topLeagueImage)
    ELEMENT(GroupElement, topClub)
    ELEMENT(DissolvePicture, topClubImage)
    ELEMENT(VisualElement, headerGlow)
    ELEMENT(VisualElement, nationalityRays)
    ELEMENT(VisualElement, nationalityFlare)
    ELEMENT(WalkoutParticles, flagSparkles)
    // On the card.
    ELEMENT(GroupElement, rowFlag)
    ELEMENT(GroupElement, rowLeague)
    ELEMENT(GroupElement, rowClub)
    ELEMENT(VisualElement, sheen)
    ELEMENT(VisualElement, rimGlow)
    ELEMENT(OutlineTraceGraphic, rimTrace)
    ELEMENT(VisualElement, cardFlare)
    ELEMENT(WalkoutParticles, orbitSparkles)
    ELEMENT(WalkoutParticles, clubSparks)
    // Below it.
    ELEMENT(GroupElement, bar)
    ELEMENT(OutlineTraceGraphic, barTrace)
    ELEMENT(VisualElement, barFlare)
    ELEMENT(GroupElement, barFlagSlot)
    ELEMENT(GroupElement, barLeagueSlot)
    ELEMENT(GroupElement, barClubSlot)
    SETTING(double, nationalityAt, 2.46)
    SETTING(double, leagueAt, 3.75)
    SETTING(double, clubAt, 5.0)
    SETTING(double, clubExitAt, 6.46)
    SETTING(double, rimPeak, 0.85)
    SETTING(double, leagueSheenPeak, 0.6)
    SETTING(double, clubSheenPeak, 0.5)
    SETTING(double, headerGhostRise, 151)
public:
    static constexpr double DISSOLVE_START = 0.35;

    explicit AttributeRevealBeat(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void ResetState();
    /// Which of the three have a picture to show.
    std::array<bool, 3> Pictures() const;
    void Insert(const WalkoutTimeline& timeline, const WalkoutSchedule& schedule);

private:
    struct Header
    {
        GroupElement* item;
        DissolvePicture* picture;
        bool fits; // its light follows what the picture covers of its place
    };
    void InsertNationality(const WalkoutTimeline& timeline, double n);
    void InsertLeague(const WalkoutTimeline& timeline, double l);
    void InsertClub(const WalkoutTimeline& timeline, double c);
    void InsertBar(const WalkoutTimeline& timeline, double at);
    void InsertHeaderEntrance(const WalkoutTimeline& timeline, double at, Header header);
    void InsertHeaderExit(const WalkoutTimeline& timeline, double at, GroupElement* item);
    void InsertRowPop(const WalkoutTimeline& timeline, double at, GroupElement* slot);
    void InsertSlotPop(const WalkoutTimeline& timeline, double at, GroupElement* slot, double grow);
    void InsertSheen(const WalkoutTimeline& timeline, double at, double peak, double rise);
    void InsertRim(const WalkoutTimeline& timeline, double at, double hold);
    void InsertBarTrace(const WalkoutTimeline& timeline, double at);
    void InsertRimTrace(const WalkoutTimeline& timeline, double at, double lap);
    void FitHeaderEffects(QSizeF size);
    void CaptureRest();

    bool hasRest = false;
    QSizeF glowPadding; // by how much the lights are larger than the flag
    QSizeF sparklePadding;
};
