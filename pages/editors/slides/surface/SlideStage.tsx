/*
 * Places the slide, its notes and the zoom buttons in the room that is left for them. The sizes
 * are CSS lengths in container units, so the browser fits the slide again when the room changes.
 * Zoom multiplies the fitted width, and above the fitting zoom the stage scrolls and the notes
 * stand below it at full width. The tool and its callbacks are passed on to the slide, and only
 * the hint is chosen here.
 */
import { type MouseEvent, useRef, useState } from "react"
import { cn, IconChatBubblePlus, IconLock } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { toolIcon } from "../insert/toolGlyphs.ts"
import type { SlideActions } from "../rail/useSlideActions.ts"
import { useDeck, useOpenDeck } from "../session/DeckSessionContext.ts"
import { focusSelection } from "../text/textTools.ts"
import { fittedSlideLayout, zoomedSlideLayout } from "./fittedSlideLayout.ts"
import { PlacedHint } from "./PlacedHint.tsx"
import { PresentationSlide } from "./PresentationSlide.tsx"
import { SpeakerNotes } from "./SpeakerNotes.tsx"
import type { StageTool } from "./StageTool.ts"
import { PRESENTATION_FIT_ZOOM, useZoom } from "./useZoom.ts"
import { ZoomButtons } from "./ZoomButtons.tsx"

interface SlideStageProps extends Pick<SlideActions, "onSlideAction"> {
  readonly slideId: string
  readonly tool: StageTool | null
  readonly onToolEnd: () => void
}

/** The slide that is worked on, as large as there is room or as somebody wants it, and its notes. */
export function SlideStage({ slideId, tool, ...slideProps }: SlideStageProps) {
  const t = useTranslations("Slides")
  const { session, building } = useOpenDeck()
  const { slides, hasProtectedFonts } = useDeck()
  const slide = slides.find((known) => known.slideId === slideId)
  const stage = useRef<HTMLDivElement>(null)
  const zoom = useZoom(stage)
  const [isNotesOpen, setIsNotesOpen] = useState(false)
  // An id that the deck doesn't have draws nothing. The hooks stand above, so they run in that
  // case too.
  if (!slide) return null
  const ratio = slide.width / slide.height
  const isZoomed = zoom.zoom > PRESENTATION_FIT_ZOOM
  // Needed while zoomed as well: the slide's width is the zoom times this layout's width, so a
  // zoom of 2 is twice the fitted slide.
  const fitted = fittedSlideLayout(ratio, isNotesOpen)
  const layout = isZoomed ? zoomedSlideLayout(isNotesOpen) : fitted
  const pressBesideSlide = (event: MouseEvent): void => {
    // This handler sits on the room and on the scrolling stage within it, and presses bubble. Only
    // a press on the bare ground of either counts, so one on the slide or the notes doesn't clear
    // the selection.
    if (event.target !== event.currentTarget) return
    session.interaction.clearSelection()
    // The keys go on being for the slide.
    event.preventDefault()
    focusSelection()
  }
  // The root is a size container, which gives 100cqw and 100cqh in the layouts their meaning. The
  // section is a container of its own, so cqw within the slide is a share of the slide's width.
  // Its auto margins centre it, and unlike centring by the flex box they leave its start within
  // reach of scrolling when it overflows.
  return (
    <div
      data-slide-stage
      className="@container-size relative flex min-h-0 min-w-0 flex-1 flex-col items-center bg-muted px-4 pt-4 pb-1"
      onMouseDown={pressBesideSlide}
    >
      {tool && tool.kind !== "reframing" && (
        <PlacedHint icon={tool.kind === "comment" ? IconChatBubblePlus : toolIcon(tool)}>
          {t(`insert.place.${tool.kind}`)}
        </PlacedHint>
      )}
      {hasProtectedFonts && <PlacedHint icon={IconLock}>{t("protected_fonts")}</PlacedHint>}
      <div
        ref={stage}
        className={cn("flex w-full shrink-0", isZoomed && "overflow-auto")}
        style={layout.stage}
        onMouseDown={pressBesideSlide}
      >
        <section
          aria-label={t("slide", { number: slide.slideNumber })}
          className="@container relative m-auto shrink-0 bg-white shadow-control"
          style={{ aspectRatio: ratio, width: `calc(${zoom.zoom} * ${fitted.notes.width})` }}
        >
          <PresentationSlide slide={slide} tool={tool} {...slideProps} />
          {building?.overlay}
        </section>
      </div>
      <div className="z-10 flex shrink-0 items-start pt-1" style={layout.notes}>
        <div className="flex min-w-0 flex-1 flex-col">
          <SpeakerNotes slide={slide} isOpen={isNotesOpen} onOpenChange={setIsNotesOpen} />
        </div>
        <ZoomButtons zoom={zoom} />
      </div>
    </div>
  )
}
