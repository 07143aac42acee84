import { useLayoutEffect, useSyncExternalStore } from "react"
import { PageStore } from "../../../service/account-change/index.ts"

/** How many views hear of every change to sessions. It follows from what is mounted, whoever is signed in. */
const listeners = new PageStore(0, { outlivesAccount: true })

/** The calling view hears of changes while it is shown: nobody needs to ask for them meanwhile. */
export function useMarkNotificationsListened(active = true): void {
  useLayoutEffect(() => {
    if (!active) return undefined
    listeners.set(listeners.get() + 1)
    return () => listeners.set(listeners.get() - 1)
  }, [active])
}

const useAreNotificationsListened = (): boolean =>
  useSyncExternalStore(listeners.subscribe, () => listeners.get() > 0)

/** What somebody hears of anyway is read again after this time at the earliest. */
const listenedStaleTimeMs = 5 * 60_000

/** When lists are read again by themselves. */
export function useReadPolicy() {
  const isListened = useAreNotificationsListened()
  return {
    staleTime: isListened ? listenedStaleTimeMs : 0,
    refetchOnWindowFocus: !isListened,
    refetchOnReconnect: !isListened
  }
}
