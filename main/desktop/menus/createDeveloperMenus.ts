/*
 * Builds two submenus with one action each; a click posts a message without content to the main
 * frame of the current page.
 */
import type { MenuEntry, Page } from "#desktop-shell"
import { CoreChannels } from "#shared/desktop/shell/channels.ts"
import { translate, type MessageKey } from "../../base/texts/index.ts"

/**
 * The union of the channel values, so a menu cannot be given a channel that CoreChannels lacks.
 */
type Channel = (typeof CoreChannels)[keyof typeof CoreChannels]

/** For those who develop the app: a long chat that writes itself, and what the app's processes cost. */
export function createDeveloperMenus(getPage: () => Page | null): readonly MenuEntry[] {
  const menu = (label: MessageKey, item: MessageKey, channel: Channel): MenuEntry => ({
    type: "submenu",
    label: translate(label),
    entries: [
      {
        type: "action",
        label: translate(item),
        // The page is looked up at the click, not at the build. Without a page or a main frame,
        // nothing is posted.
        onClick: () => getPage()?.mainFrame?.post(channel, null)
      }
    ]
  })
  return [
    menu(
      "menu.debug.transcriptSimulator.label",
      "menu.debug.transcriptSimulator.stressTest",
      CoreChannels.STRESS_TEST_STREAM
    ),
    menu(
      "menu.debug.performance.label",
      "menu.debug.performance.monitor",
      CoreChannels.TOGGLE_PERFORMANCE_MONITOR
    )
  ]
}
