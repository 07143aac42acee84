/*
 * Draws one slide and lays over it what edits it: prompts, menu, selection, text, comments and the
 * armed tool. The markup component mounts the drawing and reports it through onMount, and the
 * layers that need the mounted slide get it only once it belongs to this slide. Text that is being
 * typed goes the other way, as a draft handed to the markup. A dropped picture goes to the picture
 * insert, and a new crop of the background becomes a change to the slide or the deck.
 */
import { type DragEvent, useMemo, useState } from "react"
import type { PictureCrop } from "#shared/records/presentations/choices.ts"
import { splitPresentationCellId } from "#shared/records/presentations/presentationElementIds.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { SivoSkeleton } from "../../../base/design-system/index.ts"
import {
  type DrawnPreview,
  type MountedSlide,
  PresentationSlideMarkup
} from "../../slides-presenter/index.ts"
import { PresentationBackgroundReframing } from "../backgrounds/PresentationBackgroundReframing.tsx"
import { useDrawnColorPreview } from "../colors/preview/useDrawnColorPreview.ts"
import { PresentationCommentsOverlay } from "../comments/PresentationCommentsOverlay.tsx"
import { InsertLayer } from "../insert/InsertLayer.tsx"
import { usePictureInsert } from "../insert/usePictureInsert.ts"
import { SlideContextMenu } from "../menus/SlideContextMenu.tsx"
import type { SlideActions } from "../rail/useSlideActions.ts"
import { SlideInteractionLayer } from "../selection/SlideInteractionLayer.tsx"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { PresentationTextEditingLayer } from "../text/layer/PresentationTextEditingLayer.tsx"
import { focusSelection, focusSlide } from "../text/textTools.ts"
import { usePresentationTextEditing } from "../text/usePresentationTextEditing.ts"
import { useDeckChange } from "../tools/useDeckChange.ts"
import { asksForPicture } from "./asksForPicture.ts"
import { PromptBoxes } from "./PromptBoxes.tsx"
import { isInside, toSlidePoint } from "./slidePlaces.ts"
import type { ReframingTool, StageTool } from "./StageTool.ts"
import { usePresentationToolEscape } from "./usePresentationToolEscape.ts"
import { useSlideDrawing } from "./useSlideDrawing.ts"

/** Whoever drags a file can read its type, but not the file. */
function acceptPicture(event: DragEvent): void {
  const isPicture = [...event.dataTransfer.items].some(({ type }) => type.startsWith("image/"))
  if (!isPicture) return
  // A browser lets a file drop only where dragging over was prevented. Files of other types are
  // not accepted here.
  event.preventDefault()
  event.dataTransfer.dropEffect = "copy"
}

interface PresentationSlideProps extends Pick<SlideActions, "onSlideAction"> {
  readonly slide: SlideState
  readonly tool: StageTool | null
  readonly onToolEnd: () => void
}

