/*
 * Gives the design system its writing direction, taken from the current locale, and the theme
 * store shared by all windows. A change of language therefore turns the layout too.
 */
import type { ReactNode } from "react"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { getDirection, useLocale } from "../../../base/i18n/index.ts"
import { themeStore } from "./themeStore.ts"

export function SpaThemeProvider({ children }: { readonly children: ReactNode }) {
  return (
    <SivoProvider dir={getDirection(useLocale())} themeStore={themeStore} disableTransitionOnChange>
      {children}
    </SivoProvider>
  )
}
