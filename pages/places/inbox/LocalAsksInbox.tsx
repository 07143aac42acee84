import { useNow } from "../../base/i18n/index.ts"
import { EmptyFace, InboxShell, useInboxCopy } from "../../parts/inbox/index.ts"
import { useAppNavigationSelector } from "../../service/navigation/index.ts"
import { localAskKeyOfSearch } from "./localAskKeyOfSearch.ts"
import { useLocalAsksOfInbox } from "./useLocalAsksOfInbox.tsx"

/** What agents on this machine ask, in all sessions, answered from one page. */
export function LocalAsksInbox() {
  const source = useLocalAsksOfInbox(useNow({ updateInterval: 60_000 }).getTime())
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
