const askEveryMs = 2000
const patienceMs = 5000

/**
 * Asks a page now and then whether it still works; tells when it stops answering and when it
 * answers again. Gives the function that ends it.
 */
export function watchForHangs(
  ask: () => Promise<unknown>,
  tell: (isResponsive: boolean) => void
): () => void {
  let askedAt: number | null = null
  let isResponsive = true
  const hear = () => {
    askedAt = null
    if (!isResponsive) tell((isResponsive = true))
  }
  const check = () => {
    if (askedAt === null) {
      askedAt = performance.now()
      // A page that has gone answers with an error; that is told elsewhere.
      ask().then(hear, hear)
    } else if (isResponsive && performance.now() - askedAt > patienceMs) {
      tell((isResponsive = false))
    }
  }
  const timer = setInterval(check, askEveryMs).unref()
  return () => clearInterval(timer)
}
