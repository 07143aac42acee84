import { PreviewFallback } from "../kit/PreviewFallback.tsx"
import type { TableLimits } from "../outcome/PreviewOutcome.ts"
import type { PreviewProps } from "../PreviewProps.ts"
import { useTableTruncationNote } from "./useTableTruncationNote.ts"

export interface TruncationBarProps extends Pick<PreviewProps, "openOutside"> {
  readonly table: TableLimits
}

/** Says under a table that it goes on, and where the rest is. */
export function TruncationBar({ table, openOutside }: TruncationBarProps) {
  const note = useTableTruncationNote(table)
  if (note === null) return null
  return (
    <div className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-1 border-t border-default px-3 py-1.5">
      <PreviewFallback kind="note" openOutside={openOutside}>
        {note}
      </PreviewFallback>
    </div>
  )
}
