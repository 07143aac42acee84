import { useMemo } from "react"
import {
  noteWrittenTo,
  ThreadComposer,
  useThread,
  type OpenThread
} from "../../../bots/thread/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"

/** Writes to the chief from another page. What somebody has begun here stands in its thread, too. */
export function PlaceComposer({ onSent }: { readonly onSent: () => void }) {
  const { botId, state, ownWriting } = useBotPageHost()
  const { id: threadId, title } = state.orchestrator
  const thread = useThread({ botId, threadId, title, isOwn: true, restore: ownWriting.restore })
  const sending = useMemo(
    (): OpenThread => ({
      ...thread,
      async send(...message) {
        const key = await thread.send(...message)
        if (key !== null) {
          noteWrittenTo(botId)
          onSent()
        }
        return key
      }
    }),
    [thread, botId, onSent]
  )
  return (
    <ThreadComposer
      botId={botId}
      threadId={null}
      botName={state.botName}
      thread={sending}
      // What waits for an answer stands in the thread itself.
      inbox={null}
      computerCount={state.clients.length}
      writing={ownWriting}
    />
  )
}
