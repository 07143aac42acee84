import { createLateComponent } from "../../../base/design-system/index.ts"

/** Hardly any start of the app has something to ask at once. */
export const ExternalAppLaunchDialog = createLateComponent(
  async () => (await import("./ExternalAppLaunchDialog.tsx")).ExternalAppLaunchDialog
)
