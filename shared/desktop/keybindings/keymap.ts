/*
 * Turns a catalogue of commands and the user's preferences into the keys in force, or into a
 * verdict on those preferences. Both ways start alike: assignments are resolved for one
 * environment and platform, then defaults whose keys are taken are set aside, and the later steps
 * see only what is left. Resolving groups these keys by command and reports no conflicts, while
 * validating returns either all issues found or the accepted assignments. Nothing is kept between
 * calls.
 */
import {
  findBindingConflicts,
  findBoundaryShadows,
  suppressShadowedDefaults,
  type SivoBindingConflict,
  type SivoBoundaryShadow,
  type SivoSuppressedDefault
} from "./conflicts.ts"
import type { SivoKeyCombo } from "./keyCombo.ts"
import {
  resolveAssignments,
  resolveSivoKeybinding,
  type SivoKeybindingAssignment,
  type SivoKeybindingCatalogue,
  type SivoKeybindingContext,
  type SivoScopedAssignment,
  type SivoShortcutPreferences
} from "./resolveKeybinding.ts"
import { validateAssignments, type SivoUnusableBinding } from "./validateAssignments.ts"

/** The keys in force, as the main process hands them to pages and menus. */
export interface SivoKeymap extends SivoKeybindingContext {
  /** By command id. Empty for a command without keys, absent for one that does not exist here. */
  readonly bindings: Readonly<Record<string, readonly SivoKeyCombo[]>>
  /**
   * Defaults that are not in `bindings` because other commands took their keys.
   */
  readonly suppressedDefaults: readonly SivoSuppressedDefault[]
  readonly boundaryShadows: readonly SivoBoundaryShadow[]
}

export type SivoKeybindingPolicy =
  | {
      readonly valid: false
      readonly issues: readonly (SivoUnusableBinding | SivoBindingConflict)[]
    }
  | {
      readonly valid: true
      readonly assignments: readonly SivoKeybindingAssignment[]
      readonly suppressedDefaults: readonly SivoSuppressedDefault[]
      readonly boundaryShadows: readonly SivoBoundaryShadow[]
    }

export function resolveSivoKeymap(
  commands: SivoKeybindingCatalogue,
  preferences: SivoShortcutPreferences,
  context: SivoKeybindingContext
): SivoKeymap {
  const assignments = resolveAssignments(commands, preferences, context)
  const { inForce, suppressedDefaults } = suppressShadowedDefaults(assignments, context.platform)
  const bindings: Record<string, SivoKeyCombo[]> = {}
  // Lists are created before any key is added, so an available command that ends up without keys
  // has an empty list and is not mistaken for an absent one.
  for (const [commandId, command] of commands) {
    if (resolveSivoKeybinding(command, context).available) bindings[commandId] = []
  }
  for (const { assignment } of inForce) bindings[assignment.commandId]?.push(assignment.binding)
  return {
    environment: context.environment,
    platform: context.platform,
    bindings,
    suppressedDefaults,
    boundaryShadows: findBoundaryShadows(inForce, context.platform)
  }
}

/** Checks preferences before they are saved. */
export function validateSivoKeybindingPolicy(
  commands: SivoKeybindingCatalogue,
  preferences: SivoShortcutPreferences,
  context: SivoKeybindingContext
): SivoKeybindingPolicy {
  const assignments = resolveAssignments(commands, preferences, context)
  const { inForce, suppressedDefaults } = suppressShadowedDefaults(assignments, context.platform)
  // Runs on what is left after suppression, so a default that gave way to the user's choice does
  // not count as a conflict.
  const issues = [
    ...validateAssignments(inForce, applicationDefaultAssignments(commands, context), context),
    ...findBindingConflicts(inForce, context.platform)
  ]
  if (issues.length > 0) return { valid: false, issues }
  return {
    valid: true,
    assignments: inForce.map(({ assignment }) => assignment),
    suppressedDefaults,
    boundaryShadows: findBoundaryShadows(inForce, context.platform)
  }
}

function applicationDefaultAssignments(
  commands: SivoKeybindingCatalogue,
  context: SivoKeybindingContext
): SivoScopedAssignment[] {
  // Without preferences each command falls back to its defaults. The validator gets these beside
  // the assignments in force.
  return resolveAssignments(commands, {}, context)
}
