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
    <div aria-busy className="min-h-0 flex-1 overflow-hidden pt-6">
      <div className="mx-auto w-[min(var(--measure),100%-2*var(--hang)-32px)]">
        <MessagesSkeleton nbMessages={4} />
      </div>
    </div>
  )
}
