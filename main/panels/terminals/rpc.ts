/*
 * Answers the terminal requests of the desktop's panes by passing them to the terminal service,
 * the clipboard and the shell lookup. Calls that may be refused go through two helpers, which let
 * a TerminalError reach the caller as a typed failure and turn anything else into a defect. The
 * remaining calls have no typed failure, so a rejected promise there is a defect too.
 */
import { Effect } from "effect"
import { TerminalError, TerminalRpcs } from "#shared/desktop/modules/index.ts"
import { resolveDefaultShell, type Environment } from "../../work/login-shell/index.ts"
import { ClipboardImageRefused, type TerminalClipboard } from "./clipboard/makeTerminalClipboard.ts"
import { findTerminalShells } from "./shells/findTerminalShells.ts"
import { resolveTerminalShell } from "./shells/resolveTerminalShell.ts"
import { prefillRejections, terminalOutput } from "./terminalOutput.ts"
import type { TerminalService } from "./TerminalService.ts"

export interface TerminalHost {
  readonly terminals: TerminalService
  readonly clipboard: TerminalClipboard
  readonly environment: () => Promise<Environment>
}

export const terminalRpcs = ({ terminals, clipboard, environment }: TerminalHost) => {
  // Asked for anew on each call, so nothing is kept from an earlier answer.
  const surroundings = async () => ({ env: await environment(), platform: process.platform })
  return TerminalRpcs.toLayer({
    Open: (request) => attemptLater(() => terminals.open(request)),
    Output: ({ instanceId }) => terminalOutput(terminals, instanceId),
    PrefillRejected: ({ instanceId }) => prefillRejections(terminals, instanceId),
    // The pane's receipt for output up to this number; a shell paused for printing too fast can go
    // on after it.
    Drawn: ({ instanceId, seq }) => Effect.sync(() => terminals.drawn(instanceId, seq)),
    Write: ({ instanceId, data, kind }) => attempt(() => terminals.write(instanceId, data, kind)),
    Resize: ({ instanceId, cols, rows }) => attempt(() => terminals.resize(instanceId, cols, rows)),
    // Without a delay given, it is zero.
    Close: ({ instanceId, afterMs = 0 }) =>
      Effect.promise(() => terminals.closeAfter(instanceId, afterMs)),
    KeepOpen: ({ instanceId }) => Effect.sync(() => terminals.keepOpen(instanceId)),
    WriteClipboardImage: ({ bytes, mime }) =>
      attemptLater(async () => {
        try {
          return await clipboard.write(bytes, mime)
        } catch (error) {
          // The clipboard's own refusals keep their code; any other error becomes "write_failed",
          // so nothing from here ends as a defect.
          const code = error instanceof ClipboardImageRefused ? error.code : "write_failed"
          throw new TerminalError({ code })
        }
      }),
    Shells: () =>
      Effect.promise(async () => findTerminalShells(resolveDefaultShell(), await surroundings())),
    ShellProblem: ({ shell }) =>
      Effect.promise(async () => {
        const resolution = await resolveTerminalShell(shell, await surroundings())
        // Null means that the shell was found.
        return resolution.type === "found" ? null : resolution.problem
      })
  })
}

/**
 * The error is passed on unchanged, because the next step tells refusals from faults by its class.
 */
const attempt = <Value>(work: () => Value): Effect.Effect<Value, TerminalError> =>
  Effect.try({ try: work, catch: (error) => error }).pipe(Effect.catch(refuseOrBreak))

/**
 * The same for work that gives a promise; a throw before the promise exists is caught as well.
 */
const attemptLater = <Value>(work: () => Promise<Value>): Effect.Effect<Value, TerminalError> =>
  Effect.tryPromise({ try: work, catch: (error) => error }).pipe(Effect.catch(refuseOrBreak))

/** All other failures are faults of ours. */
const refuseOrBreak = (error: unknown): Effect.Effect<never, TerminalError> =>
  error instanceof TerminalError ? Effect.fail(error) : Effect.die(error)
