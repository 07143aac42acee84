/*
 * Joins the asks and notices of the user's bots into one source for the inbox: rows, cards,
 * records, faces and a loading state. The list from `useAllInbox` becomes entries, the writes from
 * `useInbox` are laid over them, and rows and cards are both drawn from that result, so they
 * agree. What a user does in a card goes back through `useInbox`, whose store changes the writes
 * and so the entries. Connection asks are answered from here too, without a card being open.
 */
import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  placingOf,
  wordsOf,
  type InboxShellEntry,
  type InboxSource,
  type RowLine
} from "../../../parts/inbox/index.ts"
import { botPageHref, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { useIsOverdue } from "../../../service/query/index.ts"
import { BotIdContext } from "../../procedures/index.ts"
import { AskCard } from "../cards/AskCard.tsx"
import { AskRecord } from "../cards/AskRecord.tsx"
import { itemText, sendsVia, trayRowTitle } from "../words/itemText.ts"
import { outcomeOf } from "../words/outcomes.ts"
import { useAskTexts, type AskTexts } from "../words/useAskTexts.ts"
import { toEntries, type KivetInboxEntry } from "./kivetEntries.ts"
import { isTooLong, type KivetAskWrite } from "./kivetWrites.ts"
import { ListedChonkFace } from "./ListedChonkFace.tsx"
import { SendsIcon } from "./SendsIcon.tsx"
import { useAllInbox } from "./useAllInbox.ts"
import { useAnswerConnected } from "./useAnswerConnected.ts"
import { useInbox } from "./useInbox.ts"

export const KIVET_SOURCE_ID = "bots"

/** Nobody here knows how many computers somebody has, and to name the one that is meant is never wrong. */
const COMPUTER_COUNT = 2

export interface KivetInboxOptions {
  readonly now: number
  /** The entry that the page was opened for. */
  readonly openKey: string | null
}

/** What all bots ask and tell, as a source of an inbox. */
export function useKivetInboxSource({ now, openKey }: KivetInboxOptions): InboxSource {
  const t = useAskTexts()
  const { push } = useAppNavigationActions()
  const { all, kivets, isAwaited } = useAllInbox(openKey)
  const { writes, ...inbox } = useInbox(now)
  const { data } = all
  const listed = useMemo(
    () => (data ? toEntries(data, (item) => itemText(item, COMPUTER_COUNT, t)) : []),
    [data, t]
  )
  // An open item gives way to the one its write expects or got back. The map keeps the order of
  // the list and lets the render functions find an ask by key.
  const asks = useMemo(
    () =>
      new Map(
        listed.map((entry) => [
          entry.key,
          { ...entry, item: itemAfter(entry.item, writes.get(entry.key)) }
        ])
      ),
    [listed, writes]
  )
  const entries = useMemo(
    () => Array.from(asks.values(), (ask) => toShellEntry(ask, writes.get(ask.key), now, t)),
    [asks, writes, now, t]
  )
  // Gets the items as listed, since `writes` already tells it which were dealt with. The bot is
  // named because an inbox of all bots has no single one that is meant.
  useAnswerConnected(
    listed,
    writes,
    ({ botId, item }, answer) => void inbox.answer(item.inboxItemId, answer, botId)
  )
  // Being absent from the list proves nothing while a read for `openKey` is still awaited. Once
  // that is done, a missing entry no longer holds the page in loading.
  const known = useSourceState(all, asks)
  // What it was opened for may be newer than the list.
  const isMissing = isAwaited && openKey !== null && !asks.has(openKey)
  const renderCard: InboxSource["renderCard"] = ({ key }, onActed) => {
    // The key may be of an entry that has since left the list; then there is no card.
    const ask = asks.get(key)
    if (!ask) return null
    const { botId, chonkName, item } = ask
    const { inboxItemId } = item
    return (
      <BotIdContext value={botId}>
        <AskCard
          key={inboxItemId}
          botId={botId}
          botName={chonkName}
          item={item}
          write={writes.get(key) ?? null}
          computerCount={COMPUTER_COUNT}
          onAnswer={(answer) => {
            // One that is too long stays, and says so.
            if (!isTooLong(answer)) onActed("answered")
            // The promise is handed on so that the card learns whether the service has the answer.
            // The other actions drop theirs.
            return inbox.answer(inboxItemId, answer, botId)
          }}
          onDismiss={() => {
            // Told before the write is sent, so the inbox can move on without waiting for the
            // service.
            onActed("dismissed")
            void inbox.dismiss(inboxItemId, botId)
          }}
          onSnooze={() => {
            // For the inbox a snooze is the same as a dismissal: the ask goes out of sight.
            onActed("dismissed")
            void inbox.snooze(inboxItemId, botId)
          }}
          onDecidePlugin={(decision) => {
            onActed("answered")
            void inbox.decidePlugin(item, decision, botId)
          }}
          onOpenDocument={(documentPath) =>
            push(botPageHref({ botId, threadId: null, documentPath }))
          }
        />
      </BotIdContext>
    )
  }
  // Only a ready state turns into loading for the missing entry. A failed one stays visible, with
  // its way to retry.
  return {
    id: KIVET_SOURCE_ID,
    state: isMissing && known.kind === "ready" ? { kind: "loading" } : known,
    entries,
    renderFace({ ownerKey }, { size, isAsleep }) {
      // The shell knows owners just by key, so the bot's id is read back out of it.
      const botId = botIdOfOwner(ownerKey)
      return (
        <ListedChonkFace
          botId={botId}
          name=""
          size={size === "row" ? "inbox-card" : "row"}
          isAsleep={isAsleep}
          kivets={kivets}
        />
      )
    },
    renderBadge({ key }) {
      const ask = asks.get(key)
      const sends = ask && sendsVia(ask.item)
      return sends ? <SendsIcon sends={sends} /> : null
    },
    renderCard,
    renderRecord({ key }) {
      const ask = asks.get(key)
      return (
        ask && (
          <AskRecord
            key={ask.item.inboxItemId}
            botId={ask.botId}
            botName={ask.chonkName}
            item={ask.item}
            write={writes.get(key) ?? null}
          />
        )
      )
    },
    open({ key }) {
      const ask = asks.get(key)
      if (!ask) return
      const { botId, item } = ask
      // An ask that is about no thread leads to the bot's page itself.
      push(botPageHref({ botId, threadId: item.aboutThreadId ?? null, documentPath: null }))
    }
  }
}

/** What somebody has just answered must not ask again because a list was read before. */
const itemAfter = (
  item: KivetInboxEntry["item"],
  write: KivetAskWrite | undefined
): KivetInboxEntry["item"] => (item.status === "open" && write?.item ? write.item : item)

/**
 * These two must change together: "k1" becomes "bot k1", and cutting off the four characters of
 * "bot " gives "k1" again.
 */
const ownerKeyOf = (botId: string): string => `bot ${botId}`
const botIdOfOwner = (ownerKey: string): string => ownerKey.slice("bot ".length)

function toShellEntry(
  { key, ownerId, chonkName, item, text, threadTitle }: KivetInboxEntry,
  write: KivetAskWrite | undefined,
  now: number,
  t: AskTexts
): InboxShellEntry {
  // The shell takes undefined where an item has null. An item with no settling time is placed by
  // when it was created.
  const placing = placingOf(
    {
      ...item,
      snoozedUntil: item.snoozedUntil ?? undefined,
      settledAt: item.settledAt ?? item.createdAt
    },
    now
  )
  const outcome = outcomeOf(item, t)
  // A row with an outcome shows the name and that outcome; otherwise the name and, if there is
  // one, the thread. For a bot "Ada" in the thread "Prices" without an outcome it reads "Ada ·
  // Prices".
  const line: RowLine =
    outcome.length > 0
      ? [chonkName, " · ", ...outcome]
      : [chonkName, ...(threadTitle === null ? [] : [` · ${threadTitle}`])]
  // Trouble with the write takes the place of the whole line further down, though the search text
  // keeps the outcome.
  const trouble = troubleOf(write, t)
  return {
    key,
    sourceId: KIVET_SOURCE_ID,
    placing,
    createdAt: item.createdAt,
    ownerKey: ownerKeyOf(ownerId),
    ownerName: chonkName,
    searchText: [text, chonkName, threadTitle, ...outcome.map(wordsOf)].filter(Boolean).join("\n"),
    title: trayRowTitle(item, chonkName, t),
    line: trouble === null ? line : [{ strong: trouble }],
    where: threadTitle,
    openLabel: t("card.open_thread")
  }
}

/** Why something stands there again that was answered. */
function troubleOf(write: KivetAskWrite | undefined, t: AskTexts): string | null {
  // A write with an item already shows its result in the row. One without is explained: "too_long"
  // takes the words of that state, and a write still being sent takes those for a slow one.
  if (!write || write.item || write.state === "sent" || write.state === "snoozed") return null
  return t(`write.${write.state === "sending" ? "slow" : write.state}`)
}

function useSourceState(
  { data, isError, isFetching, failureCount, refetch }: ReturnType<typeof useAllInbox>["all"],
  asks: ReadonlyMap<string, KivetInboxEntry>
): InboxSource["state"] {
  const t = useTranslations("Bots.inbox")
  const isSlow = useIsOverdue(data === undefined)
  // One owner for each key, however many asks it has. A map keeps the place of the first entry and
  // the name of the last.
  const owners = useMemo(
    () =>
      [
        ...new Map(
          Array.from(asks.values(), ({ ownerId, chonkName }) => [ownerKeyOf(ownerId), chonkName])
        )
      ].map(([key, name]) => ({ key, name })),
    [asks]
  )
  // Each problem carries its own retry, and `isRetrying` is true during any fetch of the list, not
  // just one started by that retry.
  const problemOf = (text: string) => ({
    text,
    isRetrying: isFetching,
    retry: () => void refetch()
  })
  // Data goes first: when a later read fails, the old list stays usable and the failure is shown
  // as something missing from it.
  if (data) {
    const missing = isError ? problemOf(t("list_failed")) : null
    return { kind: "ready", owners, more: null, missing }
  }
  // It is tried some times more before it counts as an error, and others' asks can be answered meanwhile.
  if (isError || failureCount > 0) return { kind: "failed", ...problemOf(t("list_failed")) }
  // No failure so far, just no answer. After a while the wait is shown as a problem that can be
  // retried.
  return isSlow ? { kind: "failed", ...problemOf(t("list_slow")) } : { kind: "loading" }
}
