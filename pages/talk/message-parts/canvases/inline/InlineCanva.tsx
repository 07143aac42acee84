/*
 * Draws a document within the answer as a header and, below it, its beginning. The body appears
 * only in excerpt mode and while the document is not open beside the chat: slides for a deck, an
 * excerpt for what has markdown, else a short message. Header, carousel and excerpt share one
 * handler for opening. The list of the chat's documents decides which deck starts with its slides.
 */
import { useContext, useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { PRESENTATION_MAX_PPTX_BYTES } from "#shared/records/canvas/deckLimits.ts"
import { SivoButton } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { WendleMarkdown } from "../../../../parts/markdown/index.ts"
import { answerMarkdownComponents } from "../../parts/answerMarkdownComponents.ts"
import { CanvasListContext } from "../CanvasListContext.ts"
import { createExcerptReader } from "../excerpt/createExcerptReader.ts"
import { getLatestPresentationId } from "../getLatestPresentationId.ts"
import { useCanvaViewMode } from "./canvaViewModes.ts"
import { getInlineMarkdown } from "./getInlineMarkdown.ts"
import { InlineCanvaUnavailableFooter } from "./InlineCanvaUnavailableFooter.tsx"
import { InlineCanvaViewToggleHeader } from "./InlineCanvaViewToggleHeader.tsx"
import { DeckCarousel } from "./lateDeckCarousel.ts"
import { useToggleOpenCanva } from "./useToggleOpenCanva.ts"

export interface InlineCanvaProps {
  /** Of a document that is still being written, what stands for it. */
  readonly canva: CanvasRecord
  readonly isWriting?: boolean | undefined
  readonly areActionsDisabled?: boolean | undefined
}

/** A document in the answer that has written it: its name, and how it begins unless it stands beside the chat. */
export function InlineCanva({ canva, isWriting = false, areActionsDisabled }: InlineCanvaProps) {
  const t = useTranslations("Chat.message.canvas")
  const isDeck = canva.type === "presentation"
  // In title mode no DeckCarousel is mounted, so an older or heavy deck does not load its slides
  // from here.
  const isLatestDeck = useIsLatestDeck(canva)
  const { viewMode, changeViewMode } = useCanvaViewMode(
    canva,
    isDeck && !isLatestDeck ? "title" : "excerpt"
  )
  const { isOpen, handleToggleOpenCanva } = useToggleOpenCanva({ canva, areActionsDisabled })
  // Null and an empty text differ below: null tells the reader to open the document, an empty one
  // that there is nothing yet. While it is being written, neither is said.
  const markdown = getInlineMarkdown(canva)
  return (
    <section
      aria-label={canva.title || t("untitled")}
      className="-mx-hang overflow-clip rounded-card-md bg-card shadow-card ring-1 ring-default"
    >
      <InlineCanvaViewToggleHeader
        canva={canva}
        viewMode={viewMode}
        onViewModeChange={changeViewMode}
        isOpen={isOpen}
        onToggleOpen={handleToggleOpenCanva}
        isWriting={isWriting}
      />
      {viewMode === "excerpt" &&
        !isOpen &&
        (isDeck && (canva.version > 0 || isWriting) ? (
          <DeckCarousel
            // Another deck must not show the slides of the one before.
            key={`${canva.id} ${canva.version}`}
            canva={canva}
            onOpen={handleToggleOpenCanva}
          />
        ) : markdown ? (
          <ExcerptView markdown={markdown} isWriting={isWriting} onReadOn={handleToggleOpenCanva} />
        ) : (
          !isWriting && (
            <InlineCanvaUnavailableFooter
              message={t(markdown === null ? "open_to_see" : "nothing_yet")}
            />
          )
        ))}
    </section>
  )
}

/** A chat may have many decks, and some have many megabytes: only one shows its slides unasked. */
function useIsLatestDeck({ id, version, nextVersion, files }: CanvasRecord): boolean {
  // Read before the first return, since a hook must run on every render.
  const latestId = getLatestPresentationId(useContext(CanvasListContext))
  // Version 0 counts as the latest whatever the list says, and its size is not looked at.
  if (version === 0) return true
  // Without a known size a deck counts as light.
  const isHeavy = (files?.size ?? 0) > PRESENTATION_MAX_PPTX_BYTES
  // The id is the same for all versions of a deck, so `nextVersion` has to rule out the older
  // ones.
  return id === latestId && nextVersion === null && !isHeavy
}

interface ExcerptViewProps {
  readonly markdown: string
  readonly isWriting: boolean
  readonly onReadOn: () => void
}

function ExcerptView({ markdown, isWriting, onReadOn }: ExcerptViewProps) {
  const t = useTranslations("Chat.message.canvas")
  // React calls the function once and keeps the reader it returns. A new reader at each render
  // would read the growing text from its start every time.
  const [readExcerpt] = useState(createExcerptReader)
  // A cut excerpt stays as it is while the text only grows, so its markdown counts as done even if
  // the document is still being written.
  const { text, isCut } = readExcerpt(markdown)
  return (
    <div className="border-t border-default">
      <div className="px-hang py-3">
        <WendleMarkdown isDone={isCut || !isWriting} components={answerMarkdownComponents}>
          {text}
        </WendleMarkdown>
      </div>
      {isCut && (
        <div className="flex justify-center border-t border-default p-1">
          <SivoButton variant="ghost" size="sm" onClick={onReadOn}>
            {t("read_on")}
          </SivoButton>
        </div>
      )}
    </div>
  )
}
