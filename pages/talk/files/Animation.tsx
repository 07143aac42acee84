import type { ReactNode } from "react"

/** Lets a preview grow into its place, so that what stands around it does not jump. */
export function Animation({ children }: { readonly children: ReactNode }) {
  return (
    <div className="inline-block h-auto max-w-full [interpolate-size:allow-keywords] duration-100 motion-safe:transition-[height,opacity] motion-safe:starting:h-0 motion-safe:starting:opacity-0">
      {children}
    </div>
  )
}
