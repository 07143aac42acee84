import type { App, MenuEntry, Page } from "#desktop-shell"
import { translate } from "../../base/texts/index.ts"

/** What helps to find a fault, as one submenu; no entry where there is nothing to offer. */
export function createTroubleshootMenu(
  { isPackaged }: Pick<App, "isPackaged">,
  getDevToolsTarget: () => Page | null
): readonly MenuEntry[] {
  if (isPackaged) return []
  const developerTools: MenuEntry = {
    type: "action",
    label: translate("menu.debug.toggleDevTools"),
    accelerator: process.platform === "darwin" ? "Alt+Command+I" : "Ctrl+Shift+I",
    onClick: () => getDevToolsTarget()?.toggleDevTools()
  }
  return [
    { type: "submenu", label: translate("menu.help.troubleshoot"), entries: [developerTools] }
  ]
}
