/*
 * Looks for a key that an edit newly gives to a global command although the system keeps it for
 * itself. The keys before and after are both resolved as if the shortcut were on, and a locked key
 * counts only if nothing before overlaps it. A shortcut that was off with Alt+Tab can therefore be
 * set to Alt+Tab again.
 */
import {
  sivoKeyCombosOverlap,
  sivoLockedSystemKeybinding,
  type ShortcutRejectionReason,
  type SivoKeyCombo
} from "#shared/desktop/keybindings/index.ts"
import type { DesktopCommands } from "../keymap/desktopCommands.ts"
import type { StoredPreferences } from "../keymap/DesktopKeymap.ts"
import { shownBindings, customBindings, preferenceFor, withPreference } from "./preferences.ts"

export interface PreferenceChange {
  readonly previous: StoredPreferences
  readonly next: StoredPreferences
}

/** New keys of a global command that the operating system never lets through. */
export function addedLockedSystemKey(
  { previous, next }: PreferenceChange,
  commandId: string,
  context: DesktopCommands
): ShortcutRejectionReason | undefined {
  if (context.commands.get(commandId)?.scope !== "global") return undefined
  const before = keysOnceEnabled(previous, commandId, context)
  for (const binding of keysOnceEnabled(next, commandId, context)) {
    const shortcut = sivoLockedSystemKeybinding(binding, context.platform)
    const isOld = before.some((old) => sivoKeyCombosOverlap(old, binding, context.platform))
    if (shortcut && !isOld) return { _tag: "ReservedBySystem", shortcut, binding }
  }
  return undefined
}

/** A shortcut that is switched off keeps its keys for when it is on again. */
function keysOnceEnabled(
  preferences: StoredPreferences,
  commandId: string,
  context: DesktopCommands
): readonly SivoKeyCombo[] {
  const preference = preferences[commandId]
  if (preference?.state !== "unbound") return shownBindings(preferences, commandId, context)
  // Without own keys this makes a custom preference with an empty list. Passing undefined on would
  // remove the entry and bring the defaults back into the comparison.
  const enabled = preferenceFor(customBindings(preference) ?? [], true)
  return shownBindings(withPreference(preferences, commandId, enabled), commandId, context)
}
