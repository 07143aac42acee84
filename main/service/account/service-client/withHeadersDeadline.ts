export type Fetch = (url: string, init?: RequestInit) => Promise<Response>

/**
 * Gives up when an answer has not begun in time; how long it then takes is another matter.
 * `onTimeout` makes the failure out of what `fetch` said.
 */
export function withHeadersDeadline(
  fetch: Fetch,
  timeoutMs: number,
  onTimeout: (cause: unknown) => unknown
): Fetch {
  return async (url, init = {}) => {
    const deadline = new AbortController()
    const timer = setTimeout(() => {
      deadline.abort(new DOMException("No answer in time", "TimeoutError"))
    }, timeoutMs)
    const signals = init.signal ? [init.signal, deadline.signal] : [deadline.signal]
    try {
      return await fetch(url, { ...init, signal: AbortSignal.any(signals) })
    } catch (error) {
      throw deadline.signal.aborted ? onTimeout(error) : error
    } finally {
      clearTimeout(timer)
    }
  }
}
