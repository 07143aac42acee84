import { BracketedPasteModeTracker } from "../output/BracketedPasteModeTracker.ts"
import {
  normalizePrefill,
  PREFILL_TIMEOUT_MS,
  type CommandPrefill,
  type PrefillOptions
} from "./CommandPrefill.ts"

const PASTE_START = "\u001B[200~"
const PASTE_END = "\u001B[201~"

/** Pastes the command once the shell takes pasted text as text. Without that, it would run. */
export function startPastePrefill({ command, type, onRejected }: PrefillOptions): CommandPrefill {
  const tracker = new BracketedPasteModeTracker()
  let isReady = false
  let isOver = false
  const cancel = (): void => {
    isOver = true
    clearTimeout(timer)
  }
  const timer = setTimeout(() => {
    cancel()
    onRejected({ command, reason: "timed-out" })
  }, PREFILL_TIMEOUT_MS)
  return {
    readOutput(output) {
      isReady = tracker.read(output) ?? isReady
    },
    afterOutput() {
      if (!isReady || isOver) return
      cancel()
      // As emulators do: a line feed would be another key.
      type(PASTE_START + normalizePrefill(command).replaceAll("\n", "\r") + PASTE_END)
    },
    cancel
  }
}
