/*
 * Describes how screens move in and out, and chooses the motion for a view. A TransitionConfig
 * comes from JSON through TransitionSettings or from a template through TransitionOverride.
 * TransitionResolver picks between them, and the TweenViewTransition it makes keeps its own copy
 * together with the direction.
 */
#pragma once

#include "engine/json/Json.h"
#include "engine/log/IRestLogger.h"
#include "foundation/screens/ViewBase.h"

#include <optional>

// TransitionOverride::Config casts to these numbers, so they must match the order of
// TransitionOverride::Kind.
enum class TransitionKind
{
    None = 0,
    Fade = 1,
    ScalePop = 2,
    Slide = 3,
};
// Matters to the Slide kind alone, where None acts as Forward.
enum class TransitionDirection
{
    None = 0,
    Forward = 1,
    Back = 2,
};
enum class TransitionKindTarget
{
    Page = 0,
    Popup = 1,
};

// Durations are in seconds. These defaults are also what From keeps for a number that is missing
// in the data.
struct TransitionConfig
{
    TransitionKind kind = TransitionKind::Fade;
    double inDuration = 0.2;
    double outDuration = 0.2;
    QEasingCurve::Type inEase = QEasingCurve::OutQuad;
    QEasingCurve::Type outEase = QEasingCurve::InQuad;
    double slideDistance = 800;
    double scaleFrom = 0.8;

    static TransitionConfig From(const Json& data);
};

/// Set as `transition` in a template, it gives the screen its own motion.
class TransitionOverride : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Kind kind MEMBER kind)
    Q_PROPERTY(double inDuration MEMBER inDuration)
    Q_PROPERTY(double outDuration MEMBER outDuration)
    Q_PROPERTY(int inEase MEMBER inEase)
    Q_PROPERTY(int outEase MEMBER outEase)
    Q_PROPERTY(double slideDistance MEMBER slideDistance)
    Q_PROPERTY(double scaleFrom MEMBER scaleFrom)
public:
    enum Kind
    {
        None,
        Fade,
        ScalePop,
        Slide
    };
    Q_ENUM(Kind)
    TransitionConfig Config() const;

private:
    // The same defaults as in TransitionConfig, repeated because Config copies each field over: a
    // change in one place needs the other.
    Kind kind = Fade;
    double inDuration = 0.2;
    double outDuration = 0.2;
    int inEase = QEasingCurve::OutQuad; // `Easing.OutBack` in a template
    int outEase = QEasingCurve::InQuad;
    double slideDistance = 800;
    double scaleFrom = 0.8;
};

struct TransitionSettings
{
    // Empty when the loaded data has no such entry.
    std::optional<TransitionConfig> PageDefault;
    std::optional<TransitionConfig> PopupDefault;

    static std::optional<TransitionSettings> Load();
};

class TweenViewTransition : public IViewTransition
{
public:
    /// Without a configuration: a fade.
    TweenViewTransition(const std::optional<TransitionConfig>& config, TransitionDirection direction)
        : config(config.value_or(TransitionConfig())), direction(direction)
    {
    }
    void Prepare(ViewBase& view) override;
    void PlayIn(ViewBase& view, std::function<void()> onComplete) override;
    void PlayOut(ViewBase& view, std::function<void()> onComplete) override;

private:
    // Applies the ease for the Fade kind only; beside a scale or a slide the opacity keeps the
    // tween's own ease.
    Tween Fade(ViewBase& view, double opacity, double seconds, QEasingCurve::Type ease) const;

    TransitionConfig config;
    TransitionDirection direction;
};

/// Chooses a screen's motion: its own, else the default of its kind, else a fade.
class TransitionResolver
{
public:
    TransitionResolver(std::optional<TransitionSettings> settings, IRestLogger& logger)
        : settings(std::move(settings)), logger(logger)
    {
    }
    std::shared_ptr<IViewTransition> Resolve(const ViewBase& view, TransitionKindTarget target,
                                             TransitionDirection direction) const;
    // An empty result means the default fade, which the constructor of TweenViewTransition fills
    // in.
    std::optional<TransitionConfig> ResolveConfig(const ViewBase& view, TransitionKindTarget target) const;

private:
    std::optional<TransitionSettings> settings;
    // Held by reference, so the logger must outlive the resolver.
    IRestLogger& logger;
};
