import { createLateComponent, SivoLoaderCentered } from "../../base/design-system/index.ts"

/** With the tree and the editor, which come when the first tab opens. */
export const GitPanel = createLateComponent(
  async () => (await import("./panel/GitPanel.tsx")).GitPanel,
  SivoLoaderCentered
)
