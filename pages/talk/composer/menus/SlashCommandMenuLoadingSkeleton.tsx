/*
 * Draws icon-and-label skeleton rows, four unless told otherwise, to fill the slash command menu
 * while its items load.
 */
import { SivoSkeleton } from "../../../base/design-system/index.ts"

const LOADING_ROWS = 4

export function SlashCommandMenuLoadingSkeleton({
  rows = LOADING_ROWS
}: {
  readonly rows?: number
}) {
  return Array.from({ length: rows }, (_, row) => (
    <div key={row} className="flex h-8 items-center gap-2 px-1.5">
      <SivoSkeleton className="size-5 shrink-0 rounded-xs" />
      <SivoSkeleton className="h-3 w-full max-w-45" />
    </div>
  ))
}
