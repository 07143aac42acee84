/** Spaces what is published, so that a burst of changes costs one message for each interval. */
export function throttlePublish(
  send: () => void,
  intervalMs: number,
  now: () => number = () => performance.now()
): { readonly publish: () => void; readonly flush: () => void } {
  let isQueued = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let lastSentAt = Number.NEGATIVE_INFINITY

  function flush(): void {
    if (!isQueued) return
    isQueued = false
    clearTimeout(timer)
    lastSentAt = now()
    send()
  }

  function publish(): void {
    if (isQueued) return
    isQueued = true
    const waitMs = lastSentAt + intervalMs - now()
    if (waitMs > 0) timer = setTimeout(flush, waitMs)
    else queueMicrotask(flush)
  }

  return { publish, flush }
}
