import { cn, IconChevronDownSm } from "../../../../base/design-system/index.ts"
import { useChatShellStopFollowing } from "../../../../talk/scroll/index.ts"

interface FoldButtonProps {
  readonly label: string
  readonly isOpen: boolean
  /** Null when there is nothing behind it. */
  readonly onToggle: (() => void) | null
  readonly controls?: string
}

/** A line with more behind it. What is read stays where it is when it opens. */
export function FoldButton({ label, isOpen, onToggle, controls }: FoldButtonProps) {
  const stopFollowing = useChatShellStopFollowing()
  return (
    <button
      type="button"
      aria-expanded={onToggle ? isOpen : undefined}
      aria-controls={onToggle ? controls : undefined}
      disabled={!onToggle}
      className="flex min-h-6.5 max-w-full items-center gap-1.5 text-start text-ui-sm text-muted"
      onClick={() => {
        stopFollowing()
        onToggle?.()
      }}
    >
      <span dir="auto" className="truncate">
        {label}
      </span>
      {onToggle && (
        <IconChevronDownSm
          className={cn(
            "size-4 shrink-0 transition-transform motion-reduce:transition-none",
            isOpen && "rotate-180"
          )}
        />
      )}
    </button>
  )
}
