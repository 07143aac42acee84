import type { PrefillRejection, TerminalOutputEvent } from "#shared/desktop/modules/index.ts"
import type { TerminalResponse } from "#shared/desktop/terminal/index.ts"
import { LostModes } from "./output/LostModes.ts"
import { OutputWindow } from "./output/OutputWindow.ts"
import { ShellIntegration } from "./output/ShellIntegration.ts"
import { TerminalResponseRequestTracker } from "./output/TerminalResponseRequestTracker.ts"
import type { CommandPrefill } from "./prefill/CommandPrefill.ts"
import type { Pty } from "./pty.ts"

/** One shell and what its pane needs to know of it. */
export interface TerminalEntry {
  readonly instanceId: string
  readonly pty: Pty
  status: "running" | "exited"
  cwd: string
  /** Where it should have begun. */
  readonly missingFolder: string | undefined
  /** The newest output, oldest first. */
  readonly chunks: TerminalOutputEvent[]
  /** In `chunks`. */
  chars: number
  nextSeq: number
  readonly lostModes: LostModes
  hasLostOutput: boolean
  readonly window: OutputWindow
  readonly responseRequestTracker: TerminalResponseRequestTracker
  /** What the shell has asked and the emulator has not answered yet. */
  readonly pendingResponseRequests: TerminalResponse[]
  /** Typed meanwhile: the shell would take it for a part of the answer. */
  readonly pendingInput: string[]
  holdTimer: NodeJS.Timeout | undefined
  redrawTimer: NodeJS.Timeout | undefined
  /** Runs while a closed tab may still come back. */
  closeTimer: NodeJS.Timeout | undefined
  prefill: CommandPrefill | null
  pendingPrefillRejection: PrefillRejection | null
  readonly shellIntegration: ShellIntegration
}

export const makeTerminalEntry = (
  start: Pick<TerminalEntry, "instanceId" | "pty" | "cwd" | "missingFolder">
): TerminalEntry => ({
  ...start,
  status: "running",
  chunks: [],
  chars: 0,
  nextSeq: 0,
  lostModes: new LostModes(),
  hasLostOutput: false,
  window: new OutputWindow(start.pty),
  responseRequestTracker: new TerminalResponseRequestTracker(),
  pendingResponseRequests: [],
  pendingInput: [],
  holdTimer: undefined,
  redrawTimer: undefined,
  closeTimer: undefined,
  prefill: null,
  pendingPrefillRejection: null,
  shellIntegration: new ShellIntegration()
})
