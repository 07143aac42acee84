/** Long enough for a page that only works hard; short enough to help a user who waits. */
const askEveryMs = 5000

/**
 * Asks a page now and then whether it still works; tells when it has not answered by the next time,
 * and when it answers again. Gives the function that ends it.
 */
export function watchForHangs(
  ask: () => Promise<unknown>,
  tell: (isResponsive: boolean) => void
): () => void {
  let isAsked = false
  let isResponsive = true
  const hear = () => {
    isAsked = false
    if (!isResponsive) tell((isResponsive = true))
  }
  const check = () => {
    if (!isAsked) {
      isAsked = true
      // A page that has gone answers with an error; that is told elsewhere.
      ask().then(hear, hear)
    } else if (isResponsive) tell((isResponsive = false))
  }
  const timer = setInterval(check, askEveryMs).unref()
  return () => clearInterval(timer)
}
