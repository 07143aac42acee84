/*
 * Builds the same performance submenu that createDeveloperMenus has as its second, but as a single
 * entry.
 */
import type { MenuEntry, Page } from "#desktop-shell"
import { CoreChannels } from "#shared/desktop/shell/channels.ts"
import { translate } from "../../base/texts/index.ts"

/** For those who develop the app: what its processes cost. */
export const createPerformanceMenu = (getPage: () => Page | null): MenuEntry => ({
  type: "submenu",
  label: translate("menu.debug.performance.label"),
  entries: [
    {
      type: "action",
      label: translate("menu.debug.performance.monitor"),
      // Asks for the page at the click, so the menu can be built before there is one.
      onClick: () => getPage()?.mainFrame?.post(CoreChannels.TOGGLE_PERFORMANCE_MONITOR, null)
    }
  ]
})
