import { ScrollArea } from "radix-ui"
import type { ReactNode, Ref } from "react"
import { cn } from "../kit/cn.ts"

export interface SivoScrollAreaProps {
  /** When the bars show: "hover" over the area, or only while it scrolls. */
  readonly type?: "auto" | "always" | "scroll" | "hover" | undefined
  readonly className?: string | undefined
  readonly viewportClassName?: string | undefined
  /** Gets the element that scrolls. */
  readonly viewportRef?: Ref<HTMLDivElement> | undefined
  readonly children?: ReactNode
}

/** Scrolls in both directions, as large as its class says. Its bars take no room from the content. */
export function SivoScrollArea({
  type = "hover",
  className,
  viewportClassName,
  viewportRef,
  children
}: SivoScrollAreaProps) {
  return (
    <ScrollArea.Root
      type={type}
      className={cn("relative flex min-h-0 flex-col overflow-clip", className)}
    >
      <ScrollArea.Viewport
        ref={viewportRef}
        // The primitive puts a table around the content, in which no long text would be cut.
        className={cn(
          "min-h-0 w-full flex-1 rounded-[inherit] -outline-offset-2 [&>div]:block!",
          viewportClassName
        )}
      >
        {children}
      </ScrollArea.Viewport>
      {(["vertical", "horizontal"] as const).map((orientation) => (
        <ScrollArea.Scrollbar
          key={orientation}
          orientation={orientation}
          className="z-sticky flex touch-none p-0.5 select-none data-[orientation=horizontal]:h-2.5 data-[orientation=horizontal]:flex-col data-[orientation=vertical]:w-2.5"
        >
          <ScrollArea.Thumb className="relative flex-1 rounded-full bg-(--border-control) hover:bg-(--text-subtle)" />
        </ScrollArea.Scrollbar>
      ))}
    </ScrollArea.Root>
  )
}
