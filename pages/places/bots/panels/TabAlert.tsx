import type { ReactNode } from "react"

/** Tells of something that went wrong in a tab. */
export const TabAlert = ({ children }: { readonly children: ReactNode }) => (
  <p role="alert" className="text-ui-sm text-danger">
    {children}
  </p>
)
