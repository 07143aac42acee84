import { useMemo, type ComponentType } from "react"
import type { CanvasRecord } from "#shared/canvas/CanvasRecord.ts"
import type { ChatMessage, ContentChunk } from "#shared/chat/index.ts"
import { useLocale } from "../../i18n/index.ts"
import { CanvasListContext } from "./CanvasListContext.ts"
import { GenerationEnd } from "./GenerationEnd.tsx"
import type { MessagePart } from "./MessagePart.ts"
import { partComponents } from "./parts/partComponents.ts"
import type { PartProps } from "./parts/PartProps.ts"
import { processAssistantMessageChunks } from "./processAssistantMessageChunks.ts"
import { ReferencesProvider } from "./ReferencesContext.tsx"
import { SpokenAnswer } from "./spoken-answer/SpokenAnswer.tsx"
import { appendOptimisticWorkingStepsPart } from "./working-steps/appendOptimisticWorkingStepsPart.ts"
import { getActiveHarnessWorkingStepIndex } from "./working-steps/getActiveHarnessWorkingStepIndex.ts"
import { narrateWorkingStepParts } from "./working-steps/narrateWorkingStepParts.ts"

interface AssistantMessageProps {
  readonly message: ChatMessage
  readonly isGenerating: boolean
  readonly isLastMessage: boolean
  readonly canvas?: readonly CanvasRecord[] | undefined
}

export function AssistantMessage({
  message,
  isGenerating,
  isLastMessage,
  canvas
}: AssistantMessageProps) {
  const isActive = isGenerating && isLastMessage
  const { parts, lastSteps } = useAnswerParts(message, isActive, isLastMessage)
  return (
    <CanvasListContext value={canvas}>
      <ReferencesProvider references={message.references}>
        <div className="flex flex-col gap-3.5">
          {parts.map((part, index) => {
            const Part = partComponents[part.type] as ComponentType<PartProps<MessagePart["type"]>>
            const state =
              index === lastSteps.index
                ? lastSteps.state
                : { isActive: isActive && index === parts.length - 1 }
            return <Part key={getPartKey(part, index, parts)} part={part} {...state} />
          })}
          {!isActive && <GenerationEnd status={message.generationStatus} />}
        </div>
        <SpokenAnswer isActive={isActive} />
      </ReferencesProvider>
    </CanvasListContext>
  )
}

function useAnswerParts(message: ChatMessage, isActive: boolean, isLastMessage: boolean) {
  const { content, contentChunks } = message
  const locale = useLocale()
  return useMemo(() => {
    const messageParts = processAssistantMessageChunks({
      contentChunks: contentChunks?.length ? contentChunks : toChunks(content),
      locale
    })
    const parts = appendOptimisticWorkingStepsPart(
      narrateWorkingStepParts(messageParts, isActive),
      { isActive }
    )
    const index = parts.findLastIndex(({ type }) => type === "working_step")
    const activeIndex = getActiveHarnessWorkingStepIndex({
      isGenerating: isActive,
      isLastMessage,
      lastHarnessWorkingStepIndex: index,
      messageParts,
      renderedMessageParts: parts
    })
    const pendingCallbackName = isLastMessage
      ? findPendingCallbackName(parts.slice(index))
      : undefined
    const state = { isActive: index === activeIndex, pendingCallbackName }
    return { parts, lastSteps: { index, state } }
  }, [content, contentChunks, locale, isActive, isLastMessage])
}

function findPendingCallbackName(parts: readonly MessagePart[]): string | undefined {
  const pending = parts.find(
    (part) => part.type === "task_callback" && part.result.status === "pending"
  )
  if (pending?.type === "task_callback") return pending.callbackName
  const isConfirming = parts.some(({ type }) => type === "tool_call_confirmation_step")
  return isConfirming ? "ask_user_confirmation" : undefined
}

/** Messages without chunks have plain text. */
const toChunks = (content: string | null): readonly ContentChunk[] =>
  content ? [{ type: "text", text: content }] : []

/** Stays with a part while the answer grows around it. */
function getPartKey(part: MessagePart, index: number, parts: readonly MessagePart[]): string {
  if (part.type === "text") return part.id
  const place = parts.slice(0, index).filter(({ type }) => type === part.type).length
  return `${part.type}:${place}`
}
