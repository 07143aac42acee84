import { type DragEvent, useMemo, useState } from "react"
import { SivoSkeleton, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  type DrawnPreview,
  type MountedSlide,
  PresentationSlideMarkup
} from "../../slides-presenter/index.ts"
import type { InsertTool } from "../insert/insertGeometry.ts"
import { InsertLayer } from "../insert/InsertLayer.tsx"
import { insertPresentationImage } from "../insert/insertPresentationImage.ts"
import { SlideInteractionLayer } from "../selection/SlideInteractionLayer.tsx"
import { useDeck, useOpenDeck } from "../session/DeckSessionContext.ts"
import { PresentationTextEditingLayer } from "../text/layer/PresentationTextEditingLayer.tsx"
import { usePresentationTextEditing } from "../text/usePresentationTextEditing.ts"
import { toSlidePoint } from "./slidePlaces.ts"
import { useSlideDrawing } from "./useSlideDrawing.ts"

/** Whoever drags a file can read its type, but not the file. */
function acceptPicture(event: DragEvent): void {
  const isPicture = [...event.dataTransfer.items].some(({ type }) => type.startsWith("image/"))
  if (!isPicture) return
  event.preventDefault()
  event.dataTransfer.dropEffect = "copy"
}

interface SlideStageProps {
  readonly slideId: string
  /** What the next press puts on the slide. */
  readonly tool: InsertTool | null
  readonly onToolEnd: () => void
}

/** The slide that is worked on, as large as there is room. */
export function SlideStage({ slideId, tool, onToolEnd }: SlideStageProps) {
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
  const dropPicture = async (event: DragEvent): Promise<void> => {
    const file = [...event.dataTransfer.files].find(({ type }) => type.startsWith("image/"))
    // Others are for the message beside it.
    if (!file) return
    event.preventDefault()
    const at = toSlidePoint(slide, event.currentTarget.getBoundingClientRect(), event)
    if ((await insertPresentationImage(session.interaction, file, at)) === "no-picture") {
      toast.error(t("insert.no_picture"))
    }
  }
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
        {...(canEdit && {
          onDragOver: acceptPicture,
          onDrop: (event) => void dropPicture(event)
        })}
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
        {tool && <InsertLayer slide={slide} tool={tool} onEnd={onToolEnd} />}
      </section>
    </div>
  )
}
