import { useMemo, useSyncExternalStore } from "react"
import { SivoButton, SivoLoaderCentered } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { ColorPreviewProvider } from "./colors/preview/ColorPreviewProvider.tsx"
import type { DeckComments } from "./comments/DeckComments.ts"
import type { DeckDraft } from "./session/DeckDraft.ts"
import type { DeckSession } from "./session/DeckSession.ts"
import { type DeckBuilding, OpenDeckContext } from "./session/DeckSessionContext.ts"
import type { DeckStore } from "./session/DeckStore.ts"
import { PresentationEditorSurface } from "./surface/PresentationEditorSurface.tsx"

export interface CanvaPresentationEditorProps {
  readonly draft: DeckDraft
  /** While an answer is still making it. */
  readonly building?: DeckBuilding | null
  /** Absent where nobody can be told anything. */
  readonly comments?: DeckComments | null
}

/** A deck that can be worked on, once its file is there. */
export function CanvaPresentationEditor({
  draft,
  building = null,
  comments = null
}: CanvaPresentationEditorProps) {
  const { session } = useSyncExternalStore(draft.subscribe, draft.getState)
  return session ? (
    <PresentationEditorSession
      session={session}
      draft={draft}
      building={building}
      comments={comments}
    />
  ) : (
    <SivoLoaderCentered />
  )
}

function PresentationEditorSession({
  session,
  draft,
  building = null,
  comments = null
}: CanvaPresentationEditorProps & { readonly session: DeckSession }) {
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
        />
      )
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
    default:
      return <SivoLoaderCentered />
  }
}

interface OpenEditorProps {
  readonly session: DeckSession
  readonly deck: DeckStore
  readonly canEdit: boolean
  readonly building: DeckBuilding | null
  readonly comments: DeckComments | null
}

function OpenEditor({ session, deck, canEdit, building, comments }: OpenEditorProps) {
  const { hasProtectedFonts } = useSyncExternalStore(deck.subscribe, deck.getSnapshot)
  const mayEdit = canEdit && !hasProtectedFonts && !building
  const open = useMemo(
    () => ({ session, deck, canEdit: mayEdit, building, comments }),
    [session, deck, mayEdit, building, comments]
  )
  return (
    <OpenDeckContext value={open}>
      <ColorPreviewProvider>
        <PresentationEditorSurface />
      </ColorPreviewProvider>
    </OpenDeckContext>
  )
}
