import { cn } from "../../../base/design-system/index.ts"

/** One look of the overlay's ground. They fade into each other. */
export function ToneLayer({
  isShown,
  className
}: {
  readonly isShown: boolean
  readonly className: string
}) {
  return (
    <span
      aria-hidden
      className={cn(
        "pointer-events-none absolute inset-0 transition-opacity duration-250 motion-reduce:transition-none",
        isShown ? "opacity-100" : "opacity-0",
        className
      )}
    />
  )
}
