import type { Events } from "./Events.ts"

/** Keys that reach the app while another program has the focus, in the way that the desktop offers. */
export type GlobalKeys = KeyGrabs | ShortcutPortal | KeyListener

/** The app takes single key combinations, such as "Ctrl+Alt+K", for itself. */
export interface KeyGrabs extends Events<{
  /** Whether the app has the keys now. It is told again when that changes. */
  resolved: [accelerator: string, isBound: boolean]
  pressed: [accelerator: string]
  /** With the time that the keys were down, however late the app hears of it. */
  released: [accelerator: string, heldMs: number]
}> {
  readonly kind: "grabs"
  register(accelerator: string): void
  unregister(accelerator: string): Promise<void>
}

export interface PortalShortcut {
  readonly id: string
  /** What it does, for the user to read. */
  readonly description: string
  /** The keys that the app proposes, such as "CTRL+ALT+k". The user may choose others. */
  readonly trigger?: string | undefined
}

/** The desktop watches the keys and asks the user which ones the app may have. */
export interface ShortcutPortal extends Events<{
  pressed: [id: string]
  /** With the time that the keys were down, where the desktop tells it. */
  released: [id: string, heldMs: number | undefined]
}> {
  readonly kind: "portal"
  /** Takes the place of what was bound before. Gives the ids of those that have keys now. */
  bind(shortcuts: readonly PortalShortcut[]): Promise<readonly string[]>
}

/** A key or mouse button that went down or up, by the listener's own names. */
export interface ListenerEvent {
  /** "UNKNOWN", or nothing, for a key without a name. */
  readonly name?: string
  readonly state: "DOWN" | "UP"
}

/**
 * The app hears every key of the system, so that it can tell a modifier held alone. Not here: only
 * native code can hear them.
 */
export interface KeyListener extends Events<{ key: [event: ListenerEvent] }> {
  readonly kind: "listener"
  /** False while the user has not permitted it. */
  start(): Promise<boolean>
}
