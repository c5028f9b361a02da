/*
 * Introduces the card by country, league and club. ResetState hides everything and has to run
 * before the lights are fitted for the first time, because it measures them against the flag.
 * Pictures tells which attributes can be shown, and Insert puts those that the schedule keeps on
 * the timeline, each at its own shift. The header lights above the card are shared by the three,
 * so their beats must not overlap.
 */
#include "ui/packs/walkout/beats/AttributeRevealBeat.h"

#include "engine/motion/Offset.h"

using namespace WalkoutBeat;

void AttributeRevealBeat::CaptureRest()
{
    // Measured only once: FitHeaderEffects resizes both lights later, and a second measurement
    // would take the size fitted to some logo for the original one.
    if (std::exchange(hasRest, true))
        return;
    glowPadding = headerGlow->size() - bigFlag->size();
    sparklePadding = flagSparkles->size() - bigFlag->size();
}

void AttributeRevealBeat::ResetState()
{
    CaptureRest();
    for (DissolvePicture* picture : {bigFlagImage, topLeagueImage, topClubImage})
        picture->SetProgress(0);
    // The exits leave a header raised, shrunk and transparent, so scale and offset are put back as
    // well as opacity.
    for (GroupElement* group :
         {bigFlag, topLeague, topClub, rowFlag, rowLeague, rowClub, bar, barFlagSlot, barLeagueSlot, barClubSlot})
    {
        group->setOpacity(0);
        group->setScale(1);
        ItemOffset::Put(group, {});
    }
    Disable({headerGlow, sheen, rimGlow, cardFlare, barFlare, nationalityRays, nationalityFlare});
    for (OutlineTraceGraphic* trace : {rimTrace, barTrace})
    {
        trace->SetSegmentIntensity(0);
        trace->SetLoopIntensity(0);
    }
    for (WalkoutParticles* particles : {flagSparkles, orbitSparkles, clubSparks})
        particles->Clear();
}

std::array<bool, 3> AttributeRevealBeat::Pictures() const
{
    // The order is that of the attribute index in WalkoutSchedule and of the arrays in Insert.
    return {bigFlagImage->HasPicture(), topLeagueImage->HasPicture(), topClubImage->HasPicture()};
}

void AttributeRevealBeat::Insert(const WalkoutTimeline& timeline, const WalkoutSchedule& schedule)
{
    // The three arrays share one index, which is also the one the schedule is asked with.
    const std::array headers{bigFlag, topLeague, topClub};
    const std::array times{nationalityAt, leagueAt, clubAt};
    const std::array steps{&AttributeRevealBeat::InsertNationality, &AttributeRevealBeat::InsertLeague,
                           &AttributeRevealBeat::InsertClub};
    GroupElement* former = nullptr;
    for (int i = 0; i < 3; ++i)
    {
        if (!schedule.Has(i))
            continue;
        const auto index = std::size_t(i);
        const WalkoutTimeline shifted = timeline.Shifted(schedule.ShiftOf(i));
        // The first attribute that is shown brings in the bar, whichever it is; a later one sends
        // the header before it away. Without a league the club's timeline is shifted by -1.25, so
        // the flag leaves at 5.0 - 1.25 = 3.75, just as the club comes.
        if (former)
            InsertHeaderExit(shifted, times[index], former);
        else
            InsertBar(shifted, times[index]);
        (this->*steps[index])(shifted, times[index]);
        former = headers[index];
    }
    // The last header has no successor and leaves on the card's shift. If no attribute was shown
    // there is neither a header to remove nor a bar.
    if (former)
        InsertHeaderExit(timeline.Shifted(schedule.CardShift()), clubExitAt, former);
}

void AttributeRevealBeat::InsertNationality(const WalkoutTimeline& timeline, double n)
{
    // The flag's lights take the size of its whole place; league and club fit theirs to the drawn
    // picture.
    InsertHeaderEntrance(timeline, n, {bigFlag, bigFlagImage, false});
    InsertRowPop(timeline, n + 0.02, rowFlag);
    InsertSlotPop(timeline, n + 0.21, barFlagSlot, 0.25);
}

