import { cn } from "../../../base/design-system/index.ts"

/** The key that takes an option. */
export function SuggestionItemPosition({
  position,
  recommended
}: {
  readonly position: number
  readonly recommended: boolean
}) {
  return (
    <span
      aria-hidden
      data-slot="shortcut"
      className={cn(
        "grid size-4.5 shrink-0 place-items-center rounded-xs text-ui-xs",
        recommended ? "bg-state-brand text-brand" : "bg-muted text-subtle"
      )}
    >
      {position}
    </span>
  )
}
