import { useMemo, type ReactNode } from "react"
import {
  createOpenUiRenderer,
  LLMImage,
  OpenUiStateProvider
} from "../../../parts/generated-interface/index.ts"
import { useMessageContext } from "../../message-model/index.ts"
import { enteredInChats } from "./enteredInChats.ts"
import { hostLinks } from "./hostLinks.tsx"

const OpenUiRenderer = createOpenUiRenderer({ ...hostLinks, Image: LLMImage })

export interface AnswerProgramProps {
  readonly program: string
  /** More of it is to come. */
  readonly isStreaming: boolean
  /** Stands for a program that describes nothing to show. */
  readonly fallback: ReactNode
}

/** An interface that an answer holds as a program. */
export function AnswerProgram(props: AnswerProgramProps) {
  const message = useMessageContext()
  const place = useMemo(
    () =>
      message
        ? { chatId: message.chatId, messageId: message.id, messageVersion: message.version }
        : undefined,
    [message]
  )
  const blockKey = JSON.stringify([place, props.program])
  return (
    <OpenUiStateProvider store={enteredInChats.store}>
      <OpenUiRenderer {...props} blockKey={blockKey} place={place} />
    </OpenUiStateProvider>
  )
}
