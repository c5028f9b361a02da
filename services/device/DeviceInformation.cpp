/*
 * Collects the device's id, model, system, memory, processor and app version when asked, but
 * learns the graphics name from the window's first frame. Until then `Read` gives "n/a" for it.
 */
#include "services/device/DeviceInformation.h"

#include "foundation/device/DeviceUniqueIdentifier.h"
#include "foundation/device/Platform.h"

#include <QCoreApplication>
#include <QOpenGLContext>
#include <QOpenGLFunctions>
#include <QSysInfo>

#include <unistd.h>

DeviceInformationSource::DeviceInformationSource(const IPlatform& platform, QQuickWindow& window) : platform(platform)
{
    // Shares ownership of the name, so a frame under way can still write it while the source is
    // being destroyed.
    const auto ask = [graphics = graphics] {
        const QOpenGLContext* context = QOpenGLContext::currentContext();
        if (!context)
            return;
        const auto* name = reinterpret_cast<const char*>(context->functions()->glGetString(GL_RENDERER));
        const std::lock_guard lock(graphics->guard);
        graphics->text = QString::fromUtf8(name);
    };
    // Direct, because the OpenGL context is current on the thread that draws. Single shot, so a
    // first frame without a context leaves "n/a" for good.
    link = QObject::connect(&window, &QQuickWindow::beforeRendering, &window, ask,
                            Qt::ConnectionType(Qt::DirectConnection | Qt::SingleShotConnection));
}

DeviceInformation DeviceInformationSource::Read() const
{
    DeviceInformation found;
    found.DeviceUniqueIdentifier = ::DeviceUniqueIdentifier();
    found.DeviceModel = platform.DeviceModel();
    found.OperatingSystem = QSysInfo::kernelType() + ' ' + QSysInfo::kernelVersion();
    // Widened before multiplying, as the bytes don't fit an int: 2,097,152 pages of 4096 bytes
    // give 8192.
    found.SystemMemorySize = int(qint64(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE) / (1024 * 1024));
    found.ProcessorType = QSysInfo::currentCpuArchitecture();
    found.AppVersion = QCoreApplication::applicationVersion();
    // The drawing thread may be writing the name right now.
    const std::lock_guard lock(graphics->guard);
    found.GraphicsDeviceName = graphics->text;
    return found;
}
