import { useRef } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { track } from "../../../base/telemetry/index.ts"

/**
 * Tells which results people open. Those opened before the search for the typed text has run wait for it. Another
 * tab may have run it: `hasRun`.
 */
export function useOpenedResults(text: string, hasRun: boolean) {
  const waiting = useRef<{ readonly text: string; readonly positions: readonly number[] }>(null)
  return {
    searchRuns(ran: string) {
      if (waiting.current?.text === ran) tell(waiting.current.positions)
      waiting.current = null
    },
    resultOpens(position: number) {
      if (hasRun) {
        tell([position])
        return
      }
      const before = waiting.current?.text === text ? waiting.current.positions : []
      waiting.current = { text, positions: [...before, position] }
    }
  }
}

const tell = (positions: readonly number[]): void =>
  track(TrackingEventName.OSKA_FILES_SEARCH_RESULT_OPENED, { positions })
