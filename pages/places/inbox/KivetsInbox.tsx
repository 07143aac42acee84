/*
 * Joins several sources of inbox items into one page: the bots' own items first, then shared
 * projects, then, if wanted, what local agents ask. The provider is outermost, since the parts
 * inside it read bot data. The address decides which card is open: its query is turned into a key,
 * and a changed key mounts the shell afresh.
 */
import { useMemo } from "react"
import { INBOX_BOT_PARAM, INBOX_ITEM_PARAM } from "#shared/records/bots/botNotificationRoute.ts"
import { useNow, useTranslations } from "../../base/i18n/index.ts"
import { askKeyOf, useKivetInboxSource, WithProjectSource } from "../../bots/asks/index.ts"
import { DadiVudProvider } from "../../bots/procedures/index.ts"
import {
  inboxEntryOfSearch,
  InboxShell,
  useInboxCopy,
  type InboxSource
} from "../../parts/inbox/index.ts"
import { useAppNavigationSelector } from "../../service/navigation/index.ts"
import { localAskKeyOfSearch } from "./localAskKeyOfSearch.ts"
import { useLocalAsksOfInbox } from "./useLocalAsksOfInbox.tsx"

export interface KivetsInboxProps {
  /** Also what agents on this machine ask. */
  readonly withLocalAsks: boolean
}

/** What bots ask and tell, and what is new in the projects that people share with them. */
export const KivetsInbox = ({ withLocalAsks }: KivetsInboxProps) => (
  <DadiVudProvider>
    <WithProjectSource>
      {(projects) =>
        withLocalAsks ? <WithLocalAsks beside={projects} /> : <KivetsPage beside={projects} />
      }
    </WithProjectSource>
  </DadiVudProvider>
)

interface BesideProps {
  readonly beside: readonly InboxSource[]
}

/**
 * A component of its own because hooks can't be called conditionally: local asks are read only
 * where this is mounted. The time moves on once a minute.
 */
function WithLocalAsks({ beside }: BesideProps) {
  const source = useLocalAsksOfInbox(useNow({ updateInterval: 60_000 }).getTime())
  return <KivetsPage beside={[...beside, source]} />
}

function KivetsPage({ beside }: BesideProps) {
  const t = useTranslations("Bots.inbox")
  const common = useInboxCopy()
  const copy = useMemo(
    () => ({ ...common, clear: { ...common.clear, description: t("clear") } }),
    [common, t]
  )
  const openKey = useAppNavigationSelector(({ queryString }) => keyOfSearch(queryString))
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const bots = useKivetInboxSource({ now, openKey })
  return (
    // Another link opens another card.
    <InboxShell key={openKey} sources={[bots, ...beside]} copy={copy} openKey={openKey} />
  )
}

/**
 * A bot and an item count only together; with one of them missing, the local ask is tried and then
 * the general inbox entry. Null means that the address names no card.
 */
function keyOfSearch(search: string): string | null {
  const params = new URLSearchParams(search)
  const bot = params.get(INBOX_BOT_PARAM)
  const ask = params.get(INBOX_ITEM_PARAM)
  if (bot && ask) return askKeyOf(bot, ask)
  return localAskKeyOfSearch(search) ?? inboxEntryOfSearch(search)
}
