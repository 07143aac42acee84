/*
 * Tells whether editors should be dark or light: by the chosen theme, or for "system" by the
 * browser's preference, also when that changes.
 */
import { useSyncExternalStore } from "react"
import { useSivoTheme } from "../../design-system/index.ts"
import type { ThemeType } from "./editorColours.ts"

export function useThemeType(): ThemeType {
  const { theme } = useSivoTheme()
  const systemType = useSyncExternalStore(watchSystem, readSystem)
  return theme === "system" ? systemType : theme
}

const askSystem = () => matchMedia("(prefers-color-scheme: dark)")
const readSystem = () => (askSystem().matches ? "dark" : "light")

function watchSystem(onChange: () => void): () => void {
  // Each call of `askSystem` makes a new object, so the listener must be removed from the same one
  // that it was added to.
  const system = askSystem()
  system.addEventListener("change", onChange)
  return () => system.removeEventListener("change", onChange)
}
