/*
 * Turns an open thread into a scrollable list of entries. The stream and the outbox are read into
 * blocks, the visit and the asks join them in useThreadEntries, and the scroller draws each entry
 * through ThreadEntryView. What blocks need beyond their entry reaches them through the host in
 * ThreadHostContext. Until the visit is shown, only unsent messages and a loader appear. Much here
 * is memoized to keep identities stable, because a new host draws every block that reads it again.
 */
import { useCallback, useMemo, useRef, useState, type ReactNode } from "react"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { SivoLoaderCentered, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ThreadScroller, type EarlierHistory } from "../../../talk/scroll/index.ts"
import { useAppTools } from "../apps/appTools.ts"
import { QuoteMenu } from "../quotes/QuoteMenu.tsx"
import { foldOf } from "../reading/entryOfMessage.ts"
import { useReading } from "../reading/useReading.ts"
import { useVisit } from "../reading/useVisit.ts"
import { latestOf } from "../rows/entries.ts"
import { createThreadReader } from "../rows/readThread.ts"
import type { ThreadEntry } from "../rows/Wake.ts"
import { reportedEndsOf, type Workers } from "../rows/workers.ts"
import { emptyStream } from "../stream/BotThreadStream.ts"
import { useThreadArrival } from "../stream/threadArrivals.ts"
import { useSameList } from "../useSameList.ts"
import type { OpenThread } from "../useThread.ts"
import { useThreadCopy } from "../words/useThreadCopy.ts"
import { BotTurnRail } from "./BotTurnRail.tsx"
import { OlderMessagesRow } from "./OlderMessagesRow.tsx"
import { isCardAtEnd, showRow } from "./showRow.ts"
import { SpokenArrivals } from "./SpokenArrivals.tsx"
import { Starters } from "./Starters.tsx"
import { ThreadEntryView } from "./ThreadEntryView.tsx"
import { ThreadHostContext, type ThreadHost } from "./ThreadHost.ts"
import { ToNewRows } from "./ToNewRows.tsx"
import { useThreadEntries } from "./useThreadEntries.ts"

/**
 * These four go into the host just as they come.
 */
export interface ThreadViewProps extends Pick<
  ThreadHost,
  "computerCount" | "writing" | "onOpenApp" | "onOpenDocument"
> {
  readonly botId: string
  readonly threadId: string
  readonly botName: string
  readonly thread: OpenThread
  readonly workers: Workers | null
  readonly chonkNames: ReadonlyMap<string, string>
  readonly threadTitles: ReadonlyMap<string, string>
  /** Up to there its user had read when the thread was opened. Undefined as long as nobody knows. */
  readonly seenAt: number | null | undefined
  /** What the bot puts before its user in this thread. */
  readonly asks: readonly InboxItem[]
  /** Stands before the very first message. */
  readonly intro?: ReactNode
}

