import { SivoSidebar, SivoSkeleton } from "../../../base/design-system/index.ts"

export interface CodeSidebarSkeletonRowProps {
  readonly id: string
  /** Of the text, in percent of the row. */
  readonly width: number
  readonly delayMs: number
}

/** Stands for a code session until the list is there. */
export function CodeSidebarSkeletonRow({ id, width, delayMs }: CodeSidebarSkeletonRowProps) {
  const style = { animationDelay: `${delayMs}ms` }
  return (
    <SivoSidebar.MenuItem key={id} className="flex h-7 items-center gap-1.5 ps-1.5 pe-2">
      <SivoSkeleton className="size-4 shrink-0 rounded-sm" style={style} />
      <SivoSkeleton className="h-3 rounded-sm" style={{ ...style, width: `${width}%` }} />
    </SivoSidebar.MenuItem>
  )
}
