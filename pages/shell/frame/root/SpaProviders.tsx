/*
 * Nests the providers that the page's screens share, from the query client on the outside to the
 * pictures on the inside.
 */
import { QueryClientProvider } from "@tanstack/react-query"
import type { ReactNode } from "react"
import { queryClient } from "../../../service/query/index.ts"
import { DesktopImageProviders } from "./DesktopImageProviders.tsx"
import { InitialClientRenderProvider } from "./InitialClientRenderProvider.tsx"
import { SpaI18nProvider } from "./SpaI18nProvider.tsx"
import { SpaThemeProvider } from "./SpaThemeProvider.tsx"

/** What every screen of the page relies on. */
export function SpaProviders({ children }: { readonly children: ReactNode }) {
  // The order matters: the theme provider reads the locale for the writing direction, so it has to
  // stand inside the translations. The query client stands around them all and is the one instance
  // that other modules import too.
  return (
    <QueryClientProvider client={queryClient}>
      <SpaI18nProvider>
        <SpaThemeProvider>
          <InitialClientRenderProvider>
            <DesktopImageProviders>{children}</DesktopImageProviders>
          </InitialClientRenderProvider>
        </SpaThemeProvider>
      </SpaI18nProvider>
    </QueryClientProvider>
  )
}
