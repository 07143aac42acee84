import { createContext, useContext } from "react"

const themeSources = ["light", "dark", "system"] as const

/** Where the look comes from: one of the two themes, or the system's choice. */
export type SivoThemeSource = (typeof themeSources)[number]

export function isSivoThemeSource(value: unknown): value is SivoThemeSource {
  return themeSources.includes(value as SivoThemeSource)
}

/** Keeps the chosen theme beyond the page. */
export interface SivoThemeStore {
  readonly subscribe: (onChange: () => void) => () => void
  readonly get: () => SivoThemeSource
  readonly set: (theme: SivoThemeSource) => void
}

export interface SivoTheme {
  readonly theme: SivoThemeSource
  readonly setTheme: (theme: SivoThemeSource) => void
}

export const ThemeContext = createContext<SivoTheme>({ theme: "system", setTheme: () => {} })

/** The page's theme. Under a `SivoProvider` with a store a change is kept there. */
export function useSivoTheme(): SivoTheme {
  return useContext(ThemeContext)
}

/** Puts the theme onto the whole document, on request without the transitions of its colours. */
export function showTheme(theme: SivoThemeSource, isAtOnce: boolean): void {
  const root = document.documentElement
  root.toggleAttribute("data-theme-changing", isAtOnce)
  if (theme === "system") delete root.dataset["theme"]
  else root.dataset["theme"] = theme
  if (!isAtOnce) return
  // Reading a measure applies the new colours now, while transitions are off.
  root.getBoundingClientRect()
  root.removeAttribute("data-theme-changing")
}
