import { QueryClientProvider } from "@tanstack/react-query"
import { useMemo } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { getShownTodoListByItemKey } from "../../places/code/index.ts"
import { queryClient } from "../../service/query/index.ts"
import { ChatInputProvider } from "../../talk/composer/index.ts"
import type { SessionMessage } from "../session-records/index.ts"
import {
  foldQuietLoopRuns,
  buildThreadItems,
  SessionThreadHostContext,
  type SessionThreadHost
} from "../session/index.ts"
import { troubledSession, workingSession } from "./examples/aSession.ts"
import { SessionThread } from "./SessionThread.tsx"

/**
 * Without a session id, useMessageFiles asks the service for nothing. The actions are empty
 * functions rather than missing ones, because UserItem leaves out the button of an action that is
 * missing.
 */
const host: SessionThreadHost = {
  projectId: "p",
  sessionId: null,
  rewind: () => {},
  resend: () => {},
  change: () => {},
  discard: () => {},
  retryTurn: () => {},
  retryableItemKey: "assistant:3",
  isRetrying: false,
  forkBoundaryEntryId: null,
  openForkSource() {},
  forkAfter: () => {},
  summarize: () => {},
  summarizedEntryId: null,
  drawApp: null
}

interface ThreadProps {
  readonly messages: readonly SessionMessage[]
  readonly status: "running" | "waiting"
}

function Thread({ messages, status }: ThreadProps) {
  // The examples pass imported arrays, which stay the same objects, so drawing again doesn't build
  // the items again.
  const items = useMemo(
    () => foldQuietLoopRuns(buildThreadItems(messages, status), undefined, []),
    [messages, status]
  )
  // Both examples use the one imported query client, and so share its cache.
  return (
    <QueryClientProvider client={queryClient}>
      <ChatInputProvider>
        <SessionThreadHostContext value={host}>
          <div className="flex h-dvh">
            <SessionThread
              conversationKey="example"
              items={items}
              todoListByItemKey={getShownTodoListByItemKey(items)}
              requestKey={null}
            />
          </div>
        </SessionThreadHostContext>
      </ChatInputProvider>
    </QueryClientProvider>
  )
}

export default {
  title: "Coding sessions",
  examples: {
    "At work": {
      Example: () => <Thread messages={workingSession} status="running" />,
      frameHeight: 900
    },
    Troubles: {
      Example: () => <Thread messages={troubledSession} status="waiting" />,
      frameHeight: 1100
    }
  }
} satisfies GallerySection
