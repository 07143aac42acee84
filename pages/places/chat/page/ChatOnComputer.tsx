import type { ReactNode } from "react"
import { ChatApprovals } from "../../../talk/approvals/index.ts"
import { ChatFolders, useAreFoldersOffered } from "../../../talk/local-folders/index.ts"
import { ChatUndos } from "../../../talk/undo/index.ts"

/** What the assistant of the chat around does on this computer: its folders, its questions, and the way back. */
export function ChatOnComputer({ children }: { readonly children: ReactNode }) {
  const isOffered = useAreFoldersOffered()
  return (
    <ChatUndos isOffered={isOffered}>
      <ChatFolders />
      {isOffered && <ChatApprovals isOffered />}
      {children}
    </ChatUndos>
  )
}
