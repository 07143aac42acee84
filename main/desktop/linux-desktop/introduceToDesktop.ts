/*
 * Tells the desktop of a packaged app, in the background and a little after the start. On Linux it
 * writes icons and an entry, unless a system-wide entry already starts the app, and refreshes the
 * MIME cache when entries changed. On other platforms it claims the link schemes through the app.
 * Expected failures end as a warning in the log.
 */
import { Effect, Layer } from "effect"
import fileSystem from "node:fs/promises"
import { join } from "node:path"
import { DesktopApp } from "../../base/app/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import {
  defaultLinuxDesktopEntryOptions,
  launchCommand,
  type LinuxDesktopEntryOptions
} from "./desktopEntryOptions.ts"
import { releaseAppImageDesktopEntrySync, systemEntryStartsTheApp } from "./existingEntries.ts"
import { refreshDesktopMimeCache } from "./refreshDesktopMimeCache.ts"
import { renderAppEntry } from "./renderEntries.ts"
import { resolveLinuxXdgDataPaths, type LinuxXdgDataPaths } from "./resolveLinuxXdgDataPaths.ts"
import { modifiedAtMs, writeIfChanged } from "./writeIfChanged.ts"

const logger = getLogger("linux-desktop")

const systemApplicationsDir = "/usr/share/applications"
/** Nobody waits for it, and the first window needs the disk. */
const START_DELAY = "3 seconds"

/** Lets the desktop find the app: for its links, and for the name and the icon of its windows. */
export const introduceToDesktop = Layer.effectDiscard(
  Effect.gen(function* () {
    const app = yield* DesktopApp
    const options = defaultLinuxDesktopEntryOptions(app)
    if (!options.isPackaged) return
    const introduce =
      options.platform === "linux"
        ? writeAppEntry(options)
        : Effect.tryPromise(() =>
            Promise.all(options.schemes.map((scheme) => app.links.claimScheme(scheme)))
          )
    // The fork lets the layer finish at once. It belongs to the layer's scope, so closing that
    // interrupts the wait or the work.
    yield* Effect.sleep(START_DELAY).pipe(
      Effect.andThen(introduce),
      Effect.catch((error) =>
        Effect.sync(() => logger.warn("The desktop was not told of the app", { error }))
      ),
      Effect.forkScoped
    )
  })
)

export const writeAppEntry = Effect.fnUntraced(function* (options: LinuxDesktopEntryOptions) {
  const paths = resolveLinuxXdgDataPaths(options)
  const { applicationsDir, desktopEntryPath, desktopName } = paths
  const { installer, productName, schemes, env } = options
  if (systemEntryStartsTheApp(desktopName, systemApplicationsDir)) {
    // The system's entry is enough. A user's entry of the same name would win over it, so one left
    // by an AppImage has to go, and only its removal calls for a refresh.
    if (!releaseAppImageDesktopEntrySync(paths, options)) return
  } else {
    // The icons come before the entry that points to one of them. If they cannot be written, no
    // entry is written either.
    yield* writeIcons(paths, options)
    const entry = renderAppEntry({
      productName,
      icon: paths.iconPath,
      command: launchCommand(options),
      schemes,
      isInMenu: installer === "linux-appimage"
    })
    if (!(yield* writeIfChanged(fileSystem, desktopEntryPath, Buffer.from(entry)))) return
  }
  yield* refreshDesktopMimeCache(applicationsDir, env)
})

const writeIcons = Effect.fnUntraced(function* (
  { iconPath, hicolorDir, themeIconPaths }: LinuxXdgDataPaths,
  { iconSourcePath }: LinuxDesktopEntryOptions
) {
  const icon = yield* Effect.tryPromise(() => fileSystem.readFile(iconSourcePath))
  const written = yield* Effect.forEach([iconPath, ...themeIconPaths], (path) =>
    writeIfChanged(fileSystem, path, icon)
  )
  if (!written.includes(true)) return
  // Desktops look for new icons only in a theme that is newer than their list of its icons.
  const [themeTime = 0, listTime = 0] = yield* Effect.forEach(
    [hicolorDir, join(hicolorDir, "icon-theme.cache")],
    (path) => Effect.orElseSucceed(modifiedAtMs(fileSystem, path), () => 0)
  )
  const now = new Date()
  // A time that cannot be read counts as 0. With the list at 2000 and the theme at 1500, the theme
  // is touched to become newer; without a list, 0 is below 1500 and it is left alone.
  if (listTime >= themeTime) {
    yield* Effect.tryPromise(() => fileSystem.utimes(hicolorDir, now, now))
  }
})
