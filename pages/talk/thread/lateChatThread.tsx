import { createLateComponent } from "../../base/design-system/index.ts"
import { MessagesSkeleton } from "../../parts/landing/index.ts"
import type { ChatThreadProps } from "./ChatThread.tsx"

/** Messages, markdown and what stands in answers: a new chat has none of it. */
export const ChatThread = createLateComponent<ChatThreadProps>(
  async () => (await import("./ChatThread.tsx")).ChatThread,
  ChatThreadPlaceholder
)

function ChatThreadPlaceholder() {
  return (
    <div aria-busy className="min-h-0 flex-1 overflow-hidden px-6 pt-6">
      <div className="mx-auto w-full max-w-measure">
        <MessagesSkeleton nbMessages={4} />
      </div>
    </div>
  )
}
