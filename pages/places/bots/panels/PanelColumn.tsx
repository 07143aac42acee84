import type { ReactNode } from "react"

/** What stands in a tab, one below the other. */
export const PanelColumn = ({ children }: { readonly children: ReactNode }) => (
  <div className="mx-auto grid w-full max-w-3xl grid-cols-1 gap-6 p-4">{children}</div>
)