void AttributeRevealBeat::InsertBar(const WalkoutTimeline& timeline, double at)
{
    timeline.Fade(at + 0.06, 0.08, bar, 0, 1, linear);
    timeline.Scale(at + 0.06, 0.4, bar, 0.38, 1, QEasingCurve::OutCubic);
    timeline.Fade(at + 0.06, 0.08, barFlare, 0, 1, linear);
    timeline.Scale(at + 0.06, 0.3, barFlare, 0.4, 1, outQuad);
    // The trace starts while the bar is still growing, which takes until at + 0.46.
    InsertBarTrace(timeline, at + 0.16);
    timeline.Fade(at + 0.3, 0.2, barFlare, 1, 0, inQuad);
}

void AttributeRevealBeat::InsertLeague(const WalkoutTimeline& timeline, double l)
{
    InsertSheen(timeline, l, leagueSheenPeak, 0.15);
    InsertRim(timeline, l, 0.6);
    InsertHeaderEntrance(timeline, l, {topLeague, topLeagueImage, true});
    InsertRowPop(timeline, l + 0.02, rowLeague);
    timeline.Effect(l + 0.15, [this] { orbitSparkles->Play(); });
    InsertSlotPop(timeline, l + 0.21, barLeagueSlot, 0.17);
    InsertBarTrace(timeline, l + 0.35);
    // Over at l + 1.22, just before the club, which by default follows 1.25 after the league.
    InsertRimTrace(timeline, l + 0.42, 0.8);
}

void AttributeRevealBeat::InsertClub(const WalkoutTimeline& timeline, double c)
{
    InsertSheen(timeline, c, clubSheenPeak, 0.1);
    InsertRim(timeline, c, 0.6);
    InsertHeaderEntrance(timeline, c, {topClub, topClubImage, true});
    timeline.Fade(c + 0.04, 0.08, cardFlare, 0, 1, linear);
    timeline.Scale(c + 0.04, 0.3, cardFlare, 0.5, 1, outQuad);
    InsertRowPop(timeline, c + 0.08, rowClub);
    timeline.Effect(c + 0.12, [this] { clubSparks->Play(); });
    InsertSlotPop(timeline, c + 0.2, barClubSlot, 0.17);
    timeline.Fade(c + 0.3, 0.25, cardFlare, 1, 0, inQuad);
    // Dark again at c + 1.45; by default the next step, the exit of the header, comes at c + 1.46.
    InsertBarTrace(timeline, c + 0.45);
    InsertRimTrace(timeline, c + 0.45, 0.55);
}

void AttributeRevealBeat::InsertHeaderEntrance(const WalkoutTimeline& timeline, double at, Header header)
{
    // A Call and not an Effect, so that the lights have the right size even when a skip passes
    // this moment. It comes before the glow is faded in at + 0.14.
    timeline.Call(at - 0.04, [this, header] {
        FitHeaderEffects(header.fits ? header.picture->DrawnSize() : header.item->size());
    });
    // Each later tween begins at the value where the one before it on the same item ended, such as
    // 0.85 for the rays or 1.05 for the scale; a change to one of the two needs the same change in
    // the other, or the picture jumps. The last light is out at + 0.57 and the next entrance
    // starts 0.04 early, so two beats need about 0.61 seconds between them.
    timeline.Fade(at - 0.04, 0.1, header.item, 0, 1, linear);
    timeline.Float(
        at - 0.04, 0.2, DISSOLVE_START, 1, [header](double part) { header.picture->SetProgress(part); }, linear);
    timeline.Fade(at - 0.03, 0.1, nationalityRays, 0, 0.85, linear);
    timeline.Scale(at - 0.03, 0.5, nationalityRays, 0.8, 1.15, outQuad);
    timeline.Fade(at - 0.02, 0.06, nationalityFlare, 0, 1, linear);
    timeline.Scale(at - 0.02, 0.2, nationalityFlare, 0.6, 1, outQuad);
    timeline.Scale(at, 0.21, header.item, 0.92, 1.05, outQuad);
    timeline.Fade(at + 0.14, 0.07, headerGlow, 0, 0.9, linear);
    timeline.Fade(at + 0.16, 0.3, nationalityFlare, 1, 0, inQuad);
    timeline.Fade(at + 0.2, 0.35, nationalityRays, 0.85, 0, inQuad);
    timeline.Scale(at + 0.21, 0.23, header.item, 1.05, 1, inOutSine);
    timeline.Effect(at + 0.25, [this] { flagSparkles->Play(); });
    timeline.Fade(at + 0.32, 0.25, headerGlow, 0.9, 0, inQuad);
}

