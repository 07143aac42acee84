import type { RecordedKeys } from "#shared/desktop/keybindings/rpc.ts"

/** How the keys of a shortcut stand with the system. */
export type KeysState = "pending" | "bound" | "refused"

/** One way in which a system lets the app have keys everywhere. It works at once and answers later. */
export interface ShortcutRegistrar {
  readonly registerUnsafe: (id: string, accelerator: string) => void
  /** All shortcuts of the command. */
  readonly unregisterUnsafe: (id: string) => void
  readonly stateOf: (id: string, accelerator: string) => KeysState
  /** Whether it hears when the keys of a chord go up. */
  readonly holdsChords: boolean
  /** Hears what the user presses for a shortcut, where it hears all keys. Gives what ends it. */
  readonly recordKeys?: (record: (keys: RecordedKeys) => void) => () => void
}

export interface ShortcutEvent {
  /** "Interrupted": another key joined modifiers that were held alone. */
  readonly _tag: "Pressed" | "Released" | "Interrupted"
  /** Of the command. */
  readonly id: string
  /** How long the keys were down, where the desktop tells: a busy app hears of both moments late. */
  readonly heldMs?: number | undefined
}

/** What a registrar tells. */
export interface RegistrarEvents {
  readonly publish: (event: ShortcutEvent) => void
  /** The state of some keys is another one. */
  readonly onChange: () => void
}
