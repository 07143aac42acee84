/*
 * Draws one answer. The message's chunks, or its plain content as one text chunk, are resolved,
 * turned into shown parts and split at the first text part: the steps before it stand in a column
 * of their own, the rest shares a grid with the sources. Each part is drawn by the component
 * registered for its type. While the answer grows, its ending, undos and outline are left out and
 * `SpokenAnswer` is active.
 */
import { useMemo, type ComponentType, type ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { nameMessage, type ChatMessage, type ContentChunk } from "#shared/records/chat/index.ts"
import { cn } from "../../base/design-system/index.ts"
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
import { AnswerUndos } from "../undo/index.ts"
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
  // `chat.isGenerating` concerns the whole chat, so an older answer counts as finished while the
  // last one grows.
  const isGenerating = chat.isGenerating && isLastMessage
  const locale = useLocale()
  const allChunks = useMemo(
    () => (contentChunks?.length ? contentChunks : toChunks(content)),
    [content, contentChunks]
  )
  // Fallbacks are asked for only once the answer has ended, so the chunks are resolved anew at
  // that moment even when they have not changed.
  const chunks = useMemo(
    () =>
      resolveSpecialUriContentChunks({ chunks: allChunks, shouldAppendFallbacks: !isGenerating }),
    [allChunks, isGenerating]
  )
  const parts = useMemo(() => {
    // Each value in `place` is also in the dependency list below. One that is added here must be
    // added there, or the parts go stale.
    const place = { locale, isGenerating, isLastMessage, isReadOnly }
    return getShownParts({ contentChunks: chunks, generationStatus, ...place })
  }, [chunks, generationStatus, locale, isGenerating, isLastMessage, isReadOnly])
  const textStart = parts.findIndex(({ part }) => part.type === "text")
  // Without text all parts are steps and `text` is empty. With parts of the types a, b, text, c,
  // `textStart` is 2: a and b are steps, and c stays behind the text in its order.
  const steps = textStart === -1 ? parts : parts.slice(0, textStart)
  const text = parts.slice(steps.length)
  return (
    <AnswerProviders
      allChunks={allChunks}
      shownChunks={chunks}
      references={references}
      canvas={canvas}
      isGenerating={isGenerating}
    >
      <div className="flex flex-col gap-3.5">{steps.map(drawPart)}</div>
      {/* Sources stand beside the text. Where they are longer, what follows the text stays with it.
          A narrower page has them below, so that large tables can take all of its width. */}
      <div
        className={cn(
          "grid grid-cols-[minmax(0,1fr)] @min-[1120px]/page:grid-cols-[minmax(0,1fr)_0] @min-[1120px]/page:grid-rows-[auto_1fr]",
          "@max-[1120px]/page:[--markdown-room:calc(100cqw-2*(var(--hang)+var(--rail,16px)))]",
          steps.length > 0 && text.length > 0 && "mt-3.5"
        )}
      >
        <div className="flex min-w-0 flex-col gap-3.5">{text.map(drawPart)}</div>
        <MessageSources
          contentChunks={contentChunks}
          isGenerating={isGenerating}
          className="mt-4.5 @min-[1120px]/page:col-start-2 @min-[1120px]/page:row-span-2 @min-[1120px]/page:ms-8 @min-[1120px]/page:mt-1 @min-[1120px]/page:w-57 @min-[1120px]/page:self-start"
        />
        <div className="col-start-1">
          {!isGenerating && <GenerationEnd status={generationStatus} />}
          {!isGenerating && <AnswerUndos message={message} />}
          <div className="mt-1 empty:hidden">{children}</div>
        </div>
      </div>
      {!isGenerating && <AnswerOutline key={nameMessage(message)} />}
      <SpokenAnswer isActive={isGenerating} />
    </AnswerProviders>
  )
}

/**
 * React wants `key` given directly, not within spread props, so it is taken out first.
 */
function drawPart({ key, ...props }: ShownPart) {
  // The cast is needed because the type checker can't link a component looked up by `type` with
  // the props of that same part.
  const Part = partComponents[props.part.type] as ComponentType<PartProps<MessagePart["type"]>>
  return <Part key={key} {...props} />
}

/** Messages without chunks have plain text. */
const toChunks = (content: string | null): readonly ContentChunk[] =>
  content ? [{ type: "text", text: content }] : []
