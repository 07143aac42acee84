/*
 * Draws grey rows in the shape of a list, one for each width.
 */
import { SivoSkeleton } from "../../../base/design-system/index.ts"

/**
 * The widths are also the keys, so none may occur twice. Tailwind finds only class names that are
 * written out in full.
 */
const widths = ["w-2/5", "w-3/5", "w-1/3", "w-1/2"]

/** Stands for a list of documents until it is there. */
export const DocumentsSkeleton = () => (
  <div aria-busy="true" className="mx-auto grid w-full max-w-measure gap-5 p-6">
    {widths.map((width) => (
      <div key={width} className="flex items-center gap-3">
        <SivoSkeleton className="size-4 shrink-0 rounded-control" />
        <SivoSkeleton className={`h-3 ${width}`} />
        <SivoSkeleton className="ms-auto h-3 w-8" />
      </div>
    ))}
  </div>
)
