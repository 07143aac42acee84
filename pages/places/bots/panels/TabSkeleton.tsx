/*
 * Draws placeholder bars in the rough form of the tab that is to come. The frame is marked as busy
 * and carries the shape as a data attribute, while a switch inside picks the bars for it.
 */
import { cn, SivoSkeleton } from "../../../base/design-system/index.ts"

/** What a tab will look like. */
export type TabShape = "agent" | "search" | "list" | "detail"

/**
 * One row for each width. The widths are the keys of the rows too, so none may appear twice.
 */
const SKELETON_WIDTHS = ["w-2/5", "w-3/5", "w-1/3", "w-1/2"]

interface TabSkeletonProps {
  readonly shape: TabShape
}

/** Stands in a tab until what it shows is there. */
export const TabSkeleton = ({ shape }: TabSkeletonProps) => (
  <div aria-busy="true" data-shape={shape} className="flex size-full flex-col overflow-hidden">
    <div className="mx-auto grid w-full max-w-measure gap-6 p-6">
      <TabSkeletonContent shape={shape} />
    </div>
  </div>
)

function TabSkeletonContent({ shape }: TabSkeletonProps) {
  // There is no default, so a new shape needs its own case; without one the frame would stay
  // empty.
  switch (shape) {
    case "agent":
      return (
        <>
          <SivoSkeleton className="aspect-4/3 w-full rounded-card-md" />
          <SkeletonRows trailing />
        </>
      )
    case "search":
      return (
        <>
          <SivoSkeleton className="h-8 w-full rounded-control" />
          <SkeletonRows />
        </>
      )
    case "list":
      return <SkeletonRows trailing />
    // A title and a paragraph. Some widths repeat, so the lines take their place as the key and
    // not the width.
    case "detail":
      return (
        <>
          <SivoSkeleton className="h-5 w-2/5" />
          <div className="grid gap-3">
            {["w-full", "w-full", "w-4/5", "w-full", "w-3/5"].map((width, place) => (
              // oxlint-disable-next-line react/no-array-index-key -- lines that never change
              <SivoSkeleton key={place} className={cn("h-3", width)} />
            ))}
          </div>
        </>
      )
  }
}

/**
 * The trailing bar stands for what a row has at its far end, such as a time.
 */
const SkeletonRows = ({ trailing = false }: { readonly trailing?: boolean }) => (
  <ul className="grid gap-5">
    {SKELETON_WIDTHS.map((width) => (
      <li key={width} className="flex items-center gap-3">
        <SivoSkeleton className="size-4 shrink-0 rounded-control" />
        <SivoSkeleton className={cn("h-3", width)} />
        {trailing && <SivoSkeleton className="ms-auto h-3 w-8" />}
      </li>
    ))}
  </ul>
)
