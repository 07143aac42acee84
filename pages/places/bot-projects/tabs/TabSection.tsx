import type { ReactNode } from "react"

interface TabSectionProps {
  readonly title: string
  /** Stands at the end of the title's line. */
  readonly action?: ReactNode
  readonly children: ReactNode
}

/** One part of what a tab tells. */
export const TabSection = ({ title, action, children }: TabSectionProps) => (
  <section aria-label={title} className="grid gap-1">
    <div className="flex h-7 items-center justify-between gap-2 px-2">
      <h2 className="text-ui-xs font-medium text-subtle">{title}</h2>
      {action}
    </div>
    {children}
  </section>
)

interface TabRowProps {
  readonly icon: ReactNode
  readonly label: ReactNode
  readonly detail?: ReactNode
  readonly isActive?: boolean
  readonly title?: string
  readonly onOpen: () => void
}

/** Leads to one thing. */
export const TabRow = ({ icon, label, detail, isActive = false, title, onOpen }: TabRowProps) => (
  <button
    type="button"
    title={title}
    aria-current={isActive || undefined}
    onClick={onOpen}
    className="flex h-8 w-full min-w-0 items-center gap-2 rounded-control px-2 text-start text-ui-sm hover:bg-state-hover aria-current:bg-state-pressed"
  >
    <span className="grid size-4 shrink-0 place-items-center">{icon}</span>
    <bdi className="min-w-0 flex-1 truncate">{label}</bdi>
    <span className="shrink-0 text-ui-xs text-subtle">{detail}</span>
  </button>
)
