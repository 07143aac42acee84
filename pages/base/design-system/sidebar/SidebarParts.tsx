import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import { SivoFlex, type SivoFlexProps } from "../layout/SivoFlex.tsx"

/** The main area beside the sidebar. */
export function Inset({ className, ...elementProps }: ComponentProps<"main">) {
  return (
    <main
      {...elementProps}
      className={cn("relative col-start-2 row-start-1 flex h-dvh min-w-0 flex-col", className)}
    />
  )
}

/** The part of the sidebar that scrolls. */
export function Content({ className, ...flexProps }: SivoFlexProps) {
  return (
    <SivoFlex
      data-sidebar="content"
      direction="column"
      gap={2}
      flex={1}
      {...flexProps}
      // Wider than its rows by their edges, which it would cut off otherwise.
      className={cn(
        "-mx-2 min-h-0 overflow-x-clip overflow-y-auto px-2 pt-2 [scrollbar-width:none]",
        "group-data-[collapsed=icon]/sidebar:overflow-y-clip",
        className
      )}
    />
  )
}

export function Footer({ className, ...flexProps }: SivoFlexProps) {
  return (
    <SivoFlex
      data-sidebar="footer"
      direction="column"
      gap={2}
      {...flexProps}
      className={cn("shrink-0 pt-2", className)}
    />
  )
}

/** The name of a group of rows, on their text edge. */
export function GroupLabel({ className, ...elementProps }: ComponentProps<"div">) {
  return (
    <div
      data-sidebar="group-label"
      {...elementProps}
      className={cn(
        "mt-1 flex h-6 shrink-0 items-center ps-7 pe-2 text-ui-xs font-medium text-subtle",
        "group-data-[collapsed=icon]/sidebar:invisible",
        className
      )}
    />
  )
}

/** Stays at the top while its rows scroll; what it pushes out fades. */
export function StickyGroupLabel({ className, ...elementProps }: ComponentProps<"div">) {
  return (
    <GroupLabel
      {...elementProps}
      className={cn(
        // As far up as the padding of the content would keep it down. The pixel below it is for the upper
        // edge of a row that is selected.
        "sticky -top-2 z-sticky mb-px bg-desk",
        "before:absolute before:inset-x-0 before:bottom-full before:h-3 before:bg-linear-to-t before:from-(--bg-desk) before:to-transparent",
        className
      )}
    />
  )
}
