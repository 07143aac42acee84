import { Children, type ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

/** Hints below the list. It folds away while there are none. */
export function CmdkFooter({ children }: { readonly children?: ReactNode }) {
  const isShown = Children.toArray(children).length > 0
  return (
    <div
      className={cn(
        "flex shrink-0 items-center justify-end gap-5 overflow-hidden border-t bg-muted px-4.5",
        "text-ui-xs text-muted motion-safe:transition-[height,border-color] motion-safe:duration-150",
        isShown ? "h-9 border-default" : "h-0 border-transparent"
      )}
    >
      {Children.map(Children.toArray(children), (hint) => (
        <span className="whitespace-nowrap motion-safe:animate-fade-in motion-safe:[animation-duration:150ms]">
          {hint}
        </span>
      ))}
    </div>
  )
}
