import type { App } from "#desktop-shell"
import { defaultLinuxDesktopEntryOptions } from "./desktopEntryOptions.ts"
import { refreshDesktopMimeCacheSync } from "./refreshDesktopMimeCache.ts"
import { resolveLinuxXdgDataPaths } from "./resolveLinuxXdgDataPaths.ts"

/** For an app that ends right after it: a new AppImage may take other links than the old one. */
export function refreshDesktopAfterUpdate(app: App): void {
  const options = defaultLinuxDesktopEntryOptions(app)
  if (options.installer !== "linux-appimage") return
  refreshDesktopMimeCacheSync(resolveLinuxXdgDataPaths(options).applicationsDir)
}
