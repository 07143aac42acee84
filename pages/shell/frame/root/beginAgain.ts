/** For the page that comes next: when this one began again, in milliseconds since 1970. */
const lastTimeKey = "began-again"
const delayMs = 1000
/** A page that fails each time must not flicker. */
const restMs = 10_000

/**
 * An error has taken everything off the screen, such as a script that did not come: the browser calls off
 * what still loads when somebody goes back.
 */
export function beginAgain(error: unknown): void {
  reportError(error)
  const now = Date.now()
  const lastTime = Number(sessionStorage.getItem(lastTimeKey))
  const time = Math.max(now + delayMs, lastTime + restMs)
  sessionStorage.setItem(lastTimeKey, String(time))
  setTimeout(() => location.reload(), time - now)
}
