/*
 * Lays out the editor of one deck: toolbar, slide rail, stage and side panel, or the slide sorter
 * in place of them all. The shown slide is held as an id and looked up in the deck at each render,
 * so changes to the deck are answered by setting state while rendering. Rail, sorter and slide
 * actions set that id, and stage and panel get the slide it leads to. The armed tool is held here
 * too, because toolbar, panel and comment button arm it while the stage ends it.
 */
import { type KeyboardEvent, type MouseEvent, useEffect, useRef, useState } from "react"
import { isFocusLost } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CommentButton } from "../comments/CommentButton.tsx"
import { SidePanel } from "../panel/SidePanel.tsx"
import { SlideRail } from "../rail/SlideRail.tsx"
import {
  PRESENTATION_SORTER_DEFAULT_COLUMNS,
  PresentationSlideSorter
} from "../rail/sorter/PresentationSlideSorter.tsx"
import { useSlideActions } from "../rail/useSlideActions.ts"
import { useDeck, useOpenDeck } from "../session/DeckSessionContext.ts"
import { runHistoryKey } from "../session/runHistoryKey.ts"
import { focusSlide } from "../text/textTools.ts"
import { EditorToolbar } from "../tools/EditorToolbar.tsx"
import { ReaderToolbar } from "../tools/ReaderToolbar.tsx"
import { SlideStage } from "./SlideStage.tsx"
import type { StageTool } from "./StageTool.ts"
import { useHasPresentationSidePanel } from "./useHasPresentationSidePanel.ts"
import { takesText } from "./usePresentationToolEscape.ts"

