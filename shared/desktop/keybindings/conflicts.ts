import type { SivoKeybindingBoundary } from "./keybinding.ts"
import type { SivoPlatform } from "./modifiers.ts"
import { sivoKeyCombosOverlap } from "./overlap.ts"
import type { SivoKeybindingAssignment, SivoScopedAssignment } from "./resolveKeybinding.ts"

export interface SivoBindingConflict {
  readonly type: "duplicate-alias" | "command-conflict"
  readonly assignment: SivoKeybindingAssignment
  readonly conflictingAssignment: SivoKeybindingAssignment
}

/** Keys that mean something else while the focus is inside a boundary. */
export interface SivoBoundaryShadow {
  readonly assignment: SivoKeybindingAssignment
  readonly boundary: SivoKeybindingBoundary
  /** The command that has the keys there. */
  readonly commandId: string
}

/** A default binding that gave way to bindings that the user chose for other commands. */
export interface SivoSuppressedDefault {
  readonly assignment: SivoKeybindingAssignment
  readonly takenBy: readonly string[]
}

export function findBindingConflicts(
  scopedAssignments: readonly SivoScopedAssignment[],
  platform: SivoPlatform
): SivoBindingConflict[] {
  return scopedAssignments.flatMap((earlier, index) =>
    scopedAssignments
      .slice(index + 1)
      .filter((later) => wantSameKeys(earlier, later, platform))
      .map((later) => ({
        type:
          earlier.assignment.commandId === later.assignment.commandId
            ? ("duplicate-alias" as const)
            : ("command-conflict" as const),
        assignment: earlier.assignment,
        conflictingAssignment: later.assignment
      }))
  )
}

export function findBoundaryShadows(
  scopedAssignments: readonly SivoScopedAssignment[],
  platform: SivoPlatform
): SivoBoundaryShadow[] {
  return scopedAssignments
    .filter(({ scope, boundary }) => scope === "application" && !boundary)
    .flatMap(({ assignment }) =>
      scopedAssignments.flatMap(({ assignment: inside, boundary }) =>
        boundary && sivoKeyCombosOverlap(assignment.binding, inside.binding, platform)
          ? [{ assignment, boundary, commandId: inside.commandId }]
          : []
      )
    )
}

/** What the user chose wins over defaults. */
export function suppressShadowedDefaults(
  scopedAssignments: readonly SivoScopedAssignment[],
  platform: SivoPlatform
): {
  readonly inForce: SivoScopedAssignment[]
  readonly suppressedDefaults: SivoSuppressedDefault[]
} {
  const chosen = scopedAssignments.filter(({ assignment }) => assignment.source === "custom")
  const inForce: SivoScopedAssignment[] = []
  const suppressedDefaults: SivoSuppressedDefault[] = []
  for (const scoped of scopedAssignments) {
    const takers =
      scoped.assignment.source === "custom"
        ? []
        : chosen.filter((taker) => wantSameKeys(scoped, taker, platform))
    if (takers.length === 0) inForce.push(scoped)
    else {
      const takenBy = [...new Set(takers.map(({ assignment }) => assignment.commandId))]
      suppressedDefaults.push({ assignment: scoped.assignment, takenBy })
    }
  }
  return { inForce, suppressedDefaults }
}

function wantSameKeys(
  left: SivoScopedAssignment,
  right: SivoScopedAssignment,
  platform: SivoPlatform
): boolean {
  return (
    contendForKeys(left, right) &&
    sivoKeyCombosOverlap(left.assignment.binding, right.assignment.binding, platform)
  )
}

/**
 * A global command takes its keys from the whole system, so it contends with every other. Commands
 * of the page contend only in the same region: an inner one is asked before an outer one.
 */
function contendForKeys(left: SivoScopedAssignment, right: SivoScopedAssignment): boolean {
  if (left.scope === "global" || right.scope === "global") return true
  return left.boundary?.id === right.boundary?.id
}
