type Callback = () => void

const callbacksByElement = new Map<Element, Set<Callback>>()
let sharedObserver: ResizeObserver | undefined

/** One observer serves all truncators of the page. */
function getSharedResizeObserver(): ResizeObserver {
  sharedObserver ??= new ResizeObserver((entries) => {
    for (const { target } of entries) {
      for (const callback of callbacksByElement.get(target) ?? []) callback()
    }
  })
  return sharedObserver
}

/** Calls `callback` whenever the element's size changes, until the returned function is called. */
export function observeListTruncatorResize(element: Element, callback: Callback): () => void {
  if (typeof ResizeObserver === "undefined") {
    window.addEventListener("resize", callback)
    return () => window.removeEventListener("resize", callback)
  }
  const callbacks = callbacksByElement.get(element) ?? new Set()
  callbacksByElement.set(element, callbacks.add(callback))
  getSharedResizeObserver().observe(element)
  return () => {
    callbacks.delete(callback)
    if (callbacks.size > 0) return
    callbacksByElement.delete(element)
    getSharedResizeObserver().unobserve(element)
  }
}