/** What a bot and its user have said and done in one thread. */
export function ThreadView({
  botId,
  threadId,
  botName,
  thread,
  workers,
  chonkNames,
  threadTitles,
  seenAt,
  asks,
  computerCount,
  writing,
  onOpenApp,
  onOpenDocument,
  intro
}: ThreadViewProps) {
  const t = useTranslations("Bots.thread")
  const copy = useThreadCopy()
  const frame = useRef<HTMLDivElement>(null)
  const { stream, outbox, older, sentKey, onOutboxAction } = thread
  const appTools = useAppTools(botId, stream?.session?.messages ?? noMessages)
  const reading = useMemo(
    () => ({ copy, appTools, chonkNames, threadTitles }),
    [copy, appTools, chonkNames, threadTitles]
  )
  const isWorking = stream?.session?.activeTurn !== undefined
  // React calls createThreadReader once, on mounting, so one reader serves all renders and the
  // memo below isn't upset by a new one.
  const [readThread] = useState(createThreadReader)
  // Without a stream an empty one is read, so that messages of the outbox still become blocks.
  const { blocks, work } = useMemo(
    () => readThread(stream ?? emptyStream, reading, outbox, isWorking),
    [readThread, stream, reading, outbox, isWorking]
  )

  const arrival = useThreadArrival(threadId)
  // Undefined has to survive here: it means that nobody knows yet, while null is an answer.
  // useReading below gets null for both.
  const readBefore = seenAt === undefined ? undefined : latestOf([seenAt, arrival.readTo])
  const visit = useVisit({ thread, blocks, asks, seenAt: readBefore, arrival, sentKey })
  // SpokenArrivals is mounted only once this is set, and it takes the finished entries of that
  // moment as known. Mounted before the entries are there, it would take them for arrivals.
  const { opening } = visit
  const entries = useThreadEntries(blocks, asks, visit, {
    hasEarlier: older.status !== "none",
    style: copy.style
  })
  useReading({
    botId,
    threadId,
    frame,
    entries,
    seenAt: seenAt ?? null,
    arrival,
    visit
  })
  // What was written stays in sight also where the thread itself can't be reached.
  const unsent = useMemo(() => entries.filter(isUnsent), [entries])
  // Wrapped so that new functions from the visit don't lead to a new host.
  const showEntry = useSivoStableCallback(visit.showEntry)
  const showMessage = useSivoStableCallback(visit.showMessage)
  // The scroller knows rows only by the ids of entries. If foldOf finds an entry for the wanted
  // key, the id of that entry takes its place; otherwise the key stays as it is.
  const placement = useMemo(() => {
    if (!visit.placement) return null
    const { itemKey } = visit.placement
    return { ...visit.placement, itemKey: foldOf(entries, itemKey)?.id ?? itemKey }
  }, [entries, visit.placement])
  // Only a change of this number matters. It is part of the scroller's requestKey, so going from 0
  // to 1 makes a new key even though sentKey is the same.
  const [endRequest, setEndRequest] = useState(0)
  // Does nothing unless the card of the answer is at the end. The ref and the setter keep their
  // identity, so it needs no dependencies.
  const showSent = useCallback((inboxItemId: string) => {
    if (isCardAtEnd(frame.current, inboxItemId)) setEndRequest((count) => count + 1)
  }, [])

  // The map of ends goes into the host, so it hangs on sameWork and not on work, which can be a
  // new list after each reading of the thread.
  const sameWork = useSameList(work)
  const ends = useMemo(() => reportedEndsOf(sameWork), [sameWork])
  // A new object here gets past the memo of ThreadEntryView and reaches every block that uses the
  // host, so each value in it has to be listed below. Workers of null stay null; otherwise
  // reportedEnd is replaced by a look into ends, with null for an id that isn't there.
  const host = useMemo(
    (): ThreadHost => ({
      botName,
      copy,
      computerCount,
      workers: workers && { ...workers, reportedEnd: (id) => ends.get(id) ?? null },
      showEntry,
      showMessage,
      showSent,
      writing,
      onOutboxAction,
      onOpenApp,
      onOpenDocument
    }),
    [
      botName,
      copy,
      computerCount,
      workers,
      ends,
      showEntry,
      showMessage,
      showSent,
      writing,
      onOutboxAction,
      onOpenApp,
      onOpenDocument
    ]
  )
  // It never changes, as all that a block needs besides its entry comes from the context.
  const drawEntry = useCallback((entry: ThreadEntry) => <ThreadEntryView entry={entry} />, [])
  // The intro stands only where the beginning is really at hand: there is a stream, it isn't a
  // saved one, and nothing older is left to load. Without an intro the Starters don't appear
  // either.
  const beginning = stream && !thread.isSaved && older.status === "none" && intro
  // After a failure loadWithinScreen is off, and OlderMessagesRow offers a button to try again.
  const earlierHistory: EarlierHistory =
    older.status === "none"
      ? { status: "none" }
      : {
          status: "available",
          loadWithinScreen: older.status !== "failed",
          load: async () => older.load()
        }
  return (
    <ThreadHostContext value={host}>
      <div ref={frame} className="@container/session relative flex min-h-0 flex-1 flex-col">
        <QuoteMenu frame={frame} />
        <ThreadScroller
          conversationKey={`${botId} ${threadId}`}
          label={t("conversation", { bot: botName })}
          items={visit.isShown ? entries : unsent}
          loadingContent={
            visit.isShown ? (
              beginning && (
                <>
                  {beginning}
                  <Starters />
                </>
              )
            ) : (
              <SivoLoaderCentered />
            )
          }
          getItemKey={getEntryKey}
          renderItem={drawEntry}
          isGenerating={isWorking}
          requestKey={`${sentKey} ${endRequest}`}
          placement={placement}
          onPlaced={showRow}
          earlierHistory={earlierHistory}
          contentStartSlot={
            <>
              <OlderMessagesRow older={older} />
              {beginning}
            </>
          }
          renderFloatingSlot={({ isAtEnd, scrollToEnd }) =>
            !isAtEnd && (
              <ToNewRows
                frame={frame}
                entries={entries}
                arrival={arrival}
                scrollToEnd={scrollToEnd}
                onShow={visit.readFrom}
              />
            )
          }
        />
        <BotTurnRail entries={entries} frame={frame} onSelect={showEntry} />
        {opening && <SpokenArrivals entries={entries} />}
      </div>
    </ThreadHostContext>
  )
}

/**
 * One array for all renders; a literal in the call would be a new argument for useAppTools each
 * time.
 */
const noMessages: readonly never[] = []
const isUnsent = (entry: ThreadEntry): boolean =>
  entry.kind === "item" && entry.item.kind === "pending_user"
/**
 * Placement relies on these keys, too.
 */
const getEntryKey = ({ id }: ThreadEntry): string => id
