/** Of a burst of tasks the last one alone is done, so long after the first came. */
export function createThrottle(delayMs: number) {
  let pending: (() => void) | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  const drop = (): void => {
    clearTimeout(timer)
    timer = undefined
    pending = null
  }
  const flush = (): void => {
    const task = pending
    drop()
    task?.()
  }
  return {
    schedule(task: () => void): void {
      pending = task
      timer ??= setTimeout(flush, delayMs)
    },
    flush,
    /** What waits is never done. */
    drop
  }
}
