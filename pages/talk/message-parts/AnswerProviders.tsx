/*
 * Wraps the content of an answer in the contexts that its text reads from, one inside the other.
 * The same references feed three of them, as references, as link sources and as contexts of
 * references. The provider for special uris gets all chunks, while the contexts of references get
 * only the shown ones.
 */
import type { ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { ContentChunk, MessageReference } from "#shared/records/chat/index.ts"
import { CanvasListContext } from "./canvases/CanvasListContext.ts"
import { LinkSourcesProvider } from "./citations/LinkSources.tsx"
import { NewsArticles } from "./citations/NewsArticles.tsx"
import { ReferenceContextsProvider } from "./citations/ReferenceContexts.tsx"
import { ReferencesProvider } from "./citations/ReferencesContext.tsx"
import { renderPlacedChunk, renderPlacedChunkOfGrowingAnswer } from "./parts/renderPlacedChunk.tsx"
import { SpecialUriContentChunkProvider } from "./special-uris/SpecialUriContentChunkContext.tsx"

interface AnswerProvidersProps {
  /** All that came, and those of them that are shown in their order. */
  readonly allChunks: readonly ContentChunk[]
  readonly shownChunks: readonly ContentChunk[]
  readonly references: readonly MessageReference[] | null
  readonly canvas: readonly CanvasRecord[] | undefined
  /**
   * Chooses how a placed chunk is drawn: one renderer while the answer still grows, another once
   * it is finished.
   */
  readonly isGenerating: boolean
  readonly children: ReactNode
}

/** What the text of an answer speaks of: documents, sources, and things that it places. */
export function AnswerProviders({
  allChunks,
  shownChunks,
  references,
  canvas,
  isGenerating,
  children
}: AnswerProvidersProps) {
  // NewsArticles is the innermost, so it and the children can read every context above it; moved
  // outward, it would lose those that it passes.
  return (
    <CanvasListContext value={canvas}>
      <ReferencesProvider references={references}>
        <LinkSourcesProvider sources={references}>
          <ReferenceContextsProvider contentChunks={shownChunks} references={references}>
            <SpecialUriContentChunkProvider
              chunks={allChunks}
              renderChunk={isGenerating ? renderPlacedChunkOfGrowingAnswer : renderPlacedChunk}
            >
              <NewsArticles>{children}</NewsArticles>
            </SpecialUriContentChunkProvider>
          </ReferenceContextsProvider>
        </LinkSourcesProvider>
      </ReferencesProvider>
    </CanvasListContext>
  )
}
