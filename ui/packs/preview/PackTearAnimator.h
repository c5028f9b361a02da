#pragma once

#include "engine/elements/DragElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/light/SparkField.h"
#include "engine/motion/Offset.h"
#include "engine/motion/Tween.h"
#include "engine/random/Random.h"
#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"

#include <QPolygonF>

/// Tears the picture of a pack in two along a seam that no other pack had, and flings the halves apart. It takes the
/// taps on the pack; a finger that drags can tear it too, where the template allows that.
class PackTearAnimator : public DragElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, iconRect)
    ELEMENT(ImageElement, sourceImage)
    ELEMENT(QQuickItem, leftHalf)
    ELEMENT(QQuickItem, rightHalf)
    ELEMENT(ImageElement, leftHalfImage)
    ELEMENT(ImageElement, rightHalfImage)
    ELEMENT(QQuickItem, light) // looks out between the halves
    ELEMENT(SparkField, scraps)
    Q_PROPERTY(int seamRows MEMBER seamRows)
    Q_PROPERTY(double seamStepJitter MEMBER seamStepJitter)
    Q_PROPERTY(double flingDistance MEMBER flingDistance)
    Q_PROPERTY(double flingRotation MEMBER flingRotation)
    Q_PROPERTY(double flingDuration MEMBER flingDuration)
    Q_PROPERTY(double tapPitch MEMBER tapPitch)
    Q_PROPERTY(double minDragPitch MEMBER minDragPitch)
    Q_PROPERTY(double maxDragPitch MEMBER maxDragPitch)
    Q_PROPERTY(double maxDragSpeedForPitch MEMBER maxDragSpeedForPitch)
    Q_PROPERTY(bool dragEnabled MEMBER dragEnabled)
public:
    explicit PackTearAnimator(QQuickItem* parent = nullptr) : DragElement(parent) {}
    ~PackTearAnimator() override;

    /// A tap is `Clicked`.
    Event<> Torn; // The halves have flown off.
    Event<> DragStarted;

    void Inject(IAudioService& audioService, const SoundCatalog& catalog)
    {
        audio = &audioService;
        sounds = &catalog;
    }
    /// One whole pack again, for another picture.
    void ResetVisual();
    /// Two halves that still lie together.
    void Prepare();
    void Tear();

    /// Where the pack tears, as shares of its width, from its lowest row up.
    static std::vector<double> MakeSeam(int rows, double jitter, IRandom& random);
    /// One side of a seam, on a pack 1 wide and 1 high: a corner, the seam, and the other corner. Both sides together
    /// are the whole.
    static QPolygonF BuildMask(const std::vector<double>& cut, bool left);

protected:
    void OnCreated() override;

private:
    void GenerateSeamMasks();
    static void TearOff(QImage& picture, const QPolygonF& half);
    void PutTogether();
    void PlayFling();
    void BeginDrag(const PointerDrag& finger);
    void Drag(const PointerDrag& finger);
    void EndDrag();

    int seamRows = 48;
    double seamStepJitter = 0.05;
    double flingDistance = 1400;
    double flingRotation = 25;
    double flingDuration = 0.35;
    double tapPitch = 1.3;
    double minDragPitch = 0.85;
    double maxDragPitch = 1.6;
    double maxDragSpeedForPitch = 3000; // units a second
    bool dragEnabled = false;

    IAudioService* audio = nullptr;
    const SoundCatalog* sounds = nullptr;
    UnseededRandom random;
    Sequence activeSequence = Sequence::None();
    bool draggingLeft = false;
    double dragOffset = 0; // the farthest so far
    double dragStartX = 0;
    QPointF lastDragPosition;
    std::unique_ptr<ISfxHandle> dragSound;
    Subscriptions fingers;
};
