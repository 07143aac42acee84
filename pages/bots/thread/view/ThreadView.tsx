import { useCallback, useMemo, useState } from "react"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChatShell, type EarlierHistory } from "../../../talk/scroll/index.ts"
import { useAppTools } from "../apps/appTools.ts"
import { toSessionItems } from "../items/threadItems.ts"
import { withPending } from "../items/withPending.ts"
import { foldQuietRuns, withDayMarks } from "../rows/entries.ts"
import { inlineAsksOf } from "../rows/inlineAsks.ts"
import { entryRow, newLineOf } from "../rows/readRows.ts"
import type { ThreadEntry } from "../rows/Wake.ts"
import { toWakeItems } from "../rows/wakeGroups.ts"
import { toThreadEntries } from "../rows/wakes.ts"
import { reportedEndsOf, type Workers } from "../rows/workers.ts"
import type { OpenThread } from "../useThread.ts"
import { useThreadCopy } from "../words/useThreadCopy.ts"
import { ThreadEntryView } from "./ThreadEntryView.tsx"
import { ThreadHostContext, type ThreadHost } from "./ThreadHost.ts"

export interface ThreadViewProps extends Pick<
  ThreadHost,
  "computerCount" | "onOpenApp" | "onOpenDocument"
> {
  readonly botId: string
  readonly threadId: string
  readonly botName: string
  readonly thread: OpenThread
  readonly workers: Workers | null
  readonly chonkNames: ReadonlyMap<string, string>
  readonly threadTitles: ReadonlyMap<string, string>
  /** Up to there its user had read when the thread was opened. */
  readonly seenAt: number | null
  /** What the bot puts before its user in this thread. */
  readonly asks: readonly InboxItem[]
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
  onOpenApp,
  onOpenDocument
}: ThreadViewProps) {
  const t = useTranslations("Bots.thread")
  const copy = useThreadCopy()
  const { stream, outbox, older, onOutboxAction } = thread
  const appTools = useAppTools(botId, stream?.session?.messages ?? noMessages)
  const reading = useMemo(
    () => ({ copy, appTools, chonkNames, threadTitles }),
    [copy, appTools, chonkNames, threadTitles]
  )
  const items = useMemo(() => {
    const told = stream ? toSessionItems(stream, reading) : []
    return withPending(told, outbox)
  }, [stream, reading, outbox])
  const isWorking = stream?.session?.activeTurn !== undefined
  const [firstSeenAt] = useState(seenAt)
  const entries = useMemo(() => {
    const blocks = toThreadEntries(toWakeItems(items), isWorking)
    const line = newLineOf(blocks.map(entryRow), firstSeenAt)
    const folded = foldQuietRuns(blocks, line?.rowId ?? null)
    return [...withDayMarks(folded, copy.style), ...inlineAsksOf(asks)]
  }, [items, isWorking, copy, firstSeenAt, asks])

  const ends = useMemo(() => reportedEndsOf(items), [items])
  const host = useMemo(
    (): ThreadHost => ({
      botName,
      copy,
      computerCount,
      workers: workers && { ...workers, reportedEnd: (id) => ends.get(id) ?? null },
      onOutboxAction,
      onOpenApp,
      onOpenDocument
    }),
    [botName, copy, computerCount, workers, ends, onOutboxAction, onOpenApp, onOpenDocument]
  )
  const drawEntry = useCallback((entry: ThreadEntry) => <ThreadEntryView entry={entry} />, [])
  const lastWake = entries.findLast((entry) => entry.kind === "wake")
  const earlierHistory: EarlierHistory =
    older.status === "none"
      ? { status: "none" }
      : { status: "available", loadWithinScreen: true, load: async () => older.load() }
  return (
    <ThreadHostContext value={host}>
      <div className="@container/session relative flex min-h-0 flex-1 flex-col">
        <ChatShell
          conversationKey={`${botId} ${threadId}`}
          label={t("conversation", { bot: botName })}
          items={entries}
          getItemKey={getEntryKey}
          renderItem={drawEntry}
          activeExchange={lastWake && { itemKey: lastWake.id, isGenerating: isWorking }}
          requestKey={outbox.at(-1)?.key ?? null}
          earlierHistory={earlierHistory}
        />
      </div>
    </ThreadHostContext>
  )
}

const noMessages: readonly never[] = []
const getEntryKey = ({ id }: ThreadEntry): string => id
