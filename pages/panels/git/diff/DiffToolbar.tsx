/*
 * Shows a path as a muted folder part, which gives way first when room is short, and a name.
 */
import type { ReactNode } from "react"

export interface DiffToolbarProps {
  readonly path: string
  /** What else is known of the change. */
  readonly children: ReactNode
}

/** Names the file over its diff. */
export function DiffToolbar({ path, children }: DiffToolbarProps) {
  // The search starts before a slash at the very end: "lib/sub/" splits into "lib/" and "sub/",
  // and "a.ts" has an empty folder part.
  const nameStart = path.lastIndexOf("/", path.length - 2) + 1
  return (
    <div className="flex h-8 shrink-0 items-center justify-between gap-3 border-b border-default px-3">
      <div dir="ltr" title={path} className="flex min-w-0 shrink-0 max-w-3/5 text-ui-xs">
        <span className="min-w-0 truncate text-subtle">{path.slice(0, nameStart)}</span>
        <span className="max-w-full shrink-0 truncate">{path.slice(nameStart)}</span>
      </div>
      {children}
    </div>
  )
}
