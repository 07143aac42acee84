import { SivoSkeleton } from "../../../base/design-system/index.ts"

/** Stands for a form that is on its way. */
export function AuthLoadingSkeleton() {
  return (
    <div
      aria-hidden
      data-testid="desktop-auth-loading-skeleton"
      className="flex w-full flex-col items-center gap-4"
    >
      <SivoSkeleton className="h-9 w-full rounded-control" />
      <SivoSkeleton className="h-4 w-28" />
      <SivoSkeleton className="h-9 w-full rounded-control" />
    </div>
  )
}
