import { memo } from "react"
import { Message, type MessageProps } from "../Message.tsx"
import { MessageBar } from "./MessageBar.tsx"

/** A message as chats show it. It is drawn again only when it has changed itself. */
export const MessageWithBar = memo(function MessageWithBar(props: MessageProps) {
  return (
    <Message {...props}>
      <MessageBar {...props} />
    </Message>
  )
})
