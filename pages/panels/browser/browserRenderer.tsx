/*
 * Ties the browser module to its icon, texts, panel, open command and settings action. An id made
 * in openBeside names the panel and goes along with the Open command, and onClose sends the
 * panel's id back with Close.
 */
import { browserModule } from "#shared/desktop/modules/index.ts"
import { IconGlobe } from "../../base/design-system/index.ts"
import type { ModuleCommandHost, ModuleRenderer } from "../dock/index.ts"
import { executeOpenBrowserCommand } from "./executeOpenBrowserCommand.ts"
import { LateBrowserPanel } from "./lateBrowserPanel.ts"
import texts from "./module-texts/en.json" with { type: "json" }

/** The browser beside a conversation. */
export const browserRenderer: ModuleRenderer<typeof browserModule> = {
  module: browserModule,
  icon: IconGlobe,
  panels: {
    browser: {
      render: () => <LateBrowserPanel />,
      onClose: async (rpc, { instanceId }) => {
        await rpc.command("Close", { instanceId })
      }
    }
  },
  texts,
  commands: { open: { icon: IconGlobe, execute: openBeside } },
  settingActions: {
    clearData: async (runtimeIn) => {
      // A refused command comes back as an answer and does not throw, so its error is thrown here
      // for the caller to see.
      const answer = await runtimeIn({ _tag: "work" }).command("ClearData")
      if (!answer.ok) throw answer.error
    }
  }
}

/** In a tab of its own. */
export function openBeside(
  input: { readonly url: URL },
  { panels, rpc }: Pick<ModuleCommandHost<typeof browserModule>, "panels" | "rpc">
) {
  const openPanel = (panelId: "browser"): string | null => {
    // A fresh id each time means that the same address opened twice gets two tabs. When the dock
    // opens none, the id is dropped and null is given.
    const instanceId = crypto.randomUUID()
    return panels.open({ panelId, instanceId }) ? instanceId : null
  }
  return executeOpenBrowserCommand(input, { openPanel, rpc })
}
