import { guardFocus } from "./guardFocus.ts"
import { followClicks } from "./guestClicks.ts"

/** No page in a frame says more in a second, not even while a slider is dragged in it. */
const MAX_MESSAGES_PER_SECOND = 500

export interface FrameListener {
  readonly frame: HTMLIFrameElement
  /** Of the page in the frame. Nobody else is heard. */
  readonly origin: string
  readonly onMessage: (data: unknown) => void
  /** The frame says more than the page can take, or fights for the focus. */
  readonly onFlood: () => void
}

/**
 * Hears what the page in a frame says, and leaves it no focus that nobody gave it, until the returned
 * function is called.
 */
export function listenToFrame({ frame, origin, onMessage, onFlood }: FrameListener): () => void {
  const closed = new AbortController()
  guardFocus(frame, onFlood, closed.signal)
  followClicks(frame, closed.signal)
  let second = 0
  let count = 0
  addEventListener(
    "message",
    (event) => {
      const { contentWindow } = frame
      // Whatever the frame has opened can speak to the page too: that counts, but nobody listens.
      if (!isFromBelow(event.source, contentWindow)) return
      const now = Math.floor(event.timeStamp / 1000)
      count = now === second ? count + 1 : 1
      second = now
      if (count > MAX_MESSAGES_PER_SECOND) onFlood()
      else if (event.source === contentWindow && event.origin === origin) onMessage(event.data)
    },
    { signal: closed.signal }
  )
  return () => closed.abort()
}

/** Of a frame that has gone nobody can tell where it was: a page that makes many must not get away with it. */
function isFromBelow(source: MessageEventSource | null, page: Window | null): boolean {
  if (source === null) return true
  if (!("parent" in source)) return false
  let place: Window | null = source
  while (place && place !== page && place !== place.parent) place = place.parent
  return place === null || place === page
}