/** A drawn slide, and all that changes what is on it. */
export function PresentationSlide({
  slide,
  tool,
  onToolEnd,
  onSlideAction
}: PresentationSlideProps) {
  const { insertDroppedPicture } = usePictureInsert()
  const { session, canEdit, comments } = useOpenDeck()
  const drawing = useSlideDrawing(slide.slideId)
  const [latest, setLatest] = useState<MountedSlide | null>(null)
  const [mountedId, setMountedId] = useState<string | null>(null)
  // On a change from slide A to B, mountedId is still A, so mounted is null until the reported svg
  // is B's drawing. Later edits of B bring new drawings, but mountedId stays B, so the layers keep
  // the latest mount meanwhile and don't flicker off with each edit.
  if (latest && latest.svg === drawing && mountedId !== slide.slideId) setMountedId(slide.slideId)
  // Until this one has its letters, the slide before stands there, and nothing on it is meant.
  const mounted = mountedId === slide.slideId ? latest : null
  const { preview } = usePresentationTextEditing()
  // The preview may name a table cell, while the drawing is marked by the node of the whole shape,
  // so the id is first cut down to the shape's. Without a node id there is no draft. The memo
  // keeps the same object until the preview or the slide changes.
  const draft = useMemo((): DrawnPreview | null => {
    const shapeId = preview && splitPresentationCellId(preview.elementId).shapeId
    const nodeId = slide.elements.find(({ elementId }) => elementId === shapeId)?.nodeId
    return preview && nodeId ? { ...preview, nodeId } : null
  }, [preview, slide])
  const change = useDeckChange()
  useDrawnColorPreview(slide, mounted)
  // For disarming and for reframing, which hand the focus back to the slide. The insert and
  // comment layers get the bare onToolEnd instead.
  const endTool = (): void => {
    onToolEnd()
    focusSlide()
  }
  usePresentationToolEscape({ isToolArmed: tool !== null, onDisarm: endTool })
  const dropPicture = (event: DragEvent): void => {
    const file = [...event.dataTransfer.files].find(({ type }) => type.startsWith("image/"))
    // Others are for the message beside it.
    if (!file) return
    // Without this the browser would open the file in place of the editor.
    event.preventDefault()
    // Keys that follow are for the picture: in the rail they would delete the slide.
    focusSelection()
    const at = toSlidePoint(slide, event.currentTarget.getBoundingClientRect(), event)
    // Later elements lie on top, so the search runs from the end. A picture placeholder counts
    // only while no image fills it. If one is met, the picture gets its bounds, and otherwise it
    // goes to the point of the drop.
    const frame = slide.elements.findLast(
      (element) => asksForPicture(element, slide) && isInside(element, at)
    )?.bounds
    void insertDroppedPicture(
      file,
      frame ? { kind: "frame", bounds: frame } : { kind: "point", ...at }
    )
  }
  const reframe = async ({ isForAll }: ReframingTool, crop: PictureCrop): Promise<void> => {
    const background = { kind: "crop", crop } as const
    const { slideId } = slide
    // Waits for the change before the tool ends, so the reframing layer stays until then. If the
    // change throws, the tool stays armed.
    await change(
      isForAll
        ? { kind: "deck.background", background }
        : { kind: "slide.background", slideId, background }
    )
    endTool()
  }
  // Readers get no drop handlers, but they do see comments where there are any. Reframing shows
  // nothing until the slide is mounted, and nothing on a slide whose background is no image. The
  // two other kinds of tool are told apart here as well: comments go to their overlay and the rest
  // to the insert layer.
  return (
    <div
      className="absolute inset-0"
      {...(canEdit && {
        onDragOver: acceptPicture,
        onDrop: dropPicture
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
          onMount={setLatest}
        />
      )}
      <p className="sr-only">
        {slide.elements
          .flatMap(({ textParagraphs }) => textParagraphs.map(({ text }) => text))
          .join("\n")}
      </p>
      {canEdit && (
        <>
          <PromptBoxes slide={slide} />
          <SlideContextMenu slide={slide} mounted={mounted} onSlideAction={onSlideAction}>
            <SlideInteractionLayer slide={slide} mounted={mounted}>
              <PresentationTextEditingLayer slide={slide} mounted={mounted} />
            </SlideInteractionLayer>
          </SlideContextMenu>
        </>
      )}
      {comments && (
        <PresentationCommentsOverlay
          slide={slide}
          comments={comments}
          isChoosing={tool?.kind === "comment"}
          onChosen={onToolEnd}
        />
      )}
      {tool?.kind === "reframing"
        ? mounted &&
          slide.background.kind === "image" && (
            <PresentationBackgroundReframing
              slide={slide}
              crop={slide.background.crop}
              mounted={mounted}
              onDone={(crop) => void reframe(tool, crop)}
              onCancel={endTool}
            />
          )
        : tool &&
          tool.kind !== "comment" && <InsertLayer slide={slide} tool={tool} onEnd={onToolEnd} />}
    </div>
  )
}
