/*
 * Turns a command's definition and the user's preference into the bindings that hold in one
 * environment on one platform. Availability is decided first, then the preference, then the
 * defaults, and the list that wins is rewritten with the platform's own modifiers. The pass over a
 * catalogue resolves each command this way and flattens the results into single assignments, which
 * carry scope and boundary with them.
 */
import type { SivoEnvironment, SivoKeybinding, SivoKeybindingBoundary } from "./keybinding.ts"
import type { SivoKeyCombo } from "./keyCombo.ts"
import { hostModifiers, type SivoPlatform } from "./modifiers.ts"

export interface SivoKeybindingContext {
  readonly environment: SivoEnvironment
  readonly platform: SivoPlatform
}

/** What the user made of a command's keys. */
export type SivoShortcutPreference =
  | { readonly state: "inherited" }
  /** `bindings` are the user's own from before the shortcut was switched off. */
  | { readonly state: "unbound"; readonly bindings?: readonly SivoKeyCombo[] }
  | { readonly state: "custom"; readonly bindings: readonly SivoKeyCombo[] }

/** Preferences by command id. */
export type SivoShortcutPreferences = Readonly<Record<string, SivoShortcutPreference | undefined>>

/** Definitions by command id, in the order of their catalogue. */
export type SivoKeybindingCatalogue = ReadonlyMap<string, SivoKeybinding>

export interface SivoResolvedKeybinding {
  /**
   * True with no bindings is possible: the command exists here, but it is switched off or has no
   * keys.
   */
  readonly available: boolean
  readonly bindings: readonly SivoKeyCombo[]
}

/** One binding of one command. */
export interface SivoKeybindingAssignment {
  readonly commandId: string
  /**
   * Counts from 0 within the command's resolved list, not within the catalogue.
   */
  readonly bindingIndex: number
  readonly binding: SivoKeyCombo
  readonly source: "custom" | "inherited"
}

export interface SivoScopedAssignment {
  readonly assignment: SivoKeybindingAssignment
  readonly scope: SivoKeybinding["scope"]
  readonly boundary: SivoKeybindingBoundary | undefined
}

/** The bindings of a command. Only the desktop app knows preferences. */
export function resolveSivoKeybinding(
  command: SivoKeybinding,
  { environment, platform }: SivoKeybindingContext,
  preference?: SivoShortcutPreference
): SivoResolvedKeybinding {
  const available = command.availability.some(
    (place) => place.environment === environment && place.platforms.includes(platform)
  )
  if (!available) return { available, bindings: [] }

  // Outside the desktop app a preference is dropped, so even a command that is switched off gets
  // its defaults there.
  const ownPreference = environment === "desktop" ? preference : undefined
  if (ownPreference?.state === "unbound") return { available, bindings: [] }

  // Defaults of an environment replace the general ones whole: if they have no list for the
  // platform, their own `bindings` count, not the general list of that platform.
  const defaults = command.defaults.environments?.[environment] ?? command.defaults
  const bindings =
    ownPreference?.state === "custom"
      ? ownPreference.bindings
      : (defaults.platforms?.[platform] ?? defaults.bindings)
  return { available, bindings: bindings.map((binding) => onPlatform(binding, platform)) }
}

function onPlatform(binding: SivoKeyCombo, platform: SivoPlatform): SivoKeyCombo {
  if (binding.type === "modifier") return { ...binding }
  // "mod" and "ctrl" together become a single "ctrl" on Windows.
  return { ...binding, modifiers: hostModifiers(binding.modifiers, platform) }
}

/** Every binding of a catalogue, in its order. */
export function resolveAssignments(
  commands: SivoKeybindingCatalogue,
  preferences: SivoShortcutPreferences,
  context: SivoKeybindingContext
): SivoScopedAssignment[] {
  return [...commands].flatMap(([commandId, command]) => {
    const preference = preferences[commandId]
    // Has to follow the same desktop rule as the resolution, or defaults on the web would be
    // marked as custom.
    const isCustom = context.environment === "desktop" && preference?.state === "custom"
    const { bindings } = resolveSivoKeybinding(command, context, preference)
    return bindings.map((binding, bindingIndex) => ({
      assignment: {
        commandId,
        bindingIndex,
        binding,
        source: isCustom ? ("custom" as const) : ("inherited" as const)
      },
      scope: command.scope,
      boundary: command.boundary
    }))
  })
}
