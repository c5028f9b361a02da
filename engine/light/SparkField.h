#pragma once

#include "engine/light/LightElement.h"

/// Hundreds of sparks, or pieces of confetti, in one drawing. They fly out of the item's middle or fall over its whole
/// width, for a moment after `play()` or as long as it is `streaming`.
class SparkField : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Kind kind MEMBER kind NOTIFY changed)
    Q_PROPERTY(int count MEMBER count NOTIFY changed)
    Q_PROPERTY(QList<QColor> colors MEMBER colors NOTIFY changed)
    Q_PROPERTY(double size MEMBER size NOTIFY changed)
    Q_PROPERTY(double speed MEMBER speed NOTIFY changed)
    Q_PROPERTY(double life MEMBER life NOTIFY changed)
    Q_PROPERTY(double gravity MEMBER gravity NOTIFY changed)
    Q_PROPERTY(double hollow MEMBER hollow NOTIFY changed)
    Q_PROPERTY(bool streaming READ IsStreaming WRITE SetStreaming NOTIFY streamingChanged)
    Q_PROPERTY(double time READ Time WRITE SetTime NOTIFY timeChanged)
public:
    enum class Kind
    {
        Sparks,   // out of the middle, each with a tail
        Confetti, // out of the middle, turning and falling
        Rain,     // confetti from above
        Dust      // specks that hang in the light and rise slowly
    };
    Q_ENUM(Kind)

    explicit SparkField(QQuickItem* parent = nullptr);

    Q_INVOKABLE void play();
    bool IsStreaming() const { return streaming; }
    void SetStreaming(bool value);
    /// Seconds since they began. A template can hold them still at one moment.
    double Time() const { return time; }
    void SetTime(double value);

Q_SIGNALS:
    void changed();
    void streamingChanged();
    void timeChanged();

protected:
    void Shine() override;
    void OnFrame(double seconds) override;

private:
    struct Spark
    {
        QPointF Way;   // of length 1
        QPointF Start; // shares of the item
        double Speed, Size, Delay, Turn;
        int Color;
    };
    void Make();
    void DrawSpark(const Spark& spark, double age, double left);
    void DrawPiece(const Spark& spark, double age, double left);

    Kind kind = Kind::Sparks;
    int count = 120;
    QList<QColor> colors{Qt::white};
    double size = 46;
    double speed = 900; // units in its first second
    double life = 1.2;
    double gravity = 300;
    double hollow = 0; // how far from the middle they begin
    bool streaming = false;
    double time = -1;
    std::vector<Spark> sparks;
};
