import { useId, type ReactNode } from "react"
import { cn } from "../../../../base/design-system/index.ts"

export interface ProjectContextSectionProps {
  readonly title: string
  /** At the end of the title's line. */
  readonly status?: ReactNode
  readonly className?: string
  readonly children: ReactNode
}

/** One part of what all sessions of a project know. */
export function ProjectContextSection({
  title,
  status,
  className,
  children
}: ProjectContextSectionProps) {
  const id = useId()
  return (
    <section aria-labelledby={id} className={cn("flex flex-col gap-2", className)}>
      <div className="flex min-h-5 items-center justify-between gap-2">
        <h2 id={id} className="text-ui-sm font-medium">
          {title}
        </h2>
        {status}
      </div>
      {children}
    </section>
  )
}