/** The slide that is worked on, with the tools above it, all slides on one side and its look on the other. */
export function PresentationEditorSurface() {
  const t = useTranslations("Slides")
  const { session, canEdit, building, onPresentationAction } = useOpenDeck()
  const { slides, steppedIds } = useDeck()
  const [chosenId, setChosenId] = useState<string | null>(null)
  const [tool, setTool] = useState<StageTool | null>(null)
  const [isSorting, setIsSorting] = useState(false)
  const [columns, setColumns] = useState(PRESENTATION_SORTER_DEFAULT_COLUMNS)
  // State and not a ref, so that setting it renders again and the hook below gets the element. It
  // goes back to null while the sorter is shown, whose root doesn't carry this ref.
  const [surface, setSurface] = useState<HTMLElement | null>(null)
  const hasRoom = useHasPresentationSidePanel(surface)
  /** Beside the slide, and below it where there is no room: there it takes the slide's. */
  const [wantsPanel, setWantsPanel] = useState({ beside: true, below: false })
  // The wish is kept apart for each place: closing the panel beside the slide doesn't change
  // whether it opens below.
  const panelPlace = hasRoom ? "beside" : "below"
  const { onSlideAction, announcement } = useSlideActions(setChosenId)
  const place = slides.findIndex(({ slideId }) => slideId === chosenId)
  const [lastPlace, setLastPlace] = useState(place)
  // Setting state here makes React render again before anything is shown, and the comparison keeps
  // that from looping. If the slide at place 3 goes, place becomes -1 while lastPlace is still 3,
  // so slides[2] is chosen. If the first one goes, the new first one is chosen, and null in an
  // empty deck.
  if (place !== lastPlace) {
    setLastPlace(place)
    // The one before a slide that is gone, such as one that was taken back.
    if (place < 0) setChosenId(slides[Math.max(0, lastPlace - 1)]?.slideId ?? null)
  }
  // With no choice, place is -1 and the first slide is shown. It is undefined only for a deck
  // without slides.
  const active = slides[Math.max(0, place)]
  // Who watches a deck grow sees its newest slide, until another one is chosen.
  const newestId = slides.at(-1)?.slideId ?? null
  // Both ids start as null, so following begins without a click. Choosing another slide makes them
  // differ, which stops it; choosing the followed slide again lets it go on.
  const [followedId, setFollowedId] = useState<string | null>(null)
  if (building?.isRevising === false && chosenId === followedId && newestId !== followedId) {
    setFollowedId(newestId)
    setChosenId(newestId)
  }
  // Compared by identity, so a new array counts as a new step even if it has the same ids.
  const [seenStep, setSeenStep] = useState(steppedIds)
  if (steppedIds !== seenStep) {
    setSeenStep(steppedIds)
    // Nobody takes back what they don't see.
    const [steppedId] = steppedIds
    // The view stays if the shown slide is among those the step changed, and otherwise goes to the
    // first of them.
    if (steppedId && active && !steppedIds.includes(active.slideId)) setChosenId(steppedId)
  }
  const hasPanel = canEdit && wantsPanel[panelPlace]

  const sort = (isOpening: boolean): void => {
    setIsSorting(isOpening)
    onPresentationAction({ action: isOpening ? "slide_sorter_opened" : "slide_sorter_closed" })
  }
  // The effect runs after the stage is back in the page, so there is something to focus. The ref
  // tells closing the sorter from the first render, and focus that has already gone elsewhere is
  // left there.
  const wasSorting = useRef(isSorting)
  useEffect(() => {
    if (wasSorting.current && !isSorting && isFocusLost()) focusSlide()
    wasSorting.current = isSorting
  }, [isSorting])

  // All hooks stand above this return, since React needs the same ones in each render. A deck that
  // has run empty shows the editor even while isSorting is set.
  if (isSorting && active) {
    return (
      <div className="flex min-h-0 flex-1 flex-col">
        <PresentationSlideSorter
          activeId={active.slideId}
          columns={columns}
          onColumnsChange={setColumns}
          onSelect={setChosenId}
          onClose={() => sort(false)}
        />
      </div>
    )
  }
  const panel = hasPanel && active && (
    <SidePanel
      slide={active}
      onReframe={setTool}
      className={
        hasRoom ? "w-72 shrink-0 border-s border-default" : "h-2/5 border-t border-default"
      }
    />
  )
  /** Beside the slide, too. A text field takes its own steps. */
  const stepByKeys = (event: KeyboardEvent): void => {
    const { ctrlKey, metaKey, altKey, target } = event
    // Alt is ruled out because AltGr is reported as Ctrl with Alt on some keyboards, where it
    // types a character.
    const hasCommand = (ctrlKey || metaKey) && !altKey
    if (!canEdit || !hasCommand || event.isDefaultPrevented() || takesText(target)) return
    // A key that was no step of the history is left to the browser and to handlers further up.
    if (!runHistoryKey(session, event)) return
    event.preventDefault()
    event.stopPropagation()
  }
  // Used by either toolbar. They never show together, as one needs canEdit and the other its
  // absence.
  const commentButton = (
    <CommentButton
      isChoosing={tool?.kind === "comment"}
      onChoosingChange={(isChoosing) => setTool(isChoosing ? { kind: "comment" } : null)}
    />
  )
  return (
    <div
      ref={setSurface}
      data-deck-editor
      className="@container flex min-h-0 flex-1 flex-col"
      onKeyDown={stepByKeys}
      onMouseDown={takeKeys}
    >
      <p className="sr-only" aria-live="polite">
        {announcement}
      </p>
      {!canEdit && !building && active && <ReaderToolbar commentButton={commentButton} />}
      {canEdit && (
        <EditorToolbar
          activeId={active?.slideId ?? null}
          onSlideAction={onSlideAction}
          onInsert={setTool}
          onSort={() => sort(true)}
          commentButton={commentButton}
          isPanelOpen={hasPanel}
          onPanelToggle={() => setWantsPanel({ ...wantsPanel, [panelPlace]: !hasPanel })}
        />
      )}
      {active ? (
        <div className="flex min-h-0 flex-1 flex-col-reverse @2xl:flex-row">
          <SlideRail activeId={active.slideId} onSelect={setChosenId} />
          <div className="flex min-h-0 min-w-0 flex-1 flex-col">
            <SlideStage
              slideId={active.slideId}
              tool={tool}
              onToolEnd={() => setTool(null)}
              onSlideAction={onSlideAction}
            />
            {!hasRoom && panel}
          </div>
          {hasRoom && panel}
        </div>
      ) : (
        <p className="m-auto text-ui-sm text-muted">{t("empty")}</p>
      )}
    </div>
  )
}

/** Tools leave the focus where it is. Keys that follow are for the deck, and not for a message beside it. */
function takeKeys(event: MouseEvent): void {
  const { currentTarget, target } = event
  // React passes on events from portals as well, such as menus drawn elsewhere in the page, so the
  // target must really lie within the editor. A prevented press is the sign of a tool that left
  // the focus alone.
  const isTool = event.isDefaultPrevented() && currentTarget.contains(target as Element)
  if (isTool && !currentTarget.contains(document.activeElement)) focusSlide()
}
