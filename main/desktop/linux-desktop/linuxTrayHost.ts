import { Effect } from "effect"
import { DesktopApp } from "../../base/app/index.ts"

/** Whether the desktop shows tray icons: "none", "present", or "unknown" when it does not say. */
export const linuxTrayHost = Effect.flatMap(DesktopApp, (app) =>
  Effect.promise(() => app.findTrayHost())
)
