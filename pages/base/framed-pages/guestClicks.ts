/** For so long a browser takes a click for the reason of what a page does. */
const FRESH_MS = 5000
/** The page in the frame can be faster than the news of its click. */
const NEWS_MS = 100

const clicks = new WeakMap<HTMLIFrameElement, number>()

export function followClicks(frame: HTMLIFrameElement, signal: AbortSignal): void {
  frame.addEventListener("guestclick", () => clicks.set(frame, performance.now()), { signal })
}

/** Uses up a click in a frame: false where there was none, whatever was pressed elsewhere. */
export async function takeGuestClick(frame: HTMLIFrameElement): Promise<boolean> {
  const isClicked = (): boolean => (clicks.get(frame) ?? -Infinity) > performance.now() - FRESH_MS
  if (!isClicked()) {
    await new Promise((done) => {
      frame.addEventListener("guestclick", done, { once: true })
      setTimeout(done, NEWS_MS)
    })
  }
  const isOwn = isClicked()
  clicks.delete(frame)
  return isOwn
}
