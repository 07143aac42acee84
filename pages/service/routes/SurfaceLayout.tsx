import type { ReactNode } from "react"

/** The column that holds all of a surface. */
export function SurfaceLayout({ children }: { readonly children: ReactNode }) {
  return (
    <div className="relative flex min-h-0 w-full flex-1 flex-col overflow-hidden">{children}</div>
  )
}
