import { useMemo, useState } from "react"
import { SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  type DrawnPreview,
  type MountedSlide,
  PresentationSlideMarkup
} from "../../slides-presenter/index.ts"
import { SlideInteractionLayer } from "../selection/SlideInteractionLayer.tsx"
import { useDeck, useOpenDeck } from "../session/DeckSessionContext.ts"
import { PresentationTextEditingLayer } from "../text/layer/PresentationTextEditingLayer.tsx"
import { usePresentationTextEditing } from "../text/usePresentationTextEditing.ts"
import { useSlideDrawing } from "./useSlideDrawing.ts"

/** The slide that is worked on, as large as there is room. */
export function SlideStage({ slideId }: { readonly slideId: string }) {
  const t = useTranslations("Slides")
  const { session, canEdit } = useOpenDeck()
  const slide = useDeck().slides.find((known) => known.slideId === slideId)
  const drawing = useSlideDrawing(slideId)
  const [mounted, setMounted] = useState<MountedSlide | null>(null)
  const { preview } = usePresentationTextEditing()
  const draft = useMemo((): DrawnPreview | null => {
    const shapeId = preview?.elementId.split("/cell:")[0]
    const nodeId = slide?.elements.find(({ elementId }) => elementId === shapeId)?.nodeId
    return preview && nodeId ? { ...preview, nodeId } : null
  }, [preview, slide])
  if (!slide) return null
  const ratio = slide.width / slide.height
  return (
    <div
      data-slide-stage
      onPointerDown={({ target, currentTarget }) => {
        if (target === currentTarget) session.interaction.clearSelection()
      }}
      className="@container-size flex min-h-0 min-w-0 flex-1 items-center justify-center bg-muted p-4"
    >
      <section
        aria-label={t("slide", { number: slide.slideNumber })}
        className="relative bg-white shadow-control"
        style={{
          aspectRatio: ratio,
          width: `min(100cqw, calc(100cqh * ${ratio}))`
        }}
      >
        {drawing === null ? (
          <SivoSkeleton className="size-full" />
        ) : (
          <PresentationSlideMarkup
            svg={drawing}
            resources={session.resources}
            className="absolute inset-0"
            draft={draft}
            onMount={setMounted}
          />
        )}
        <p className="sr-only">
          {slide.elements
            .flatMap(({ textParagraphs }) => textParagraphs.map(({ text }) => text))
            .join("\n")}
        </p>
        {canEdit && (
          <SlideInteractionLayer slide={slide} mounted={mounted}>
            <PresentationTextEditingLayer slide={slide} mounted={mounted} />
          </SlideInteractionLayer>
        )}
      </section>
    </div>
  )
}
