import { useSyncExternalStore } from "react"
import type { KeptEntries } from "./KeptEntries.ts"

const hearNothing = () => () => {}

/** Whether what was begun before this page is there. True also where nothing is kept. */
export const useIsLoaded = (
  entries: Pick<KeptEntries<unknown>, "subscribe" | "isLoaded"> | null | undefined
): boolean =>
  useSyncExternalStore(entries?.subscribe ?? hearNothing, () => entries?.isLoaded() ?? true)
