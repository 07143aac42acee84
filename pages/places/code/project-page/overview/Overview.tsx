import type { ReactNode } from "react"
import { cn, SivoSkeleton } from "../../../../base/design-system/index.ts"

interface OverviewProps {
  readonly children: ReactNode
}

/** What a project is made of, in one line where there is room for one. */
export const OverviewContainer = ({ children }: OverviewProps) => (
  <div className="flex flex-wrap gap-x-4 gap-y-1.5 text-muted">{children}</div>
)

export const OverviewItem = ({ children }: OverviewProps) => (
  <div className="flex max-w-full min-w-0 items-center gap-1.5 text-ui-sm [&_p]:whitespace-pre-line">
    {children}
  </div>
)

/** A placeholder as large as what will stand there. */
export const AutoSkeleton = ({ children }: { readonly children?: ReactNode }) => (
  <SivoSkeleton className={cn("w-fit select-none", !children && "h-4 w-16")}>
    {children && (
      <span aria-hidden className="invisible">
        {children}
      </span>
    )}
  </SivoSkeleton>
)
