import { cn, SivoSkeleton } from "../../../base/design-system/index.ts"

export interface ChatInputSkeletonProps {
  readonly className?: string | undefined
  /** The composer of the work surface has room for more lines from the start. */
  readonly layout?: "two-row" | "work"
}

/** Stands for the composer. */
export function ChatInputSkeleton({ className, layout = "two-row" }: ChatInputSkeletonProps) {
  return (
    <div
      className={cn(
        "flex flex-col justify-end rounded-dialog bg-card p-2 shadow-card ring-1 ring-control",
        layout === "work" ? "h-28" : "h-21.5",
        className
      )}
    >
      <div className="flex items-center gap-0.5">
        <SivoSkeleton className="size-7 rounded-control" />
        <SivoSkeleton className="ms-auto size-7 rounded-control" />
      </div>
    </div>
  )
}
