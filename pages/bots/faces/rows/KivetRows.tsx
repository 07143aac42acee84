/*
 * Reads the listed bots, makes a view of each and leaves the drawing to the caller's `renderRow`.
 * The list is a component of its own so that its hooks run beneath the provider.
 */
import { Fragment, type ReactNode } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { DadiVudProvider, useListedKivets } from "../../procedures/index.ts"
import { useNow } from "../states/useNow.ts"
import { setupsForTheChief } from "../summaries/summaries.ts"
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
  const setups = setupsForTheChief(data?.kivets ?? [])
  return data?.kivets.map((row) => {
    // As many as wait on its page.
    const waiting = row.botId === OSKA_BOT_ID ? row.waiting + setups : row.waiting
    // The sum has to go in before the view is made, since the state, the line and `needsYou` all
    // follow from `waiting`.
    const view = toKivetRowView({ ...row, waiting }, now, copy)
    return <Fragment key={row.botId}>{renderRow(view)}</Fragment>
  })
}
