/*
 * Decides whether the next preferences may be saved, and gives the first reason against them. It
 * works on the keys that the command gains: first it asks whether they can be used at all, then
 * whether another command holds one. If one does, the handover is tried out on the previous
 * preferences, to tell the user whether taking the keys from that command would be enough.
 */
import {
  resolveSivoKeymap,
  sivoKeyCombosOverlap,
  validateSivoKeybindingPolicy,
  type ShortcutRejectionReason,
  type SivoKeyCombo
} from "#shared/desktop/keybindings/index.ts"
import type { DesktopCommands } from "../keymap/desktopCommands.ts"
import type { StoredPreferences } from "../keymap/DesktopKeymap.ts"
import { addedLockedSystemKey, type PreferenceChange } from "./addedLockedSystemKey.ts"
import { applyShortcutReassignment, type CommandEdit } from "./applyShortcutEdit.ts"
import { shownBindings } from "./preferences.ts"

interface Holder {
  readonly commandId: string
  readonly binding: SivoKeyCombo
}

/**
 * Why a command cannot have its new keys, if so. Keys that it had before are let through: what went
 * wrong at an earlier time never stands in the way of other changes.
 */
export function findRejection(
  change: PreferenceChange,
  { commandId, edit }: CommandEdit,
  context: DesktopCommands
): ShortcutRejectionReason | undefined {
  // Whoever wants the defaults back also takes them without the keys that others have by now.
  if (edit.type !== "set" && !change.next[commandId]) return undefined
  // Switching on a shortcut with own keys gets this far too, because its preference stays in the
  // next map.
  const added = addedBindings(change, commandId, context)
  const unusable = findUnusable(change, commandId, added, context)
  if (unusable) return unusable
  const holder = findHolder(change, commandId, added, context)
  if (!holder) return undefined

  const bindings = shownBindings(change.next, commandId, context)
  const reassignment = { commandId, bindings, from: holder }
  const next = applyShortcutReassignment(change.previous, reassignment, context)
  // Setting "ctrl+3 ctrl+alt+4" where two other commands hold one key each gives false: after the
  // first holder gives up its key, the second still has the other.
  const isFree = !findHolder({ ...change, next }, commandId, added, context)
  return { _tag: "Taken", ...holder, reassignable: isFree }
}

function addedBindings(
  { previous, next }: PreferenceChange,
  commandId: string,
  context: DesktopCommands
): readonly SivoKeyCombo[] {
  // Uses the resolved keymap, not the shown keys. A default that another command has taken is
  // still shown but no longer works, so asking for it again must count as new, or the conflict
  // would be missed.
  const before = resolveKeymap(previous, context).bindings[commandId] ?? []
  return shownBindings(next, commandId, context).filter(
    (binding) => !includesKeys(before, binding, context)
  )
}

function findUnusable(
  change: PreferenceChange,
  commandId: string,
  added: readonly SivoKeyCombo[],
  context: DesktopCommands
): ShortcutRejectionReason | undefined {
  // Comes first, since a key that nobody can hear is of no use even when no other command wants
  // it.
  if (added.some((binding) => !canWatch(binding, commandId, context))) return "notSaved"
  const locked = addedLockedSystemKey(change, commandId, context)
  if (locked) return locked
  for (const issue of findIssues(change, context)) {
    // The issues cover the whole map. Skipping those of other commands keeps their old trouble
    // from blocking this edit.
    if (issue.assignment.commandId !== commandId) continue
    // Needs no check for newness, unlike the case below: "ctrl+5 ctrl+5" is refused because the
    // command's own keys overlap.
    if (issue.type === "duplicate-alias") return "inUse"
    const isNew = includesKeys(added, issue.assignment.binding, context)
    if (issue.type === "unusable-binding" && isNew) return issue.reason
  }
  return undefined
}

/** Only the main process hears modifiers alone, for global commands, and on Linux nobody does. */
function canWatch(
  binding: SivoKeyCombo,
  commandId: string,
  { commands, platform }: DesktopCommands
): boolean {
  // What goes past this line is a modifier alone or a chord with an empty key.
  if (binding.type === "chord" && binding.key !== "") return true
  return commands.get(commandId)?.scope === "global" && platform !== "linux"
}

/** Another command that has one of the new keys, be it from the user or from the app itself. */
function findHolder(
  change: PreferenceChange,
  commandId: string,
  added: readonly SivoKeyCombo[],
  context: DesktopCommands
): Holder | undefined {
  // A default that gives way to a user's choice is listed apart from the policy's conflicts, so
  // both sources are brought into one form.
  const { suppressedDefaults } = resolveKeymap(change.next, context)
  const contentions: { readonly binding: SivoKeyCombo; readonly commandIds: readonly string[] }[] =
    suppressedDefaults.map(({ assignment, takenBy }) => ({
      binding: assignment.binding,
      commandIds: [assignment.commandId, ...takenBy]
    }))
  for (const issue of findIssues(change, context)) {
    if (issue.type !== "command-conflict") continue
    const { assignment, conflictingAssignment } = issue
    const commandIds = [assignment.commandId, conflictingAssignment.commandId]
    contentions.push({ binding: assignment.binding, commandIds })
  }
  for (const { binding, commandIds } of contentions) {
    // The command may stand on either side: as the one that takes a key, or as the one whose
    // default was taken.
    if (!commandIds.includes(commandId) || !includesKeys(added, binding, context)) continue
    const holder = commandIds.find((id) => id !== commandId)
    if (holder !== undefined) return { commandId: holder, binding }
  }
  return undefined
}

function includesKeys(
  bindings: readonly SivoKeyCombo[],
  keys: SivoKeyCombo,
  { platform }: DesktopCommands
): boolean {
  return bindings.some((binding) => sivoKeyCombosOverlap(binding, keys, platform))
}

function resolveKeymap(preferences: StoredPreferences, { commands, platform }: DesktopCommands) {
  return resolveSivoKeymap(commands, preferences, { environment: "desktop", platform })
}

/**
 * Judges the preferences after the change, so issues that the edit removes no longer appear.
 */
function findIssues({ next }: PreferenceChange, { commands, platform }: DesktopCommands) {
  const policy = validateSivoKeybindingPolicy(commands, next, { environment: "desktop", platform })
  return policy.valid ? [] : policy.issues
}
