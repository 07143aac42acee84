import { createLateComponent } from "../../../base/design-system/index.ts"
import type { DesktopPendingAsksSyncProps } from "./DesktopPendingAsksSync.tsx"

/** Most people count nothing on the icon, and their start must not wait for it. */
export const LatePendingAsksSync = createLateComponent<DesktopPendingAsksSyncProps>(
  async () => (await import("./DesktopPendingAsksSync.tsx")).DesktopPendingAsksSync
)
