import { cn } from "../../../base/design-system/index.ts"
import { ChatInputSkeleton } from "./ChatInputSkeleton.tsx"
import { MessagesSkeleton } from "./MessagesSkeleton.tsx"

/** Stands for a conversation and its composer. */
export function ChatSkeleton({ className }: { readonly className?: string | undefined }) {
  return (
    <div
      aria-busy
      className={cn("flex min-h-0 w-full flex-1 flex-col overflow-hidden px-6 pt-6", className)}
    >
      <div className="mx-auto min-h-0 w-full max-w-measure flex-1 overflow-hidden">
        <MessagesSkeleton nbMessages={4} />
      </div>
      <ChatInputSkeleton className="mx-auto my-4 w-full max-w-[calc(var(--measure)+2*var(--hang))]" />
    </div>
  )
}
