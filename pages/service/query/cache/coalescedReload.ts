/** How long a burst has to be over. */
const RELOAD_DELAY_MS = 250
/** A burst that does not end is answered meanwhile. */
const RELOAD_MAX_WAIT_MS = 2000

export interface CoalescedReload {
  /** Runs once the calls have stopped for a moment, and at the latest after a while. */
  readonly reload: () => void
  /** Runs now, or again once the run that is under way is over. */
  readonly flush: () => void
}

/** Turns many wishes for the same reload into few runs, which never overlap. */
export function coalescedReload(run: () => Promise<unknown>): CoalescedReload {
  let quietTimer: ReturnType<typeof setTimeout> | undefined
  let ceilingTimer: ReturnType<typeof setTimeout> | undefined
  let isReading = false
  let isWanted = false

  const read = async (): Promise<void> => {
    isReading = true
    do {
      isWanted = false
      // The next reload tries again.
      await run().catch(() => {})
    } while (isWanted)
    isReading = false
  }
  const flush = (): void => {
    clearTimeout(quietTimer)
    clearTimeout(ceilingTimer)
    ceilingTimer = undefined
    if (isReading) isWanted = true
    else void read()
  }
  const reload = (): void => {
    clearTimeout(quietTimer)
    quietTimer = setTimeout(flush, RELOAD_DELAY_MS)
    ceilingTimer ??= setTimeout(flush, RELOAD_MAX_WAIT_MS)
  }
  return { reload, flush }
}
