import { Listeners } from "#shared/helpers/values/Listeners.ts"

export interface AppNavigationLocation {
  /** Begins with a slash. */
  readonly pathname: string
  /** Without the question mark. */
  readonly queryString: string
}

/** Where the app is, for those that may not know its router. */
export interface AppNavigationLocationStore {
  readonly getState: () => AppNavigationLocation
  readonly setState: (next: AppNavigationLocation) => void
  /** Gives the function that removes the listener. */
  readonly subscribe: (listener: () => void) => () => void
}

export function createAppNavigationLocationStore(
  initial: AppNavigationLocation
): AppNavigationLocationStore {
  let location = initial
  const listeners = new Listeners()
  return {
    getState: () => location,
    setState(next) {
      if (next.pathname === location.pathname && next.queryString === location.queryString) return
      location = next
      listeners.tell()
    },
    subscribe: listeners.subscribe
  }
}
