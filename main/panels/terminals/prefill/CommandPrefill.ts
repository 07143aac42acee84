import type { PrefillRejection } from "#shared/desktop/modules/index.ts"

/** Puts a command at a shell's first prompt, and leaves it to the user to run it. */
export interface CommandPrefill {
  readonly readOutput: (output: string) => void
  /** All others have read the same output. */
  readonly afterOutput: () => void
  readonly cancel: () => void
}

export interface PrefillOptions {
  /** As it was asked for. */
  readonly command: string
  /** Types into the shell. */
  readonly type: (keys: string) => void
  readonly onRejected: (rejection: PrefillRejection) => void
}

/** A profile may load a lot before the first prompt. */
export const PREFILL_TIMEOUT_MS = 15_000

/** What stays of a command at a prompt: nothing in it may run it or press a key. */
export const normalizePrefill = (command: string): string =>
  command
    .replaceAll(/\r\n?/g, "\n")
    .replaceAll(/[^\P{Cc}\n\t]/gu, "")
    .replace(/\n+$/, "")
