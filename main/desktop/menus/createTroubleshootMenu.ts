/*
 * Builds the troubleshooting submenu from a given log entry, and adds a developer tools entry when
 * the app is not packaged.
 */
import type { App, MenuEntry, Page } from "#desktop-shell"
import { translate } from "../../base/texts/index.ts"

/** What helps to find a fault, as one submenu. */
export function createTroubleshootMenu(
  { isPackaged }: Pick<App, "isPackaged">,
  zipLogsItem: MenuEntry,
  getDevToolsTarget: () => Page | null
): MenuEntry {
  const developerTools: MenuEntry = {
    type: "action",
    label: translate("menu.debug.toggleDevTools"),
    accelerator: process.platform === "darwin" ? "Alt+Command+I" : "Ctrl+Shift+I",
    // The target is looked up at the click; when it is null, the click does nothing.
    onClick: () => getDevToolsTarget()?.toggleDevTools()
  }
  return {
    type: "submenu",
    label: translate("menu.help.troubleshoot"),
    entries: [zipLogsItem, ...(isPackaged ? [] : [developerTools])]
  }
}
