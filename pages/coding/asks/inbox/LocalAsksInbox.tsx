/*
 * Builds the page that lists the asks of local sessions, settled ones included. `useLocalAsks`
 * turns them into a source for `InboxShell`, and `views` tells it how to draw a face, an open card
 * and a settled record. The key in the page's query string decides which ask is open.
 */
import { cn, IconFileCode } from "../../../base/design-system/index.ts"
import { useNow } from "../../../base/i18n/index.ts"
import {
  EmptyFace,
  InboxShell,
  useFormatAgo,
  useInboxCopy,
  useLocalAsks,
  useTrackLocalAsksViewed,
  type LocalAskViews
} from "../../../parts/inbox/index.ts"
import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { LocalAskCard } from "./LocalAskCard.tsx"
import { localAskKeyOfSearch } from "./localAskKeyOfSearch.ts"
import { SettledAskRecord } from "./SettledAskRecord.tsx"

const PLACEMENT = "inbox_page"

/** What agents on this machine ask, in all sessions, answered from one page. */
export function LocalAsksInbox() {
  const formatAgo = useFormatAgo()
  // The clock ticks once a minute (60,000 ms), and each tick renders this page again with a new
  // `now`.
  const { source, listed } = useLocalAsks({
    formatAgo,
    now: useNow({ updateInterval: 60_000 }).getTime(),
    readsOnMount: true,
    includeSettled: true,
    placement: PLACEMENT,
    views
  })
  useTrackLocalAsksViewed(listed, PLACEMENT)
  // Also serves as the React key below, so a changed key mounts a new shell and drops the state of
  // the old one.
  const openKey = useAppNavigationSelector(({ queryString }) => localAskKeyOfSearch(queryString))
  return (
    <InboxShell
      // Another link opens another card.
      key={openKey}
      sources={[source]}
      copy={useInboxCopy()}
      openKey={openKey}
      look={<EmptyFace />}
    />
  )
}

/**
 * Kept outside the component so that each render passes the same object.
 */
const views: LocalAskViews = {
  renderFace: ({ size, isAsleep }) => (
    <span
      className={cn(
        "grid place-items-center rounded-control bg-muted text-muted",
        size === "row" ? "size-8" : "size-6",
        isAsleep && "opacity-70"
      )}
    >
      <IconFileCode size={size === "row" ? 16 : 14} />
    </span>
  ),
  renderCard: (card) => <LocalAskCard {...card} />,
  renderRecord: (record) => <SettledAskRecord {...record} />
}
