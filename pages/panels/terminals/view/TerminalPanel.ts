import type { PrefillRejection, TerminalReplay } from "#shared/desktop/modules/index.ts"
import type { KeymapHandlers } from "../keys/registerKeymap.ts"
import type { TerminalRequest } from "./TerminalClient.ts"

/** What a tab does for the terminal that it shows. */
export interface TerminalPanel extends Pick<
  KeymapHandlers,
  "markShortcutPassThrough" | "runApplicationCommand" | "run"
> {
  /** What people who don't see the terminal hear. */
  readonly inputLabel: string
  /** What the tab was opened with. Read when the shell starts. */
  readonly request: () => TerminalRequest
  readonly onJoined: (replay: TerminalReplay) => void
  readonly onFailed: (error: unknown) => void
  /** `wasUsed`: somebody has typed there, and may have ended it. */
  readonly onExit: (wasUsed: boolean) => void
  /** What the link under the pointer opens; null without one. */
  readonly onLinkHover: (target: string | null) => void
  readonly onPrefillRejected: (rejection: PrefillRejection) => void
  readonly openUri: (url: string) => void
  /** Gives the function that closes the menu. */
  readonly openMenu: (at: { readonly x: number; readonly y: number }) => () => void
  /** Each line of the text would run as a command. */
  readonly askToRunLines: (text: string, goOn: () => void) => void
}
