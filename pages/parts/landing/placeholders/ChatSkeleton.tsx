/*
 * Puts four placeholder messages, question and answer in turn, above a placeholder composer. The
 * messages take the height that is left and are cut off where they do not fit, so the composer
 * keeps its place at the bottom. Both use the same width formula, which lines up their edges.
 */
import { cn } from "../../../base/design-system/index.ts"
import { ChatInputSkeleton } from "./ChatInputSkeleton.tsx"
import { MessagesSkeleton } from "./MessagesSkeleton.tsx"

/** Stands for a conversation and its composer. */
export function ChatSkeleton({ className }: { readonly className?: string | undefined }) {
  return (
    <div
      aria-busy
      className={cn("flex min-h-0 w-full flex-1 flex-col overflow-hidden pt-6", className)}
    >
      <div className="mx-auto min-h-0 w-[min(var(--measure)+2*var(--hang),100%-32px)] flex-1 overflow-hidden px-(--hang)">
        <MessagesSkeleton nbMessages={4} />
      </div>
      <ChatInputSkeleton className="mx-auto mb-4 w-[min(var(--measure)+2*var(--hang),100%-32px)]" />
    </div>
  )
}
