import type { HandlerPair } from "#shared/desktop/desktop-api/index.ts"

/** Lets the page hear an event of the main process as a bare signal. */
export function createHandlerPair(channel: string): HandlerPair {
  const stops = new Map<() => void, () => void>()
  const off = (callback: () => void): void => {
    stops.get(callback)?.()
    stops.delete(callback)
  }
  return {
    on(callback) {
      off(callback)
      stops.set(
        callback,
        desktopShell.on(channel, () => callback())
      )
    },
    off
  }
}
