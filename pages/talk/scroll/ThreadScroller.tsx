import { ChatShell, type ChatShellProps } from "./ChatShell.tsx"

export type ThreadScrollerProps<Item> = Omit<ChatShellProps<Item>, "activeExchange" | "readingLine">

/**
 * The page that a thread is read on, in which others begin to speak by themselves. No exchange has a place
 * of its own at the top, so nothing new pushes away what was just written: the view follows the end, or
 * keeps what stands in its middle.
 */
export const ThreadScroller = <Item,>(props: ThreadScrollerProps<Item>) => (
  <ChatShell {...props} readingLine="center" />
)
