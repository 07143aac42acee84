import type { SivoKeyCombo } from "./keyCombo.ts"

/** By command id, the keys that reach the app from everywhere. */
export type ResolvedShortcuts = Readonly<Record<string, readonly SivoKeyCombo[]>>

/** Named channels between the main view's bridge script and the main process. */
export const ShortcutChannels = {
  /** Request: the `ResolvedShortcuts`. */
  GET_RESOLVED_SHORTCUTS: "shortcuts:get-resolved",
  /** Event: the same, after each change. */
  RESOLVED_SHORTCUTS_UPDATE: "shortcuts:resolved-update"
} as const
