import { createLateComponent } from "../design-system/index.ts"

// Nothing is saved before the page is there.
export const DownloadNotices = createLateComponent(
  async () => (await import("./DownloadNotices.tsx")).DownloadNotices
)
