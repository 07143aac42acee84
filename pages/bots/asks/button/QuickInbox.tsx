/*
 * Fills the popover of the inbox button with rows from one or more sources. The bots' source is
 * always there and comes first; local asks are put beside it when wanted. Opening a row first
 * tells the owner that the user is leaving, then goes to the entry's page.
 */
import { useNow } from "../../../base/i18n/index.ts"
import {
  inboxEntryHref,
  InboxQuickOverlayBody,
  LocalAskFace,
  useFormatAgo,
  useInboxCopy,
  useLocalAsks,
  type InboxSource,
  type LocalAskViews
} from "../../../parts/inbox/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { useKivetInboxSource } from "../inbox/useKivetInboxSource.tsx"

export interface QuickInboxProps {
  /** It leads to another page. */
  readonly onGone: () => void
}

export const BotsInQuickInbox = ({ onGone }: QuickInboxProps) => (
  <QuickInbox beside={none} onGone={onGone} />
)

const none: readonly InboxSource[] = []

export function BotsAndSessionsInQuickInbox({ onGone }: QuickInboxProps) {
  // Settled asks are left out, and the time is renewed once a minute so that ages stay true.
  const { source } = useLocalAsks({
    formatAgo: useFormatAgo(),
    now: useNow({ updateInterval: 60_000 }).getTime(),
    readsOnMount: true,
    includeSettled: false,
    placement: "quick_inbox",
    views: rowsOnly
  })
  return <QuickInbox beside={[source]} onGone={onGone} />
}

/**
 * Rows alone are drawn here, so the card and the record give nothing. Kept outside the component,
 * the object stays the same between renders.
 */
const rowsOnly: LocalAskViews = {
  renderFace: (look) => <LocalAskFace {...look} />,
  renderCard: () => null,
  renderRecord: () => null
}

interface QuickInboxOfProps extends QuickInboxProps {
  readonly beside: readonly InboxSource[]
}

function QuickInbox({ beside, onGone }: QuickInboxOfProps) {
  const { push } = useAppNavigationActions()
  const now = useNow({ updateInterval: 60_000 }).getTime()
  // No entry is open in this list: choosing one leads away from it.
  const bots = useKivetInboxSource({ now, openKey: null })
  return (
    <InboxQuickOverlayBody
      copy={useInboxCopy()}
      sources={[bots, ...beside]}
      onOpen={({ key }) => {
        // Closes the popover before the page changes.
        onGone()
        push(inboxEntryHref(key))
      }}
    />
  )
}
