import { SivoSkeleton } from "../../../base/design-system/index.ts"

/** The shape of a page that is on its way. One that comes at once is never preceded by it. */
export function SurfacePending() {
  return (
    <div
      aria-busy
      className="flex min-h-0 flex-1 flex-col overflow-hidden px-18 pt-14 opacity-100 transition-opacity delay-200 max-md:px-8 starting:opacity-0"
    >
      <div className="mx-auto flex w-full max-w-measure flex-col gap-3">
        <SivoSkeleton className="mb-3 h-6 w-2/5" />
        <SivoSkeleton className="h-4" />
        <SivoSkeleton className="h-4" />
        <SivoSkeleton className="h-4 w-3/4" />
      </div>
    </div>
  )
}
