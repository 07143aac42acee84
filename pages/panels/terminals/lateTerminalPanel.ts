import { createLateComponent, SivoLoaderCentered } from "../../base/design-system/index.ts"

/** With the emulator, which comes when the first terminal opens. */
export const LateTerminalPanel = createLateComponent(
  async () => (await import("./panel/TerminalTab.tsx")).TerminalTab,
  SivoLoaderCentered
)
