/*
 * Turns the text that a sound helper prints into checked values. The output of a probe is judged
 * as a whole, while that of a running helper is cut into lines, each of which becomes an event or
 * a logged warning. Text that can't be parsed throws in neither case: it ends as an error message
 * or as null.
 */
import type { HelperEvent } from "#shared/desktop/recording/audioHelper.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { readLines } from "../readLines.ts"

const log = getLogger("recording")

/** What the helper can do on this machine. */
export interface ProbeResult {
  readonly available: boolean
  readonly error: string | null
}

export function parseProbeResult(output: string): ProbeResult {
  try {
    // Empty output counts as an empty record, so it ends as unavailable without an error.
    const probe: unknown = JSON.parse(output.trim() || "{}")
    if (!isRecord(probe)) return { available: false, error: "Invalid probe output" }
    const { ok, supportsSystemAudio, supportsNativeCapture, error } = probe
    return {
      available: ok === true && supportsSystemAudio === true && supportsNativeCapture === true,
      error: typeof error === "string" ? error : null
    }
  } catch {
    return { available: false, error: `Invalid probe output: ${output.slice(0, 200)}` }
  }
}

/** Takes the helper's events in pieces of any size. */
export const createEventLineReader = (
  onEvent: (event: HelperEvent) => void
): ((piece: string) => void) =>
  readLines((text) => {
    const line = text.trim()
    if (!line) return
    const event = parseHelperEvent(line)
    if (event) onEvent(event)
    else log.warn("[audio-streams] Non-JSON helper output", { line })
  })

export function parseHelperEvent(line: string): HelperEvent | null {
  try {
    const event: unknown = JSON.parse(line)
    if (!isRecord(event) || typeof event["type"] !== "string") return null
    // Only these fields pass, and only as strings: a numeric `code` is dropped, but its event
    // stays.
    const texts = ["code", "message", "device"].flatMap((name) =>
      typeof event[name] === "string" ? [[name, event[name]]] : []
    )
    return { type: event["type"], ...Object.fromEntries(texts) }
  } catch {
    return null
  }
}
