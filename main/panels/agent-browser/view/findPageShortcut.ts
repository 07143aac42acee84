/*
 * Turns a key press into one text, such as "meta+shift+h", and looks it up in the table for the
 * platform. A press that isn't in the table gives null.
 */
import type { KeyInput } from "#desktop-shell"
import type { BrowserPanelRequest } from "#shared/desktop/modules/index.ts"

export type PageShortcut = "back" | "forward" | "reload" | "stop" | BrowserPanelRequest

const macShortcuts: Readonly<Record<string, PageShortcut>> = {
  "meta+[": "back",
  "meta+]": "forward",
  "meta+arrowleft": "back",
  "meta+arrowright": "forward",
  "meta+r": "reload",
  "meta+l": "focus-address",
  "meta+.": "stop",
  "meta+shift+h": "home",
  escape: "stop"
}
const otherShortcuts: Readonly<Record<string, PageShortcut>> = {
  "alt+arrowleft": "back",
  "alt+arrowright": "forward",
  "ctrl+r": "reload",
  f5: "reload",
  "ctrl+l": "focus-address",
  "alt+d": "focus-address",
  f6: "focus-address",
  "alt+home": "home",
  escape: "stop"
}

/** What browsers do with a key that their page has left alone, or null. */
export function findPageShortcut(input: KeyInput, isMac: boolean): PageShortcut | null {
  // Otherwise the release of the key would run the shortcut a second time.
  if (input.type !== "keydown") return null
  const { ctrl, alt, shift, meta } = input
  // This order, ctrl, alt, meta, shift, is the one the tables must use: an entry "shift+meta+h"
  // would never match. Each held key counts, so ctrl+shift+r isn't "ctrl+r" and gives null.
  const held = Object.entries({ ctrl, alt, meta, shift }).flatMap(([name, is]) =>
    is ? [name] : []
  )
  const keys = [...held, input.key.toLowerCase()].join("+")
  return (isMac ? macShortcuts : otherShortcuts)[keys] ?? null
}
