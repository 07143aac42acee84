/*
 * Lets the page read the resolved shortcuts once and hear of each later update. The two are
 * separate: subscribing alone brings no first value, so a page that needs one has to ask.
 */
import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import { ShortcutChannels, type ResolvedShortcuts } from "#shared/desktop/keybindings/channels.ts"

type ShortcutsBridge = Pick<DesktopAPI, "getResolvedShortcuts" | "onResolvedShortcutsUpdate">

export function createShortcutsBridge(): ShortcutsBridge {
  return {
    getResolvedShortcuts: () =>
      desktopShell.invoke(ShortcutChannels.GET_RESOLVED_SHORTCUTS) as Promise<ResolvedShortcuts>,
    onResolvedShortcutsUpdate: (listener) =>
      desktopShell.on(ShortcutChannels.RESOLVED_SHORTCUTS_UPDATE, ({ data }) =>
        listener(data as ResolvedShortcuts)
      )
  }
}
