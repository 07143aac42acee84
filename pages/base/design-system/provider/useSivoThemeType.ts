import { useMediaQuery } from "../kit/useMediaQuery.ts"
import { useSivoTheme } from "./theme.ts"

/** How the page looks now, whoever has chosen it. */
export function useSivoThemeType(): "dark" | "light" {
  const { theme } = useSivoTheme()
  const isSystemDark = useMediaQuery("(prefers-color-scheme: dark)")
  if (theme !== "system") return theme
  return isSystemDark ? "dark" : "light"
}
