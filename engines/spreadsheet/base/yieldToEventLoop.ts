/** Lets whatever waits for this thread go first. */
export function yieldToEventLoop(): Promise<void> {
  return new Promise((resolve) => {
    if (typeof setImmediate === "function") {
      setImmediate(resolve)
    } else if (typeof MessageChannel === "function") {
      // Browsers may hold back nested timeouts of 0 for some milliseconds, but not messages.
      const { port1, port2 } = new MessageChannel()
      const arrive = (): void => {
        port1.close()
        resolve()
      }
      port1.addEventListener("message", arrive, { once: true })
      // Listeners that are added with `addEventListener` don't start a port, so no message would
      // arrive.
      port1.start()
      port2.postMessage(null)
    } else {
      setTimeout(resolve, 0)
    }
  })
}