void AttributeRevealBeat::FitHeaderEffects(QSizeF size)
{
    // If the glow is 60 wider than the flag, a logo drawn 120 wide gets a glow of 180.
    headerGlow->setSize(size + glowPadding);
    flagSparkles->setSize(size + sparklePadding);
}

void AttributeRevealBeat::InsertHeaderExit(const WalkoutTimeline& timeline, double at, GroupElement* item)
{
    // Negative y is upwards. The fade outlasts the motion by 0.05, so the header does not stand
    // still while it is fully visible.
    timeline.Move(at, 0.25, item, {}, {0, -headerGhostRise}, outQuad);
    timeline.Scale(at, 0.25, item, 1, 0.9, outQuad);
    timeline.Fade(at, 0.3, item, 1, 0, inQuad);
}

void AttributeRevealBeat::InsertRowPop(const WalkoutTimeline& timeline, double at, GroupElement* slot)
{
    timeline.Fade(at, 0.06, slot, 0, 1, linear);
    // Falls onto the card from above its size, whereas a slot in the bar grows from small and
    // overshoots.
    timeline.Scale(at, 0.19, slot, 1.6, 1, outQuad);
}

void AttributeRevealBeat::InsertSlotPop(const WalkoutTimeline& timeline, double at, GroupElement* slot, double grow)
{
    timeline.Fade(at, 0.06, slot, 0, 1, linear);
    timeline.Scale(at, grow, slot, 0.2, 1.1, outQuad);
    // Starts where the growth ends: with a grow of 0.17 the slot is at 1.1 after 0.17 and at rest
    // after 0.31.
    timeline.Scale(at + grow, 0.14, slot, 1.1, 1, inOutSine);
}

void AttributeRevealBeat::InsertSheen(const WalkoutTimeline& timeline, double at, double peak, double rise)
{
    timeline.Fade(at, rise, sheen, 0, peak, outQuad);
    // The league's sheen, with a rise of 0.15, peaks at 3.90 and is gone at 4.10.
    timeline.Fade(at + rise, 0.2, sheen, peak, 0, inQuad);
}

void AttributeRevealBeat::InsertRim(const WalkoutTimeline& timeline, double at, double hold)
{
    timeline.Fade(at, 0.1, rimGlow, 0, rimPeak, linear);
    // The hold counts from the start and includes the rise of 0.1: with 0.6 the rim is at its peak
    // for 0.5 and dark after 0.95.
    timeline.Fade(at + hold, 0.35, rimGlow, rimPeak, 0, inQuad);
}

void AttributeRevealBeat::InsertBarTrace(const WalkoutTimeline& timeline, double at)
{
    const auto glow = [this](double value) { barTrace->SetSegmentIntensity(value); };
    // The head runs a little past 1 while the segment shortens and, over the last 0.15, goes dark.
    timeline.Float(
        at, 1, 0, 1.05, [this](double value) { barTrace->SetHead(value); }, outSine);
    timeline.Float(
        at, 1, 0.5, 0.28, [this](double value) { barTrace->SetLength(value); }, linear);
    timeline.Float(at, 0.05, 0, 1, glow, linear);
    timeline.Float(at + 0.85, 0.15, 1, 0, glow, linear);
}

void AttributeRevealBeat::InsertRimTrace(const WalkoutTimeline& timeline, double at, double lap)
{
    const auto glow = [this](double value) { rimTrace->SetSegmentIntensity(value); };
    timeline.Float(
        at, lap, 0, 1, [this](double value) { rimTrace->SetHead(value); }, outSine);
    timeline.Float(
        at, lap, 0.35, 0.15, [this](double value) { rimTrace->SetLength(value); }, linear);
    timeline.Float(at, 0.05, 0, 1, glow, linear);
    // The lap has to be at least 0.25, or the fade out would begin before the fade in has ended.
    // With 0.55 it begins at + 0.35.
    timeline.Float(at + lap - 0.2, 0.2, 1, 0, glow, linear);
}
