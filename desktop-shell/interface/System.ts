import type { Events } from "./Events.ts"

export type ThemeName = "light" | "dark"

/** The system's look, language and keyboard, each with its changes. */
export interface Appearance extends Events<{
  theme: [ThemeName]
  locale: [string]
  "keyboard-layout": [KeyboardLayout]
}> {
  readonly theme: ThemeName
  /** "system" follows the system again. */
  setTheme(theme: ThemeName | "system"): void
  /** A language tag, such as "de-CH". */
  readonly locale: string
  readonly keyboardLayout: KeyboardLayout
}

/** Code of a key ("KeyQ") to the character that it types alone. */
export type KeyboardLayout = ReadonlyMap<string, string>

export interface Power extends Events<{ suspend: []; resume: [] }> {}

/** Seals texts with the key store of the user's system. */
export interface Secrets {
  isAvailable(): Promise<boolean>
  /** Fails with `NoKeychain` when the system has none: a secret never goes into a plain file. */
  seal(text: string): Promise<Uint8Array>
  open(sealed: Uint8Array): Promise<string>
}

export class NoKeychain extends Error {
  override readonly name = "NoKeychain"

  constructor(cause?: unknown) {
    super("No keychain can seal it", { cause })
  }
}

export interface ClipboardContent {
  readonly text?: string
  readonly html?: string
  readonly png?: Uint8Array
}

export interface Clipboard {
  read(): Promise<ClipboardContent>
  /** All formats at once, so that the pasting program can choose. */
  write(content: ClipboardContent): Promise<void>
}

export interface Links {
  /** Opens a web or mail address in the user's own program for it. */
  openExternal(url: string): Promise<void>
}

/** A process of the app that does heavy or risky work. */
export interface Helper extends Events<{
  spawn: []
  message: [unknown]
  /** The process died of its own fault; `type` names the signal or the exception. */
  error: [error: { readonly type: string; readonly location: string | null }]
  exit: [code: number]
}> {
  readonly pid: number | undefined
  post(message: unknown): void
  kill(): boolean
}

export interface HelperOptions {
  /** What the process list shows. */
  readonly name: string
  readonly env?: Readonly<Record<string, string | undefined>>
  readonly args?: readonly string[]
}
