import { useSyncExternalStore } from "react"
import { onThemeChange } from "./onThemeChange.ts"

const isDark = (): boolean => getComputedStyle(document.documentElement).colorScheme === "dark"

/** Whether the page is dark at the moment, for what draws its colours itself. */
export const useIsDark = (): boolean => useSyncExternalStore(onThemeChange, isDark)
