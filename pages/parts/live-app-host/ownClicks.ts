/** For so long the browser takes a click or a key for fresh; a little more, for slow clocks. */
const FRESH_MS = 5050

/**
 * The browser tells only that somebody has clicked or typed somewhere in the window, and an app can take the
 * focus by itself. So whatever the page has seen itself, or an app has used up, must be stale before
 * freshness means a click in the app.
 */
let lastKnownAt = 0

const noteInput = (): void => void (lastKnownAt = performance.now())

export function watchInput(): void {
  // Adding the same listener again changes nothing.
  for (const name of ["keydown", "mousedown", "pointerup", "touchend"]) {
    addEventListener(name, noteInput, { capture: true, passive: true })
  }
}

/**
 * Uses up the user's click in an app's frame: false where there was none. Soon after a click in the page it
 * takes up to five seconds to tell.
 */
export async function takeOwnClick(frame: HTMLIFrameElement): Promise<boolean> {
  const isFresh = () => document.activeElement === frame && navigator.userActivation.isActive
  while (isFresh()) {
    const waitMs = lastKnownAt + FRESH_MS - performance.now()
    if (waitMs <= 0) {
      noteInput()
      return true
    }
    await new Promise((done) => setTimeout(done, waitMs))
  }
  return false
}
