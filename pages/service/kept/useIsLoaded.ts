import { useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import type { KeptEntries } from "./KeptEntries.ts"

/** Whether what was begun before this page is there. True also where nothing is kept. */
export const useIsLoaded = (
  entries: Pick<KeptEntries<unknown>, "subscribe" | "isLoaded"> | null | undefined
): boolean =>
  useSyncExternalStore(entries?.subscribe ?? hearNothing, () => entries?.isLoaded() ?? true)
