import { createLateComponent, SivoLoaderCentered } from "../../base/design-system/index.ts"

/** With the tree and the editor, which come when the first tab opens. */
export const FilesPanel = createLateComponent(
  async () => (await import("./panel/FilesPanel.tsx")).FilesPanel,
  SivoLoaderCentered
)

export const AttachmentPanel = createLateComponent(
  async () => (await import("./attachments/AttachmentPanel.tsx")).AttachmentPanel,
  SivoLoaderCentered
)
