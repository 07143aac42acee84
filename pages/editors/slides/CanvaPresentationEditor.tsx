import { useState, useSyncExternalStore } from "react"
import { SivoButton, SivoLoaderCentered } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import type { InsertTool } from "./insert/insertGeometry.ts"
import { SlideRail } from "./rail/SlideRail.tsx"
import { PresentationSlideSorter } from "./rail/sorter/PresentationSlideSorter.tsx"
import type { DeckDraft } from "./session/DeckDraft.ts"
import type { DeckSession } from "./session/DeckSession.ts"
import { OpenDeckContext, useDeck, useOpenDeck } from "./session/DeckSessionContext.ts"
import type { DeckStore } from "./session/DeckStore.ts"
import { SlideStage } from "./surface/SlideStage.tsx"
import { EditorToolbar } from "./tools/EditorToolbar.tsx"

export interface CanvaPresentationEditorProps {
  readonly draft: DeckDraft
}

/** A deck that can be worked on, once its file is there. */
export function CanvaPresentationEditor({ draft }: CanvaPresentationEditorProps) {
  const { session } = useSyncExternalStore(draft.subscribe, draft.getState)
  return session ? (
    <PresentationEditorSession session={session} draft={draft} />
  ) : (
    <SivoLoaderCentered />
  )
}

function PresentationEditorSession({
  session,
  draft
}: CanvaPresentationEditorProps & { readonly session: DeckSession }) {
  const t = useTranslations("Slides")
  const state = useSyncExternalStore(session.subscribe, session.getSnapshot)
  switch (state.kind) {
    case "open":
      return <OpenEditor session={session} deck={state.deck} canEdit={draft.canEdit} />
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
}

function OpenEditor(open: OpenEditorProps) {
  return (
    <OpenDeckContext value={open}>
      <EditorSurface />
    </OpenDeckContext>
  )
}

function EditorSurface() {
  const t = useTranslations("Slides")
  const { canEdit } = useOpenDeck()
  const { slides } = useDeck()
  const [chosenId, setChosenId] = useState<string | null>(null)
  const [tool, setTool] = useState<InsertTool | null>(null)
  const [isSorting, setIsSorting] = useState(false)
  const active = slides.find(({ slideId }) => slideId === chosenId) ?? slides[0]
  if (isSorting && active) {
    return (
      <div className="flex min-h-0 flex-1 flex-col">
        <PresentationSlideSorter
          activeId={active.slideId}
          onSelect={setChosenId}
          onClose={() => setIsSorting(false)}
        />
      </div>
    )
  }
  return (
    <div className="@container flex min-h-0 flex-1 flex-col">
      {canEdit && (
        <EditorToolbar
          activeId={active?.slideId ?? null}
          onSelect={setChosenId}
          onInsert={setTool}
          onSort={() => setIsSorting(true)}
        />
      )}
      {active ? (
        <div className="flex min-h-0 flex-1 flex-col-reverse @2xl:flex-row">
          <SlideRail activeId={active.slideId} onSelect={setChosenId} />
          <SlideStage slideId={active.slideId} tool={tool} onToolEnd={() => setTool(null)} />
        </div>
      ) : (
        <p className="m-auto text-ui-sm text-muted">{t("empty")}</p>
      )}
    </div>
  )
}
