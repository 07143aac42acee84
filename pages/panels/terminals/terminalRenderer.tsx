/*
 * Plugs terminals into the dock by tying the module to its icon, texts, paste command and tab
 * content.
 */
import { terminalModule } from "#shared/desktop/modules/index.ts"
import { IconSquareTerminal } from "../../base/design-system/index.ts"
import type { ModuleRenderer } from "../dock/index.ts"
import { executePasteTerminalCommand } from "./executePasteTerminalCommand.ts"
import { LateTerminalPanel } from "./lateTerminalPanel.ts"
import texts from "./module-texts/en.json" with { type: "json" }
import { SHELL_CLOSE_GRACE_MS } from "./view/graceTimes.ts"

/** The terminals of a session, beside it. */
export const terminalRenderer: ModuleRenderer<typeof terminalModule> = {
  module: terminalModule,
  icon: IconSquareTerminal,
  panels: {
    terminal: {
      render: () => <LateTerminalPanel />,
      onClose: async (rpc, { instanceId }) => {
        // The shell is asked to close 6000 ms from now, while a released view lives for 5000 ms,
        // so a tab that returns in time finds both.
        await rpc.command("Close", { instanceId, afterMs: SHELL_CLOSE_GRACE_MS })
      }
    }
  },
  texts,
  commands: { paste_command: { execute: executePasteTerminalCommand } }
}
