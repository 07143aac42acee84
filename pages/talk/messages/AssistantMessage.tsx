import { useMemo, type ComponentType, type ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { ChatMessage, ContentChunk } from "#shared/records/chat/index.ts"
import { useLocale } from "../../base/i18n/index.ts"
import type { MessagePart } from "../message-model/index.ts"
import {
  AnswerProviders,
  MessageSources,
  GenerationEnd,
  getShownParts,
  type ShownPart,
  AnswerOutline,
  resolveSpecialUriContentChunks,
  SpokenAnswer,
  type PartProps
} from "../message-parts/index.ts"
import { partComponents } from "./partComponents.ts"

interface AssistantMessageProps {
  readonly message: ChatMessage
  /** An answer of this chat is on its way. It is the last one. */
  readonly isGenerating: boolean
  readonly isLastMessage: boolean
  readonly isReadOnly?: boolean | undefined
  readonly canvas?: readonly CanvasRecord[] | undefined
  /** Below what was said. */
  readonly children?: ReactNode
}

export function AssistantMessage({ message, canvas, children, ...chat }: AssistantMessageProps) {
  const { content, contentChunks, generationStatus, references } = message
  const { isLastMessage, isReadOnly } = chat
  const isGenerating = chat.isGenerating && isLastMessage
  const locale = useLocale()
  const allChunks = useMemo(
    () => (contentChunks?.length ? contentChunks : toChunks(content)),
    [content, contentChunks]
  )
  const chunks = useMemo(
    () =>
      resolveSpecialUriContentChunks({ chunks: allChunks, shouldAppendFallbacks: !isGenerating }),
    [allChunks, isGenerating]
  )
  const parts = useMemo(() => {
    const place = { locale, isGenerating, isLastMessage, isReadOnly }
    return getShownParts({ contentChunks: chunks, generationStatus, ...place })
  }, [chunks, generationStatus, locale, isGenerating, isLastMessage, isReadOnly])
  const textStart = parts.findIndex(({ part }) => part.type === "text")
  const steps = textStart === -1 ? parts : parts.slice(0, textStart)
  return (
    <AnswerProviders
      allChunks={allChunks}
      shownChunks={chunks}
      references={references}
      canvas={canvas}
      isGenerating={isGenerating}
    >
      <div className="flex flex-col gap-3.5">
        {steps.map(drawPart)}
        {/* Sources stand beside the text. Where they are longer, what follows the text stays with it.
            A narrower page has them below, so that large tables can take all of its width. */}
        <div className="flex items-start @max-[1120px]/page:[--markdown-room:calc(100cqw-2*(var(--hang)+var(--rail,16px)))]">
          <div className="flex min-w-0 flex-1 flex-col gap-3.5">
            {parts.slice(steps.length).map(drawPart)}
            <MessageSources
              contentChunks={contentChunks}
              isGenerating={isGenerating}
              className="mt-1 @min-[1120px]/page:hidden"
            />
            {!isGenerating && <GenerationEnd status={generationStatus} />}
            <div className="-mt-2.5 empty:hidden">{children}</div>
          </div>
          <MessageSources
            contentChunks={contentChunks}
            isGenerating={isGenerating}
            className="ms-8 mt-1 -me-65 hidden w-57 shrink-0 @min-[1120px]/page:flex"
          />
        </div>
      </div>
      {!isGenerating && <AnswerOutline />}
      <SpokenAnswer isActive={isGenerating} />
    </AnswerProviders>
  )
}

function drawPart({ key, ...props }: ShownPart) {
  const Part = partComponents[props.part.type] as ComponentType<PartProps<MessagePart["type"]>>
  return <Part key={key} {...props} />
}

/** Messages without chunks have plain text. */
const toChunks = (content: string | null): readonly ContentChunk[] =>
  content ? [{ type: "text", text: content }] : []
