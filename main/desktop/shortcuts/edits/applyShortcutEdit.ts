/*
 * Computes the preference map that follows from an edit, without saving it or checking for
 * conflicts. The map holds only departures from the defaults, so an edit that arrives at the
 * defaults removes the command's entry. A reassignment is two "set" edits in a row, the second
 * working on the result of the first.
 */
import { sivoKeyCombosOverlap, type SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import type { DesktopCommands } from "../keymap/desktopCommands.ts"
import type { StoredPreferences } from "../keymap/DesktopKeymap.ts"
import {
  areDefaults,
  shownBindings,
  customBindings,
  preferenceFor,
  withPreference
} from "./preferences.ts"

export type ShortcutEdit =
  | { readonly type: "set"; readonly bindings: readonly SivoKeyCombo[] }
  /** Back to the defaults. */
  | { readonly type: "reset" }
  | { readonly type: "enable"; readonly enabled: boolean }

export interface CommandEdit {
  readonly commandId: string
  readonly edit: ShortcutEdit
}

export interface ShortcutReassignment {
  readonly commandId: string
  readonly bindings: readonly SivoKeyCombo[]
  /** The command that gives its keys up. */
  readonly from: { readonly commandId: string; readonly binding: SivoKeyCombo }
}

/** The preferences after a change to one command. */
export function applyShortcutEdit(
  preferences: StoredPreferences,
  { commandId, edit }: CommandEdit,
  context: DesktopCommands
): StoredPreferences {
  if (edit.type === "reset") return withPreference(preferences, commandId, undefined)
  if (edit.type === "enable") {
    // Switching on without own keys gives undefined, which removes the entry: { state: "unbound" }
    // becomes no entry at all.
    const own = customBindings(preferences[commandId])
    return withPreference(preferences, commandId, preferenceFor(own, edit.enabled))
  }
  const bindings = [...edit.bindings]
  const defaults = shownBindings({}, commandId, context)
  // Must come before the comparison with the defaults. For a command without defaults, an empty
  // list would match them and be stored as inherited instead of switched off.
  if (bindings.length === 0) return withPreference(preferences, commandId, { state: "unbound" })
  // Order counts here: "ctrl+2 ctrl+1" is stored as custom when the defaults are "ctrl+1 ctrl+2".
  const isInherited = areDefaults(bindings, defaults, context.platform)
  return withPreference(
    preferences,
    commandId,
    isInherited ? undefined : { state: "custom", bindings }
  )
}

/** The preferences after a command has taken keys from another one. */
export function applyShortcutReassignment(
  preferences: StoredPreferences,
  { commandId, bindings, from }: ShortcutReassignment,
  context: DesktopCommands
): StoredPreferences {
  const taken = applyShortcutEdit(
    preferences,
    { commandId, edit: { type: "set", bindings } },
    context
  )
  if (!context.commands.has(from.commandId)) return taken
  // If the giver shows ctrl+1 and ctrl+2 and loses ctrl+2, it keeps ctrl+1 as a custom list. If it
  // loses its only key, the empty list switches it off.
  const left = shownBindings(preferences, from.commandId, context).filter(
    (binding) => !sivoKeyCombosOverlap(binding, from.binding, context.platform)
  )
  const giveUp = { commandId: from.commandId, edit: { type: "set", bindings: left } } as const
  return applyShortcutEdit(taken, giveUp, context)
}
