import { ShellError } from "#desktop-shell"
import { captureEvent, getLogger } from "../../telemetry/index.ts"
import { appState } from "../lifecycle/AppState.ts"
import { translate, type MessageKey } from "../texts/translate.ts"
import { reportStartupFailure } from "./reportStartupFailure.ts"

const logger = getLogger("start-up")

/** Where the shell's own words do not know what the app is called or how it is started. */
const sentences: Partial<Record<ShellError["reason"], MessageKey>> = {
  "no-browser": "startFailure.noBrowser",
  "no-display": "startFailure.noDisplay",
  "disk-full": "startFailure.diskFull"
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
  if (code === "ENOSPC") return translate("startFailure.diskFull")
  // The system's own words name the file that is in the way, such as one that belongs to another user.
  if (path !== undefined) return message
  if (!(error instanceof ShellError)) return error
  const key = sentences[error.reason]
  return key ? translate(key) : error.message
}
