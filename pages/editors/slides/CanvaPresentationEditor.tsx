/*
 * Shows a deck for editing once its session has opened it, and a loader or a failure notice
 * otherwise. Three components narrow the state in turn: the draft yields a session, the session's
 * snapshot yields an open deck, and the deck's snapshot helps decide whether editing is allowed.
 * The surface takes no props, so what it needs travels down through the context.
 */
import { useMemo, useSyncExternalStore } from "react"
import {
  SivoButton,
  SivoLoaderCentered,
  useSivoStableCallback
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { ColorPreviewProvider } from "./colors/preview/ColorPreviewProvider.tsx"
import type { DeckComments } from "./comments/DeckComments.ts"
import type { DeckDraft } from "./session/DeckDraft.ts"
import type { DeckSession } from "./session/DeckSession.ts"
import { type DeckBuilding, type OpenDeck, OpenDeckContext } from "./session/DeckSessionContext.ts"
import type { PresentationAction } from "./session/PresentationAction.ts"
import { PresentationEditorSurface } from "./surface/PresentationEditorSurface.tsx"

export interface CanvaPresentationEditorProps {
  readonly draft: DeckDraft
  /** While an answer is still making it. */
  readonly building?: DeckBuilding | null
  /** Absent where nobody can be told anything. */
  readonly comments?: DeckComments | null
  /** Hears how somebody works, and never what they write. */
  readonly onPresentationAction?: (action: PresentationAction) => void
}

/** A deck that can be worked on, once its file is there. */
export function CanvaPresentationEditor({
  draft,
  building = null,
  comments = null,
  onPresentationAction
}: CanvaPresentationEditorProps) {
  // The components below get a function even where no listener was given, so they can call it
  // without a check.
  const tellAction = useSivoStableCallback((action: PresentationAction) =>
    onPresentationAction?.(action)
  )
  // Read from the draft's state, so another session there replaces the one passed down.
  const { session } = useSyncExternalStore(draft.subscribe, draft.getState)
  return session ? (
    <PresentationEditorSession
      session={session}
      draft={draft}
      building={building}
      comments={comments}
      onPresentationAction={tellAction}
    />
  ) : (
    <SivoLoaderCentered />
  )
}

/**
 * Required only makes the optional props mandatory here; building and comments may still be null.
 */
function PresentationEditorSession({
  session,
  draft,
  building,
  comments,
  onPresentationAction
}: Required<CanvaPresentationEditorProps> & { readonly session: DeckSession }) {
  const t = useTranslations("Slides")
  const state = useSyncExternalStore(session.subscribe, session.getSnapshot)
  switch (state.kind) {
    case "open":
      return (
        <OpenEditor
          session={session}
          deck={state.deck}
          canEdit={draft.canEdit}
          building={building}
          comments={comments}
          onPresentationAction={onPresentationAction}
        />
      )
    // Both kinds share the notice and the button. A crash has one fixed text, while a failure
    // picks its own by its code. Reopening is asked of the draft, which the session was taken
    // from.
    case "crashed":
    case "failed":
      return (
        <div
          role="alert"
          className="m-auto flex max-w-100 flex-col items-center gap-3 p-4 text-center text-ui-sm"
        >
          <p>{t(state.kind === "crashed" ? "crashed" : `failures.${state.failure}`)}</p>
          <SivoButton variant="secondary" onClick={() => void draft.reopen()}>
            {t("reopen")}
          </SivoButton>
        </div>
      )
    // Any other kind of state counts as waiting.
    default:
      return <SivoLoaderCentered />
  }
}

function OpenEditor({
  session,
  deck,
  canEdit,
  building,
  comments,
  onPresentationAction
}: OpenDeck) {
  const { hasProtectedFonts } = useSyncExternalStore(deck.subscribe, deck.getSnapshot)
  // Each of the three can make the deck read-only by itself. The fonts are read from the deck's
  // snapshot, so the answer can change while it is open.
  const mayEdit = canEdit && !hasProtectedFonts && !building
  // Readers of a context render again when its value is a new object, so this one is rebuilt only
  // when a part changes. Its canEdit is the narrowed answer, not the draft's own.
  const open = useMemo(
    () => ({ session, deck, canEdit: mayEdit, building, comments, onPresentationAction }),
    [session, deck, mayEdit, building, comments, onPresentationAction]
  )
  return (
    <OpenDeckContext value={open}>
      <ColorPreviewProvider>
        <PresentationEditorSurface />
      </ColorPreviewProvider>
    </OpenDeckContext>
  )
}
