import { useCallback, useMemo, useState } from "react"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import { AskTray, toTrayAsk } from "../../../bots/asks/index.ts"
import { subAgentRowOf, useChonkNames, useNow } from "../../../bots/faces/index.ts"
import {
  ThreadComposer,
  ThreadView,
  useThread,
  type OutboxMessage,
  type Workers
} from "../../../bots/thread/index.ts"
import { ChatInputContainer, useChatInput } from "../../../talk/composer/index.ts"

interface RemoteThreadProps {
  readonly botId: string
  readonly state: BotStateView
  readonly thread: BotThread
  readonly onOpen: (threadId: string) => void
}

/** A thread that runs with the service: what was said, and where to say more. */
export function RemoteThread({ botId, state, thread, onOpen }: RemoteThreadProps) {
  const { id: threadId, title } = thread
  const { botName } = state
  const input = useChatInput()
  const restore = useCallback(
    ({ text }: OutboxMessage) => {
      const { message } = input.current?.getValues() ?? {}
      const before = message?.length ? [{ type: "text" as const, content: "\n\n" }, ...message] : []
      input.current?.setValues({ message: [{ type: "text", content: text }, ...before] })
      input.current?.focus("end")
    },
    [input]
  )
  const open = useThread({ botId, threadId, title, restore })
  const now = useNow()
  const rows = useMemo(() => subAgentRowOf(state, now), [state, now])
  const workers = useMemo(
    (): Workers => ({
      activeThreadId: null,
      byId: (id) => rows.find((row) => row.id === id) ?? null,
      byHandle: (handle) => rows.findLast((row) => row.handle === handle) ?? null,
      open: onOpen
    }),
    [rows, onOpen]
  )
  const titles = JSON.stringify(
    rows.flatMap((row) => [
      [row.id, row.title],
      [row.handle, row.title]
    ])
  )
  const threadTitles = useMemo(() => new Map(JSON.parse(titles) as [string, string][]), [titles])
  const [seenAt] = useState(thread.seenAt ?? null)
  const isOwn = threadId === state.orchestrator.id
  const asks = useMemo(
    () => state.inbox.filter(({ aboutThreadId }) => isOwn || aboutThreadId === threadId),
    [state.inbox, isOwn, threadId]
  )
  const computerCount = state.clients.length
  const trayAsks = useMemo(
    () => asks.map((item) => toTrayAsk(botId, botName, item)),
    [asks, botId, botName]
  )
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <ThreadView
        botId={botId}
        threadId={threadId}
        botName={botName}
        thread={open}
        workers={workers}
        chonkNames={useChonkNames()}
        threadTitles={threadTitles}
        seenAt={seenAt}
        asks={asks}
        computerCount={computerCount}
        onOpenApp={null}
        onOpenDocument={null}
      />
      <ChatInputContainer className="composer-at-end pb-4">
        <AskTray
          asks={trayAsks}
          now={now}
          computerCount={computerCount}
          onEmptied={() => input.current?.focus()}
        />
        <ThreadComposer botId={botId} threadId={threadId} botName={botName} send={open.send} />
      </ChatInputContainer>
    </div>
  )
}
