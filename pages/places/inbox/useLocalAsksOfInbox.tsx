/*
 * Feeds the inbox page with local asks, settled ones included, and reports that they were seen.
 * `useLocalAsks` gives both the source for the page and the list that the two tracking hooks
 * count, so the reports match what is listed.
 */
import { LocalAskCard, SettledAskRecord } from "../../coding/asks/index.ts"
import {
  LocalAskFace,
  useFormatAgo,
  useLocalAsks,
  useTrackLocalAsksViewed,
  useTrackPageOpened,
  type InboxSource,
  type LocalAskViews
} from "../../parts/inbox/index.ts"

const PLACEMENT = "inbox_page"

/** What agents on this machine ask, as the page with the inbox lists it. */
export function useLocalAsksOfInbox(now: number): InboxSource {
  const { source, listed, listGap } = useLocalAsks({
    formatAgo: useFormatAgo(),
    now,
    readsOnMount: true,
    includeSettled: true,
    placement: PLACEMENT,
    views
  })
  useTrackLocalAsksViewed(listed, listGap, PLACEMENT)
  useTrackPageOpened(source.state.kind === "ready", PLACEMENT, listed.length)
  return source
}

/**
 * Kept outside the hook, so every render passes the same object.
 */
const views: LocalAskViews = {
  renderFace: (look) => <LocalAskFace {...look} />,
  renderCard: (card) => <LocalAskCard {...card} />,
  renderRecord: (record) => <SettledAskRecord {...record} />
}
