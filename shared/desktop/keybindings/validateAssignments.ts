import type { SivoChord } from "./keyCombo.ts"
import { modifierFamilies, type SivoPlatform } from "./modifiers.ts"
import { sivoKeyCombosOverlap } from "./overlap.ts"
import type {
  SivoKeybindingAssignment,
  SivoKeybindingContext,
  SivoScopedAssignment
} from "./resolveKeybinding.ts"
import { sivoIgnoresShift } from "./shiftedKeys.ts"
import type { ShortcutRejectionReason } from "./ShortcutEditRejected.ts"
import { sivoReservedAction } from "./takenKeys.ts"

/** A binding that no command, or not this one, can use. */
export interface SivoUnusableBinding {
  readonly type: "unusable-binding"
  readonly assignment: SivoKeybindingAssignment
  readonly reason: ShortcutRejectionReason
}

/** Checks bindings one by one. What the application itself gives a command is always fine. */
export function validateAssignments(
  assignments: readonly SivoScopedAssignment[],
  applicationDefaults: readonly SivoScopedAssignment[],
  { platform }: SivoKeybindingContext
): SivoUnusableBinding[] {
  return assignments.flatMap((scoped) => {
    const { assignment } = scoped
    const defaults = applicationDefaults
      .filter((own) => own.assignment.commandId === assignment.commandId)
      .map((own) => own.assignment.binding)
    if (defaults.some((own) => sivoKeyCombosOverlap(own, assignment.binding, platform))) return []

    const reason = reasonAgainst(scoped, platform)
    const takesBareKeys = defaults.some(
      (own) => own.type === "chord" && needsModifier(own, platform)
    )
    if (!reason || (reason === "modifierRequired" && takesBareKeys)) return []
    return [{ type: "unusable-binding" as const, assignment, reason }]
  })
}

function reasonAgainst(
  { assignment: { binding }, scope }: SivoScopedAssignment,
  platform: SivoPlatform
): ShortcutRejectionReason | undefined {
  const action = sivoReservedAction(binding, platform)
  if (action) return { _tag: "Reserved", action, binding }
  if (binding.type === "modifier") return undefined
  if (needsModifier(binding, platform)) return "modifierRequired"
  const families = modifierFamilies(binding, platform)
  if (families.has("shift") && sivoIgnoresShift(binding.key)) return "shiftIgnored"
  // Windows sends Ctrl and Alt for AltGr: the key would type nothing any more, in any program.
  const isAltGraph = families.has("ctrl") && families.has("alt") && binding.key.length === 1
  if (scope === "global" && platform === "windows" && isAltGraph) return "altGraph"
  return undefined
}

/** Whether a chord would take away a key that people type with. */
function needsModifier(binding: SivoChord, platform: SivoPlatform): boolean {
  const families = modifierFamilies(binding, platform)
  families.delete("shift")
  return families.size === 0 && !/^f\d+$/.test(binding.key)
}
