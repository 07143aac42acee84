import type { FloatingSlotProps } from "../../talk/scroll/index.ts"
import { ChatScrollToBottomButton } from "../../talk/thread/index.ts"

interface CodeChatShellFloatingSlotProps extends FloatingSlotProps {
  readonly label: string
}

/** The way to the end, while the reader is elsewhere. */
export const CodeChatShellFloatingSlot = ({
  isAtEnd,
  label,
  scrollToEnd
}: CodeChatShellFloatingSlotProps) =>
  !isAtEnd && <ChatScrollToBottomButton label={label} onClick={scrollToEnd} />
