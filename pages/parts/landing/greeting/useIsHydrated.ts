import { useSyncExternalStore } from "react"

/** Whether the page runs, and is not only written. */
export const useIsHydrated = (): boolean => useSyncExternalStore(never, isHydrated, isWritten)

const never = () => () => {}
const isHydrated = () => true
const isWritten = () => false
