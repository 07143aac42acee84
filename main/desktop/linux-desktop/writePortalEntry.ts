/*
 * Builds a second desktop entry for the app and writes it among the user's entries, unless the
 * file holds the same bytes already. The caller gets the id without the file's ending: for
 * app.test the file is app.test.Shortcuts.desktop and the result app.test.Shortcuts.
 */
import { Effect } from "effect"
import fileSystem from "node:fs/promises"
import { join } from "node:path"
import type { App } from "#desktop-shell"
import { defaultLinuxDesktopEntryOptions, launchCommand } from "./desktopEntryOptions.ts"
import { renderPortalEntry } from "./renderEntries.ts"
import { resolveLinuxXdgDataPaths } from "./resolveLinuxXdgDataPaths.ts"
import { writeIfChanged } from "./writeIfChanged.ts"

/** Writes the entry by which the desktop names the app when it asks for shortcuts. Gives its name. */
export const writePortalEntry = Effect.fnUntraced(function* (app: App) {
  const options = defaultLinuxDesktopEntryOptions(app)
  // The entry only refers to the icon by this path; no picture is written here.
  const { applicationsDir, iconPath } = resolveLinuxXdgDataPaths(options)
  const portalAppId = `${options.appId}.Shortcuts`
  const entry = renderPortalEntry({
    productName: options.productName,
    icon: iconPath,
    launchPath: launchCommand(options)[0]
  })
  const path = join(applicationsDir, `${portalAppId}.desktop`)
  yield* writeIfChanged(fileSystem, path, Buffer.from(entry))
  return portalAppId
})
