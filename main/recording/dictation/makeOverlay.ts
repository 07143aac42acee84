/*
 * Keeps a small window in step with the latest dictation snapshot. `apply` stores the snapshot and
 * either starts a delayed hide or places the window near the pointer and shows it. Both of these
 * finish later, so they look at `latest` again before they act. Sound comes in from the window's
 * page over a channel and is passed to `saveSound`. When the page dies too often within a few
 * minutes, the overlay closes itself and says so.
 */
import type { App, ChannelEvent, Page, Rectangle } from "#desktop-shell"
import {
  type DictatedSound,
  DictationChannels,
  type DictationSnapshot,
  isIdle
} from "#shared/desktop/dictation/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { SmallWindow } from "../../desktop/shell/index.ts"

/** Room for what opens above the pill. The window is cut to what its page draws. */
const size = { width: 520, height: 360 }
const EDGE_DISTANCE = 24
/** The page takes its leave meanwhile. */
const EXIT_ANIMATION_MS = 200
/**
 * With `MAX_RECOVERIES`: five crashes within five minutes are recovered from, a sixth in that time
 * is the end.
 */
const RECOVERY_WINDOW_MS = 5 * 60_000
const MAX_RECOVERIES = 5

const log = getLogger("dictation")

export interface OverlayOptions {
  readonly app: Pick<App, "channels" | "cursorPosition" | "displayNearest" | "openWindow">
  /** Opens it some time after that. */
  readonly after: Promise<unknown>
  readonly saveSound: (sound: DictatedSound) => Promise<void>
  readonly onPageGone: () => void
  /** It has stopped so often that it stays down. */
  readonly onGivenUp: () => void
}

export interface Overlay {
  readonly apply: (snapshot: DictationSnapshot) => void
  readonly isPage: (page: Page) => boolean
  readonly close: () => void
}

/** The small window that listens while people dictate. */
export function makeOverlay(options: OverlayOptions): Overlay {
  const { app, after, saveSound, onPageGone, onGivenUp } = options
  const window = new SmallWindow({
    app,
    after,
    size,
    page: "dictation",
    title: "Dictation",
    bridge: "dictation"
  })
  let latest: DictationSnapshot | null = null
  let isActive = false
  let hiding: NodeJS.Timeout | undefined
  let recoveries: readonly number[] = []

  /** Where the user looks. */
  const moveToCursor = async (): Promise<void> => {
    // The answer takes a moment, in which the overlay may have been told to hide. That is why
    // `latest` is checked before `show`.
    const cursor = await app.cursorPosition()
    window.setBounds(placeAtBottom(app.displayNearest(cursor ?? { x: 0, y: 0 }).workArea))
    if (latest?.isVisible) window.show()
  }

  // `hiding` has to be cleared here, or `apply` would take the finished timer for a running one
  // and never hide the window again.
  const hide = (): void => {
    hiding = undefined
    if (!latest?.isVisible) window.hide()
  }

  const close = (): void => {
    clearTimeout(hiding)
    // Assigned further down, so `close` must not run before `makeOverlay` has got there.
    stopListening()
    window.close()
  }

  window.on("died", () => {
    log.error("The dictation overlay renderer stopped")
    onPageGone()
    const now = Date.now()
    // Only recoveries of the last five minutes count, so rare crashes never add up.
    recoveries = recoveries.filter((time) => now - time < RECOVERY_WINDOW_MS)
    if (recoveries.length < MAX_RECOVERIES) {
      recoveries = [...recoveries, now]
      return
    }
    log.error("The dictation overlay keeps crashing, not recreated")
    close()
    onGivenUp()
  })

  const stopListening = app.channels.handle(
    DictationChannels.SAVE_SOUND,
    async (event: ChannelEvent, sound) => {
      if (!window.isFromPage(event)) throw new Error("Only the overlay hands over dictated sound")
      await saveSound(sound as DictatedSound)
    }
  )

  return {
    close,
    isPage: (page) => page === window.window?.page,
    apply(snapshot) {
      latest = snapshot
      if (!snapshot.isVisible) {
        isActive = false
        // Further hidden snapshots keep the running timer. Otherwise each would put off the
        // hiding.
        hiding ??= setTimeout(hide, EXIT_ANIMATION_MS)
        return
      }
      clearTimeout(hiding)
      hiding = undefined
      const wasActive = isActive
      isActive = !isIdle(snapshot.surface)
      // Moves only when it appears or when a dictation begins. Later snapshots of the same
      // dictation leave it in place, even if the pointer has gone to another display.
      if (!window.isVisible || (isActive && !wasActive)) void moveToCursor()
    }
  }
}

/**
 * Centred at the bottom of the work area. One at 0, 0 of 1920 by 1080 gives x = (1920 - 520) / 2 =
 * 700 and y = 1080 - 24 - 360 = 696.
 */
const placeAtBottom = ({ x, y, width, height }: Rectangle): Rectangle => ({
  ...size,
  x: Math.round(x + (width - size.width) / 2),
  y: y + height - EDGE_DISTANCE - size.height
})
