import { useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"

/** Whether the page is alive, and not only written down. */
export const useIsHydrated = (): boolean => useSyncExternalStore(hearNothing, isAlive, isWritten)

const isAlive = () => true
const isWritten = () => false
