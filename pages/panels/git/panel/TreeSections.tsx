import type { ReactNode } from "react"

/** One tree above the other. Each takes the room of its rows, and long ones scroll where there is less. */
export function TreeSections({ children }: { readonly children: ReactNode }) {
  return <div className="flex min-h-0 flex-auto flex-col overflow-y-auto pb-1">{children}</div>
}

export interface TreeSectionProps {
  readonly title: string
  readonly count: number
  readonly children: ReactNode
}

export function TreeSection({ title, count, children }: TreeSectionProps) {
  return (
    <section className="contents">
      <h3 className="flex h-7 shrink-0 items-center gap-2 px-3 text-ui-xs font-medium text-muted">
        <span className="truncate">{title}</span>
        <span className="font-normal text-subtle tabular-nums">{count}</span>
      </h3>
      {children}
    </section>
  )
}
