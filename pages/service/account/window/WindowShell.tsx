import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

export interface WindowShellProps {
  readonly className?: string | undefined
  readonly children: ReactNode
}

/** A screen that has the window to itself. Whatever is free of it moves the window. */
export function WindowShell({ className, children }: WindowShellProps) {
  return (
    <div
      className={cn(
        "flex h-dvh flex-col items-center overflow-y-auto bg-default px-6 pt-(--size-titlebar) pb-6",
        "[--desktop-window-drag:drag]",
        className
      )}
    >
      <div
        data-desktop-window-no-drag=""
        className="my-auto flex w-full max-w-88 flex-col [--desktop-window-drag:no-drag]"
      >
        {children}
      </div>
    </div>
  )
}
