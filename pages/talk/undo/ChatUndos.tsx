import type { ReactNode } from "react"
import { useTalkHost } from "../host/index.ts"
import { ChangeSetUndosProvider } from "./ChangeSetUndos.tsx"
import { AskBeforeRewindProvider } from "./rewind/AskBeforeRewind.tsx"
import { useRewindQuestion } from "./rewind/useRewindQuestion.tsx"
import { useChangeSetUndoApi } from "./useChangeSetUndoApi.ts"
import { useChangeSetUndos } from "./useChangeSetUndos.ts"

export interface ChatUndosProps {
  /** Whether folders can be shared with this chat. */
  readonly isOffered: boolean
  readonly children: ReactNode
}

/** Stands around a chat, and lets people take back what its assistant did to their files. */
export function ChatUndos({ isOffered, children }: ChatUndosProps) {
  const { chatId } = useTalkHost()
  const undos = useChangeSetUndos(useChangeSetUndoApi(isOffered), chatId)
  const { ask, question } = useRewindQuestion(undos)
  return (
    <ChangeSetUndosProvider value={undos}>
      <AskBeforeRewindProvider value={ask}>{children}</AskBeforeRewindProvider>
      {question}
    </ChangeSetUndosProvider>
  )
}
