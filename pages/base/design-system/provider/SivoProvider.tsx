import { Direction } from "radix-ui"
import { useLayoutEffect, useMemo, useState, type ReactNode } from "react"
import { SivoInternalConfirmDialog } from "../alert-dialog/SivoInternalConfirmDialog.tsx"
import { SivoTooltipProvider } from "../tooltip/SivoTooltip.tsx"
import { SivoThemeStoreSync } from "./SivoThemeStoreSync.tsx"
import { showTheme, ThemeContext, type SivoThemeSource, type SivoThemeStore } from "./theme.ts"

export interface SivoProviderProps {
  /** The page sets the same direction on its `html` element. */
  readonly dir?: "ltr" | "rtl" | undefined
  /** Without a store the page follows the system. */
  readonly themeStore?: SivoThemeStore | undefined
  readonly disableTransitionOnChange?: boolean | undefined
  readonly children?: ReactNode
}

/** Stands once around every page: direction, theme, tooltips and questions of all components below. */
export function SivoProvider({
  dir = "ltr",
  themeStore,
  disableTransitionOnChange = false,
  children
}: SivoProviderProps) {
  const [theme, setTheme] = useState<SivoThemeSource>(() => themeStore?.get() ?? "system")
  const context = useMemo(() => ({ theme, setTheme }), [theme])
  useLayoutEffect(() => {
    showTheme(theme, disableTransitionOnChange)
  }, [theme, disableTransitionOnChange])
  return (
    <ThemeContext value={context}>
      {themeStore && <SivoThemeStoreSync store={themeStore} />}
      <Direction.Provider dir={dir}>
        <SivoTooltipProvider>
          <SivoInternalConfirmDialog>{children}</SivoInternalConfirmDialog>
        </SivoTooltipProvider>
      </Direction.Provider>
    </ThemeContext>
  )
}
