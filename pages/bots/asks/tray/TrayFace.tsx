import type { ReactNode } from "react"

/** Who asks, where that is another bot. Its name stands in words. */
export const TrayFace = ({ children }: { readonly children: ReactNode }) => (
  <span
    aria-hidden
    className="grid size-6 shrink-0 place-items-center overflow-hidden rounded-full bg-muted"
  >
    {children}
  </span>
)
