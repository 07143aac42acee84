/*
 * Shows a deck while it is built, once it is finished and when it conflicts with another's
 * changes. Build progress is passed to the deck's draft through an effect, while the draft that is
 * displayed comes from useShownDeck and can differ from `deck` for a time. Depending on version,
 * writing state and slides, the result is a file card, a placeholder or the slide editor. In a
 * conflict the same editor shows either side, as chosen in the alert above it.
 */
import { type ComponentProps, useEffect, useState, useSyncExternalStore } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  cn,
  IconSparkle,
  IconTriangleWarning,
  SivoButton,
  SivoTypographySpan
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { type DeckDraft, LatePresentationEditor } from "../../../editors/slides/index.ts"
import type { ChosenText } from "../../../parts/saving/index.ts"
import {
  getCanvaTracking,
  useBuildProgress,
  usePresentationEditorBuild
} from "../../open-canvas/index.ts"
import { followBuild } from "../drafts/buildingDecks.ts"
import { getOtherDeck, showDeckDraft } from "../drafts/deckDrafts.ts"
import { CanvaFileCard } from "./CanvaFileCard.tsx"
import { DeckConflict } from "./DeckConflict.tsx"
import { useDeckComments } from "./useDeckComments.ts"
import { useShownDeck } from "./useShownDeck.ts"

export interface DeckCanvaProps {
  readonly canva: CanvasRecord
  readonly deck: DeckDraft
  /** The answer is still building it. */
  readonly isWriting: boolean
}

/** A deck's slides, from the first one on that an answer has built. */
export function DeckCanva({ canva, deck, isWriting }: DeckCanvaProps) {
  const progress = useBuildProgress(canva)
  const { overlay, hint, placeholder, slideMark } = usePresentationEditorBuild(progress)
  const shown = useShownDeck(deck)
  const comments = useDeckComments(canva, deck)
  const { session, status } = useSyncExternalStore(shown.subscribe, shown.getState)
  // Asks the deck itself, not `shown`. The snapshot is a boolean, so this subscription renders
  // again only when slides first appear or go away.
  const hasSlides = useSyncExternalStore(deck.subscribe, () => deck.getState().session !== null)
  // Looked up on `shown`, since the status that reports the conflict is that of the displayed
  // draft.
  const other = status === "conflict" ? getOtherDeck(canva, shown) : null
  // Can still say "theirs" after a conflict has ended, which is harmless to the display because it
  // counts only together with `other`.
  const [looksAt, setLooksAt] = useState<ChosenText>("mine")
  // What showDeckDraft returns becomes the effect's cleanup, which React runs when `other` changes
  // or the component goes away.
  useEffect(() => (other ? showDeckDraft(other) : undefined), [other])
  useEffect(() => {
    if (progress) followBuild(deck, progress)
  }, [deck, progress])

  // Version 0 has three outcomes: no writing and no slides gives the file card, writing without a
  // session gives the placeholder, and a session gives the slides. From version 1 on DeckSlides is
  // shown even without a session.
  const isDraft = canva.version === 0
  if (isDraft && !isWriting && !hasSlides) return <CanvaFileCard canva={canva} />
  return (
    // What was typed into the one before would be in no version that anybody looks at.
    <div inert={shown !== deck && !isWriting} className="flex min-h-0 flex-1 flex-col">
      {other && (
        <DeckConflict
          canva={canva}
          deck={shown}
          other={other}
          shown={looksAt}
          onShow={setLooksAt}
        />
      )}
      {isWriting && (
        <p
          role="status"
          className={cn(
            "flex shrink-0 items-center gap-1.5 px-3 py-2 text-ui-sm",
            hint.kind === "warning" ? "text-warning" : "text-muted"
          )}
        >
          {hint.kind === "warning" ? <IconTriangleWarning size={16} /> : <IconSparkle size={16} />}
          <SivoTypographySpan isShimmering>{hint.text}</SivoTypographySpan>
        </p>
      )}
      {isDraft && !session ? (
        <div className="m-auto">{placeholder}</div>
      ) : (
        <DeckSlides
          draft={other && looksAt === "theirs" ? other : shown}
          building={
            isWriting ? { overlay, slideMark, isRevising: progress?.isRevising ?? true } : null
          }
          comments={comments}
          onPresentationAction={(action) =>
            track(TrackingEventName.CANVA_PRESENTATION_ACTION, {
              ...getCanvaTracking(canva),
              ...action
            })
          }
        />
      )}
    </div>
  )
}

/**
 * A component of its own so that its subscription follows whichever draft is passed, mine or
 * theirs. A read error replaces the editor with a button that loads that same draft again.
 */
function DeckSlides(props: ComponentProps<typeof LatePresentationEditor>) {
  const t = useTranslations("Chat.canvas.panel")
  const { draft } = props
  const hasFailed = useSyncExternalStore(draft.subscribe, () => draft.getState().readError !== null)
  if (!hasFailed) return <LatePresentationEditor {...props} />
  return (
    <div role="alert" className="m-auto flex flex-col items-center gap-3 p-4 text-ui-sm">
      <p>{t("deck_unread")}</p>
      <SivoButton variant="secondary" onClick={() => void draft.load()}>
        {t("deck_retry")}
      </SivoButton>
    </div>
  )
}
