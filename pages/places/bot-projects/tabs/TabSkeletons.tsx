import { SivoSkeleton } from "../../../base/design-system/index.ts"

const rows = ["w-2/5", "w-3/5", "w-1/3"]

/** Stands for a list until it is there. */
export const SkeletonRows = () => (
  <div aria-busy="true" className="grid gap-3 px-2 py-1.5">
    {rows.map((width) => (
      <div key={width} className="flex items-center gap-2">
        <SivoSkeleton className="size-4 shrink-0 rounded-control" />
        <SivoSkeleton className={`h-3 ${width}`} />
        <SivoSkeleton className="ms-auto h-3 w-8" />
      </div>
    ))}
  </div>
)

interface BarsProps {
  readonly widths: readonly string[]
}

/** Stands for a text. */
export const SkeletonBars = ({ widths }: BarsProps) => (
  <div aria-busy="true" className="mx-auto grid w-full max-w-measure gap-3 p-6">
    {widths.map((width, place) => (
      // oxlint-disable-next-line react/no-array-index-key -- a bar is its place
      <SivoSkeleton key={place} className={`h-3.5 ${width}`} />
    ))}
  </div>
)

export const DocSkeleton = () => (
  <SkeletonBars widths={["w-1/3", "h-6 w-2/3", "w-full", "w-full", "w-4/5"]} />
)

export const ThreadSkeleton = () => (
  <SkeletonBars widths={["w-1/3", "w-full", "w-4/5", "mt-4 w-1/4", "w-3/5"]} />
)
