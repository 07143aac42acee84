import type { SivoKeyCombo } from "./keyCombo.ts"
import { SIVO_KEYBINDING_PLATFORMS, type SivoPlatform } from "./modifiers.ts"

/** The desktop app, or the same pages in a browser. */
export type SivoEnvironment = "desktop" | "web"

/** One command: what it is called, where it exists and which keys it has until the user says otherwise. */
export interface SivoKeybinding {
  readonly id: string
  /** A translation key. */
  readonly label: string
  /** The group under which settings and command palette list the command. */
  readonly category: SivoKeybindingCategory
  /** A global command works while another program has the focus. */
  readonly scope: "application" | "global"
  /** The region of the page in which the command works; everywhere without one. */
  readonly boundary?: SivoKeybindingBoundary
  readonly availability: readonly SivoAvailability[]
  readonly defaults: SivoDefaultBindings & {
    /** Takes the place of all other defaults in an environment. */
    readonly environments?: Readonly<Partial<Record<SivoEnvironment, SivoDefaultBindings>>>
  }
  readonly hiddenFromPalette?: boolean
  /** The command leaves an open dialog as it is. All others ask it to close first. */
  readonly keepsDialogs?: boolean
  /** The command runs again and again while its keys are held. */
  readonly repeatWhileHeld?: boolean
}

export type SivoKeybindingCategory = "actions" | "chats" | "modes" | "session" | "settings" | "view"

export interface SivoAvailability {
  readonly environment: SivoEnvironment
  readonly platforms: readonly SivoPlatform[]
}

export interface SivoDefaultBindings {
  readonly bindings: readonly SivoKeyCombo[]
  /** Takes the place of `bindings` on a platform. */
  readonly platforms?: Readonly<Partial<Record<SivoPlatform, readonly SivoKeyCombo[]>>>
}

/** A region of the page with keys of its own, such as a terminal. */
export interface SivoKeybindingBoundary {
  readonly id: string
  /** A translation key. */
  readonly label: string
  /** An opaque region keeps all keys but those of the allowed commands. */
  readonly keys: { readonly type: "opaque"; readonly allowedCommands: readonly SivoKeybinding[] }
  /** While one region of this kind has the focus, the commands of the others are silent. */
  readonly exclusive?: boolean
}

export const DESKTOP_ONLY: readonly SivoAvailability[] = [
  { environment: "desktop", platforms: SIVO_KEYBINDING_PLATFORMS }
]
export const DESKTOP_AND_WEB: readonly SivoAvailability[] = [
  ...DESKTOP_ONLY,
  { environment: "web", platforms: SIVO_KEYBINDING_PLATFORMS }
]

export function defineSivoKeybinding(keybinding: SivoKeybinding): SivoKeybinding {
  return keybinding
}

export function defineSivoKeybindingBoundary(
  boundary: SivoKeybindingBoundary
): SivoKeybindingBoundary {
  return boundary
}
