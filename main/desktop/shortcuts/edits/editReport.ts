/*
 * Describes an edit for analytics: what kind it was, on which command, and how many keys are shown
 * afterwards. Resets and switching on or off are named by the type of the edit, while a "set" is
 * named by comparing the old list with the new one. Undefined means that there is nothing to
 * report, because the command is unknown or the list stayed the same.
 */
import {
  sivoKeyCombosOverlap,
  type SivoKeybinding,
  type SivoKeyCombo,
  type SivoPlatform
} from "#shared/desktop/keybindings/index.ts"
import type { DesktopCommands } from "../keymap/desktopCommands.ts"
import type { PreferenceChange } from "./addedLockedSystemKey.ts"
import type { CommandEdit, ShortcutEdit } from "./applyShortcutEdit.ts"
import { shownBindings } from "./preferences.ts"

type ListAction = "add" | "remove" | "remove_all" | "make_primary" | "change"

/** What the analytics event tells of an edit. */
export type EditReport =
  | {
      readonly action: ListAction | "reset" | "enable" | "disable"
      readonly command: SivoKeybinding
      /** How many the settings show after the edit. */
      readonly bindingCount: number
    }
  | { readonly action: "reset_all"; readonly commandCount: number }

/** Nothing for an edit that changes no keys. */
export function editReport(
  { previous, next }: PreferenceChange,
  { commandId, edit }: CommandEdit,
  context: DesktopCommands
): EditReport | undefined {
  const command = context.commands.get(commandId)
  if (!command) return undefined
  const action = actionOf(edit, shownBindings(previous, commandId, context), context.platform)
  return action && { action, command, bindingCount: shownBindings(next, commandId, context).length }
}

function actionOf(edit: ShortcutEdit, previous: readonly SivoKeyCombo[], platform: SivoPlatform) {
  if (edit.type === "set") return setBindingsAction(previous, edit.bindings, platform)
  if (edit.type === "reset") return "reset"
  return edit.enabled ? "enable" : "disable"
}

/** What happened to a list of keys, or nothing. */
export function setBindingsAction(
  previous: readonly SivoKeyCombo[],
  next: readonly SivoKeyCombo[],
  platform: SivoPlatform
): ListAction | undefined {
  const isIn = (list: readonly SivoKeyCombo[]) => (binding: SivoKeyCombo) =>
    list.some((other) => sivoKeyCombosOverlap(binding, other, platform))
  if (next.length === previous.length) {
    // Compares place by place, so a mere change of order is not taken for the same list. Two empty
    // lists do count as the same.
    const isSame = next.every((binding, place) => isIn(previous.slice(place, place + 1))(binding))
    if (isSame) return undefined
  }
  // The previous list cannot be empty here, since two empty lists have already returned. One key
  // gone is "remove", two or more are "remove_all".
  if (next.length === 0) return previous.length > 1 ? "remove_all" : "remove"
  if (next.length !== previous.length) return next.length > previous.length ? "add" : "remove"
  // Both directions are needed: a new list with one old key twice lies within the old list, yet
  // lacks the other key.
  return next.every(isIn(previous)) && previous.every(isIn(next)) ? "make_primary" : "change"
}
