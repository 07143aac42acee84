/*
 * Supplies the layout that the composer's lists share: the outer column, the list itself, its
 * placeholder while loading, and a frame for large icons. The column bounds the keyboard walk, and
 * inside it the list takes the height that is left and scrolls there, while its neighbours keep
 * theirs.
 */
import type { ComponentProps, ReactNode } from "react"
import { cn, SivoScrollArea, SivoSkeleton } from "../../../../base/design-system/index.ts"
import { navigationBoundary } from "../keys/findFocusableElement.ts"
import { List } from "./List.tsx"

/** Holds the search, the filters and the list. The arrow keys stay in it. */
export function ChatInputListRoot({ className, ...elementProps }: ComponentProps<"div">) {
  // The boundary comes first and className last: a caller's props can add to the element, but
  // their classes are merged with the layout instead of replacing it.
  return (
    <div
      {...navigationBoundary}
      {...elementProps}
      className={cn("flex h-full min-h-0 flex-col", className)}
    />
  )
}

export interface ChatInputListProps {
  readonly children?: ReactNode
  readonly className?: string | undefined
  readonly scrollable?: boolean | undefined
}

/**
 * Without scrollable the bare list is returned, which takes only the height of its rows.
 */
export function ChatInputList({ children, className, scrollable = true }: ChatInputListProps) {
  const list = <List className={className}>{children}</List>
  return scrollable ? <SivoScrollArea className="flex-1">{list}</SivoScrollArea> : list
}

export interface ChatInputListSkeletonProps {
  readonly hasCompactIcons?: boolean | undefined
}

export function ChatInputListSkeleton({ hasCompactIcons = false }: ChatInputListSkeletonProps) {
  // The rows never change places, so fixed words do as keys. The icon's block is either a small
  // square or a wide one two lines high, to match the rows that will follow.
  return ["first", "second", "third"].map((row) => (
    <div key={row} className="flex items-center gap-2.5 px-2 py-1.5">
      <SivoSkeleton
        className={cn("shrink-0 rounded-control", hasCompactIcons ? "size-7" : "h-[2lh] w-12")}
      />
      <div className="flex min-w-0 flex-1 flex-col gap-2">
        <SivoSkeleton className="h-2.5 w-24 max-w-full" />
        <SivoSkeleton className="h-2.5 w-48 max-w-full" />
      </div>
    </div>
  ))
}

/** A frame of 48 px that its child fills. */
export function ChatInputListItemIcon({ className, ...elementProps }: ComponentProps<"span">) {
  return (
    <span
      {...elementProps}
      className={cn(
        "grid size-12 shrink-0 place-items-center overflow-clip rounded-control *:aspect-square *:size-full",
        className
      )}
    />
  )
}
