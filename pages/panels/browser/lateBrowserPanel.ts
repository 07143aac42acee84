/*
 * Loads the browser tab's code on demand, with a loader until then.
 */
import { createLateComponent, SivoLoaderCentered } from "../../base/design-system/index.ts"

export const LateBrowserPanel = createLateComponent(
  async () => (await import("./panel/BrowserTab.tsx")).BrowserTab,
  SivoLoaderCentered
)
