import { Fragment, type ReactNode } from "react"
import { DadiVudProvider, useListedKivets } from "../../procedures/index.ts"
import { useNow } from "../states/useNow.ts"
import { toKivetRowView, type KivetRowView } from "./kivetRowView.ts"
import { useOskaRowCopy } from "./useOskaRowCopy.ts"

export interface KivetRowsProps {
  readonly renderRow: (row: KivetRowView) => ReactNode
}

/** All bots of the user, on any page. */
export const KivetRows = (props: KivetRowsProps) => (
  <DadiVudProvider>
    <KivetRowList {...props} />
  </DadiVudProvider>
)

function KivetRowList({ renderRow }: KivetRowsProps) {
  const { data } = useListedKivets()
  const now = useNow()
  const copy = useOskaRowCopy()
  return data?.kivets.map((row) => (
    <Fragment key={row.botId}>{renderRow(toKivetRowView(row, now, copy))}</Fragment>
  ))
}
