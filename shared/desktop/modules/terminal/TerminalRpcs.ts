import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

/** One shell, which outlives the pages that show it. */
const terminal = { instanceId: Schema.String }

/** In cells. */
const size = { cols: Schema.Int, rows: Schema.Int }

/** What a shell asks the emulator for, in its output. */
const TerminalResponse = Schema.Literals(["device-status", "cursor-position"])

const TerminalOutputEvent = Schema.Struct({
  data: Schema.String,
  /** The shell has ended; the last event. */
  exited: Schema.Boolean,
  /** Counts the events of a terminal from 0. */
  seq: Schema.Int
})
export type TerminalOutputEvent = typeof TerminalOutputEvent.Type

const PrefillRejection = Schema.Struct({
  command: Schema.String,
  reason: Schema.Literals(["timed-out", "bracketed-paste-unsupported"])
})
export type PrefillRejection = typeof PrefillRejection.Type

const TerminalReplay = Schema.Struct({
  /** The newest output, oldest first. An emulator draws it before all else. */
  chunks: Schema.Array(TerminalOutputEvent),
  cwd: Schema.String,
  /** The session's folder was missing, and the shell began in the user's own. */
  missingFolder: Schema.optionalKey(Schema.String),
  /** Output from here on comes over the subscription. */
  nextSeq: Schema.Int,
  /** Only these of the emulator's answers may reach the shell: all older ones were given long ago. */
  pendingResponseRequests: Schema.Array(TerminalResponse),
  /** Told once. */
  prefillRejected: Schema.optionalKey(PrefillRejection),
  running: Schema.Boolean
})
export type TerminalReplay = typeof TerminalReplay.Type

const TerminalOutputItem = Schema.Union([
  /** The first item: from now on nothing is missed, and the replay can be asked for. */
  Schema.Struct({ snapshot: Schema.Null }),
  Schema.Struct({ event: Schema.Struct({ sequence: Schema.Int, event: TerminalOutputEvent }) })
])
export type TerminalOutputItem = typeof TerminalOutputItem.Type

const TerminalShellProblem = Schema.Literals(["not-absolute", "not-executable", "not-found"])
export type TerminalShellProblem = typeof TerminalShellProblem.Type

/** The terminal did not open, or is not there any more. */
export class TerminalError extends Schema.TaggedError<TerminalError>()("TerminalError", {
  code: Schema.Literals([
    "session_unavailable",
    "shell_unavailable",
    "start_failed",
    "not_running",
    "image_too_large",
    "image_unsupported",
    "write_failed"
  ]),
  /** Why the chosen shell cannot be used. */
  problem: Schema.optionalKey(TerminalShellProblem)
}) {}

/** Shells in the session's folder. */
export class TerminalRpcs extends RpcGroup.make(
  /** Starts the shell, or gives what the running one has printed so far. */
  Rpc.make("Open", {
    payload: {
      ...terminal,
      ...size,
      /** Another than that of the settings. */
      shell: Schema.optionalKey(Schema.String),
      /** Put at the first prompt, but not run. */
      prefill: Schema.optionalKey(Schema.String),
      /** Somebody has opened a closed terminal again: a new shell starts in place of the one that ended. */
      again: Schema.optionalKey(Schema.Boolean)
    },
    success: TerminalReplay,
    error: TerminalError
  }),
  Rpc.make("Output", { payload: terminal, success: TerminalOutputItem, stream: true }),
  /**
   * All output up to here is on the screen. The shell pauses while too much waits, so a pane says it after
   * each `DRAWN_STEP_CHARS`.
   */
  Rpc.make("Drawn", { payload: { ...terminal, seq: Schema.Int } }),
  /** A command that did not get to its prompt while the pane is open. Before, the replay tells. */
  Rpc.make("PrefillRejected", { payload: terminal, success: PrefillRejection, stream: true }),
  Rpc.make("Write", {
    payload: {
      ...terminal,
      data: Schema.String,
      /** "response": the emulator answers the shell; nobody has typed it. */
      kind: Schema.Literals(["input", "response"])
    },
    error: TerminalError
  }),
  Rpc.make("Resize", { payload: { ...terminal, ...size }, error: TerminalError }),
  /** Ends the shell and all that it has started: at once, or unless `KeepOpen` comes in time. */
  Rpc.make("Close", { payload: { ...terminal, afterMs: Schema.optionalKey(Schema.Int) } }),
  /** The tab is back. */
  Rpc.make("KeepOpen", { payload: terminal }),
  /** Keeps a pasted picture for the session, and gives its absolute path. */
  Rpc.make("WriteClipboardImage", {
    payload: { bytes: Schema.Uint8Array, mime: Schema.String },
    success: Schema.String,
    error: TerminalError
  }),
  /** Absolute paths, the user's own shell first. */
  Rpc.make("Shells", { success: Schema.Array(Schema.String) }),
  /** Why a shell cannot be used; null when it can. */
  Rpc.make("ShellProblem", {
    payload: { shell: Schema.String },
    success: Schema.NullOr(TerminalShellProblem)
  })
) {}

/** Larger pictures are refused, by the page and by the host. */
export const MAX_CLIPBOARD_IMAGE_BYTES = 20 * 1024 * 1024
