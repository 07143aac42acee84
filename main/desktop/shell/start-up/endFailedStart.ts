import { ShellError } from "#desktop-shell"
import texts from "#shared/desktop/shell/en.json" with { type: "json" }
import { captureEvent, getLogger } from "../../../base/telemetry/index.ts"
import { appState } from "../lifecycle/AppState.ts"
import { reportStartupFailure } from "./reportStartupFailure.ts"

const logger = getLogger("start-up")

/** Always in English: the library that speaks other languages would hold up every start. */
const { noBrowser, noDisplay, diskFull, notAnswering } = texts.startFailure

/** Where the shell's own words do not know what the app is called or how it is started. */
const sentences: Partial<Record<ShellError["reason"], string>> = {
  "no-browser": noBrowser,
  "no-display": noDisplay,
  "disk-full": diskFull,
  "not-answering": notAnswering
}

/** Says in the terminal why no window came, and ends the app; a browser that runs ends with it. */
export function endFailedStart(error: unknown): void {
  const moment = { isQuitting: appState.isQuitting(), secondsSinceLaunch: process.uptime() }
  reportStartupFailure(error, moment, { logger, captureEvent })
  if (moment.isQuitting) return
  console.error(explain(error))
  process.exit(1)
}

/** What a person can do something about is one sentence; anything else is a fault of ours. */
function explain(error: unknown): unknown {
  const { code, path, message } = (error ?? {}) as Partial<NodeJS.ErrnoException>
  if (code === "ENOSPC") return diskFull
  // The system's own words name the file that is in the way, such as one that belongs to another user.
  if (path !== undefined) return message
  if (!(error instanceof ShellError)) return error
  return sentences[error.reason] ?? error.message
}
