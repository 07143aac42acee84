import type { ColdStart } from "#shared/desktop/telemetry/ColdStart.ts"

let webViewLoaded: number | null = null
let windowShown: number | null = null
let isTaken = false

/** When the moments of this start came. Only the first of each counts. */
export const startupTimeline = {
  markWebViewLoaded(): void {
    webViewLoaded ??= Math.round(performance.now())
  },
  markWindowShown(): void {
    windowShown ??= Math.round(performance.now())
  },
  /** Belongs to whatever is told of the start. */
  launchContext: () => ({ web_view_loaded_ms: webViewLoaded, window_shown_ms: windowShown }),
  /** The record, once: a page that loads again is no cold start. */
  takeColdStart(): ColdStart | null {
    if (isTaken) return null
    isTaken = true
    return { webViewLoaded, windowShown }
  }
}
