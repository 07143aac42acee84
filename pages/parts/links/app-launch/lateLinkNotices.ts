import { createLateComponent } from "../../../base/design-system/index.ts"

/** The main process keeps a link for it that did not open before. */
export const LinkNotOpenedNotices = createLateComponent(
  async () => (await import("./LinkNotOpenedNotices.tsx")).LinkNotOpenedNotices
)
