/*
 * Draws one thread that the service runs, with a composer where its user may write. It serves the
 * bot's own thread as well as those in tabs: whether the id is the orchestrator's decides on the
 * writing, the asks and the intro. The page's host gives the state and the functions that open
 * things, useThread gives the stream, the outbox and a possible refusal, and one writing object is
 * shared by the thread, its view and its composer.
 */
import { useSearch } from "@tanstack/react-router"
import { useCallback, useEffect, useMemo, useState } from "react"
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { subAgentRowOf, useChonkNames, useNow } from "../../../bots/faces/index.ts"
import {
  ThreadComposer,
  ThreadView,
  ThreadWriting,
  useThread,
  type ToolApp,
  type Workers
} from "../../../bots/thread/index.ts"
import { BOT_HIRE_PARAM } from "../../../service/navigation/index.ts"
import { BotIntro } from "./BotIntro.tsx"
import { useBotPageHost } from "./BotPageHost.ts"
import { CenteredNote } from "./CenteredNote.tsx"

/** A thread that runs with the service: what was said, and where to say more. */
export function RemoteThread({ thread }: { readonly thread: BotThread }) {
  const t = useTranslations("Bots.page")
  const { botId, bot, state, shownThreadId, openThread, openApp, openPanel, ownWriting } =
    useBotPageHost()
  const { id: threadId, title } = thread
  const { botName } = state
  const isOwn = threadId === state.orchestrator.id
  // The bot's own thread takes the page's writing, through which others on the page reach its
  // composer; any other gets one for itself. The choice is made once, at mount.
  const [writing] = useState(() => (isOwn ? ownWriting : new ThreadWriting()))
  const { [BOT_HIRE_PARAM]: hire }: Readonly<Record<string, unknown>> = useSearch({ strict: false })
  useEffect(() => {
    // The parameter only has to be there, whatever its value, and it moves the focus in the bot's
    // own thread alone.
    if (isOwn && hire !== undefined) writing.focus()
  }, [isOwn, hire, writing])
  const open = useThread({ botId, threadId, title, isOwn, restore: writing.restore })
  const now = useNow()
  const rows = useMemo(() => subAgentRowOf(state, now), [state, now])
  const workers = useMemo(
    (): Workers => ({
      activeThreadId: shownThreadId,
      byId: (id) => rows.find((row) => row.id === id) ?? null,
      // Rows can share a handle, and then the last one counts: if the first and third row have the
      // same, the third is returned.
      byHandle: (handle) => rows.findLast((row) => row.handle === handle) ?? null,
      open: openThread
    }),
    [rows, shownThreadId, openThread]
  )
  // The rows are made anew whenever the time moves on. As text, equal titles compare as equal, so
  // the map below keeps its identity and its readers see no change.
  const titles = JSON.stringify(
    rows.flatMap((row) => [
      [row.id, row.title],
      [row.handle, row.title]
    ])
  )
  // For a handle that occurs twice the later title replaces the earlier one, in line with
  // byHandle.
  const threadTitles = useMemo(() => new Map(JSON.parse(titles) as [string, string][]), [titles])
  // On the way back to a bot it is shown as it was left, and may have been read elsewhere since.
  const isOutdated = bot.kind === "ready" && bot.isRecalled && bot.connection.kind === "live"
  // Undefined means that it isn't known yet, and null that the thread has no time at which it was
  // seen.
  const openedAt = isOutdated ? undefined : (thread.seenAt ?? null)
  const [seenAt, setSeenAt] = useState(openedAt)
  // Taken over once and then kept, so the mark doesn't move while the thread is being read. If it
  // begins as undefined and the state then says 5, it becomes 5, and stays 5 when the state later
  // says 9.
  if (seenAt === undefined && openedAt !== undefined) setSeenAt(openedAt)
  // The bot's own thread gets all asks of the inbox, any other only those about itself.
  const asks = useMemo(
    () => state.inbox.filter(({ aboutThreadId }) => isOwn || aboutThreadId === threadId),
    [state.inbox, isOwn, threadId]
  )
  const onOpenApp = useCallback(
    (app: ToolApp) => openApp({ ...app, threadId }),
    [openApp, threadId]
  )
  const onOpenDocument = useCallback(
    (path: string) => void openPanel({ kind: "document", path }),
    [openPanel]
  )
  const computerCount = state.clients.length
  const chonkNames = useChonkNames()
  const { refusal, stream, outbox } = open
  // Who has written here can take that back, and needs a composer for it.
  const [hasWritten, setHasWritten] = useState(false)
  // Set while rendering and never taken back, so the composer stays after the outbox has emptied.
  if (outbox.length > 0 && !hasWritten) setHasWritten(true)
  const whyNot = refusal && t("thread_refused", { refusal })
  // The note replaces the thread only if there is no stream and nothing was written here.
  // Otherwise the refusal stands below the messages.
  if (whyNot !== null && !stream && !hasWritten) return <CenteredNote text={whyNot} />
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <ThreadView
        botId={botId}
        threadId={threadId}
        botName={botName}
        thread={open}
        writing={writing}
        workers={workers}
        chonkNames={chonkNames}
        threadTitles={threadTitles}
        seenAt={seenAt}
        asks={asks}
        computerCount={computerCount}
        onOpenApp={onOpenApp}
        intro={isOwn && <BotIntro />}
        onOpenDocument={onOpenDocument}
      />
      {whyNot !== null && (
        <p role="status" className="px-4 pb-4 text-center text-ui-sm text-muted">
          {whyNot}
        </p>
      )}
      {(whyNot === null || hasWritten) && (
        <ThreadComposer
          botId={botId}
          threadId={isOwn ? null : threadId}
          botName={botName}
          thread={open}
          inbox={asks}
          computerCount={computerCount}
          writing={writing}
        />
      )}
    </div>
  )
}
