/*
 * Renders an answer as a column of parts. The message's chunks, or its plain text when it has
 * none, go through getShownParts, and each part is drawn by the component that partComponents
 * holds for its type. The sources are placed twice when there is text, beside the first text part
 * for wide pages and below all parts for narrower ones, and the class names show one of the two.
 * Canvases and references are handed down through context.
 */
import { useMemo, type ComponentType } from "react"
import type { CanvasRecord } from "#shared/canvas/CanvasRecord.ts"
import type { ChatMessage, ContentChunk } from "#shared/chat/index.ts"
import { useLocale } from "../../i18n/index.ts"
import { MessageSources } from "./citations/MessageSources.tsx"
import { CanvasListContext } from "./CanvasListContext.ts"
import { GenerationEnd } from "./GenerationEnd.tsx"
import { getShownParts } from "./getShownParts.ts"
import type { MessagePart } from "./MessagePart.ts"
import { partComponents } from "./parts/partComponents.ts"
import type { PartProps } from "./parts/PartProps.ts"
import { ReferencesProvider } from "./ReferencesContext.tsx"
import { SpokenAnswer } from "./spoken-answer/SpokenAnswer.tsx"

interface AssistantMessageProps {
  readonly message: ChatMessage
  /** An answer of this chat is on its way. It is the last one. */
  readonly isGenerating: boolean
  readonly isLastMessage: boolean
  readonly canvas?: readonly CanvasRecord[] | undefined
}

export function AssistantMessage({ message, canvas, ...chat }: AssistantMessageProps) {
  const { content, contentChunks, generationStatus, references } = message
  const { isLastMessage } = chat
  // The prop speaks for the whole chat, so earlier answers must not count as generating while the
  // last one is written.
  const isGenerating = chat.isGenerating && isLastMessage
  const locale = useLocale()
  const parts = useMemo(() => {
    // An empty list of chunks falls back to the plain text as well, and null or empty text gives
    // no chunks.
    const chunks = contentChunks?.length ? contentChunks : toChunks(content)
    const place = { locale, isGenerating, isLastMessage }
    return getShownParts({ contentChunks: chunks, generationStatus, ...place })
  }, [content, contentChunks, generationStatus, locale, isGenerating, isLastMessage])
  // This is -1 when there is no text part. No index matches it then, and only the sources below
  // the parts are rendered.
  const firstText = parts.findIndex(({ part }) => part.type === "text")
  return (
    <CanvasListContext value={canvas}>
      <ReferencesProvider references={references}>
        <div className="flex flex-col gap-3.5">
          {parts.map(({ key, ...props }, index) => {
            // The cast is needed because TypeScript cannot tie the component that was looked up to
            // the type of this very part.
            const Part = partComponents[props.part.type] as ComponentType<
              PartProps<MessagePart["type"]>
            >
            if (index !== firstText) return <Part key={key} {...props} />
            // The sources float, so they come before the text in the markup, and flow-root keeps
            // the float from reaching into the next part.
            return (
              <div key={key} className="flow-root">
                <MessageSources
                  {...message}
                  className="float-end mt-1 -me-65 hidden w-57 @min-[1120px]/page:flex"
                />
                <Part {...props} />
              </div>
            )
          })}
          <MessageSources {...message} className="mt-1 @min-[1120px]/page:hidden" />
          {!isGenerating && <GenerationEnd status={generationStatus} />}
        </div>
        <SpokenAnswer isActive={isGenerating} />
      </ReferencesProvider>
    </CanvasListContext>
  )
}

/** Messages without chunks have plain text. */
const toChunks = (content: string | null): readonly ContentChunk[] =>
  content ? [{ type: "text", text: content }] : []
