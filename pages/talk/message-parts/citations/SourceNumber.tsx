import { cn } from "../../../base/design-system/index.ts"

interface SourceNumberProps {
  readonly number: number
  readonly className?: string
}

export function SourceNumber({ number, className }: SourceNumberProps) {
  return (
    <span
      className={cn(
        "min-w-3.75 rounded-xs bg-state-brand px-0.75 text-center text-ui-xs leading-3.75 font-strong text-brand",
        className
      )}
    >
      {number}
    </span>
  )
}
