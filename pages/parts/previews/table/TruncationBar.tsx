import { PartBar } from "../kit/PartBar.tsx"
import type { TableLimits } from "../outcome/PreviewOutcome.ts"
import type { PreviewProps } from "../PreviewProps.ts"
import { useTableTruncationNote } from "./useTableTruncationNote.ts"

export interface TruncationBarProps extends Pick<PreviewProps, "openOutside"> {
  readonly table: TableLimits
}

/** Stands under a table that is too large to be shown whole. */
export function TruncationBar({ table, openOutside }: TruncationBarProps) {
  const note = useTableTruncationNote(table)
  return note === null ? null : <PartBar openOutside={openOutside}>{note}</PartBar>
}
