import { useEffect, useImperativeHandle, useState, useSyncExternalStore, type Ref } from "react"
import {
  IconArrowTurnLeft2,
  IconArrowTurnRight2,
  SivoButton,
  SivoLoaderCentered
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { SlideRail } from "./rail/SlideRail.tsx"
import { DeckSession } from "./session/DeckSession.ts"
import { OpenDeckContext, useDeck, useOpenDeck } from "./session/DeckSessionContext.ts"
import type { DeckStore } from "./session/DeckStore.ts"
import { useDeckAutosave, type DeckSave, type StoreDeck } from "./session/useDeckAutosave.ts"
import { SlideStage } from "./surface/SlideStage.tsx"

export interface PresentationEditorHandle {
  readonly isDirty: () => boolean
  readonly flush: () => Promise<DeckSave>
}

export interface CanvaPresentationEditorProps {
  readonly ref?: Ref<PresentationEditorHandle>
  /** The file. */
  readonly pptx: Uint8Array<ArrayBuffer>
  readonly maxPptxBytes: number
  /** Null where nothing can be changed. */
  readonly store: StoreDeck | null
}

/** A deck that can be worked on. When its worker has ended, it opens anew from what was stored last. */
export function CanvaPresentationEditor(props: CanvaPresentationEditorProps) {
  const [sessionKey, setSessionKey] = useState(0)
  return (
    <PresentationEditorSession
      key={sessionKey}
      {...props}
      onReopen={() => setSessionKey((key) => key + 1)}
    />
  )
}

function PresentationEditorSession({
  ref,
  pptx,
  maxPptxBytes,
  store,
  onReopen
}: CanvaPresentationEditorProps & { readonly onReopen: () => void }) {
  const t = useTranslations("Slides")
  const canEdit = store !== null
  const session = useDeckSession(pptx, maxPptxBytes)
  const state = useSyncExternalStore(session.subscribe, session.getSnapshot)
  const save = useDeckAutosave(session, store)
  useImperativeHandle(ref, () => ({ isDirty: session.isDirty, flush: save }), [session, save])
  useEffect(() => session.setReadOnly(!canEdit), [session, canEdit])
  switch (state.kind) {
    case "open":
      return <OpenEditor session={session} deck={state.deck} canEdit={canEdit} />
    case "crashed":
    case "failed":
      return (
        <div
          role="alert"
          className="m-auto flex max-w-100 flex-col items-center gap-3 p-4 text-center text-ui-sm"
        >
          <p>{t(state.kind === "crashed" ? "crashed" : `failures.${state.failure}`)}</p>
          <SivoButton variant="secondary" onClick={onReopen}>
            {t("reopen")}
          </SivoButton>
        </div>
      )
    default:
      return <SivoLoaderCentered />
  }
}

function useDeckSession(pptx: Uint8Array<ArrayBuffer>, maxPptxBytes: number): DeckSession {
  const [session] = useState(() => new DeckSession())
  // What is saved comes back as another file of the same deck: the editor goes on with its own.
  const [first] = useState(pptx)
  useEffect(() => {
    // The worker takes the bytes, and another one may need them.
    void session.open(first.slice(), maxPptxBytes)
    return () => session.end()
  }, [session, first, maxPptxBytes])
  return session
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
  const { session, canEdit } = useOpenDeck()
  const { slides, undo, redo } = useDeck()
  const [chosenId, setChosenId] = useState<string | null>(null)
  const active = slides.find(({ slideId }) => slideId === chosenId) ?? slides[0]
  return (
    <div className="@container flex min-h-0 flex-1 flex-col">
      {canEdit && (
        <div
          role="toolbar"
          aria-label={t("tools")}
          className="flex gap-1 border-b border-default p-1"
        >
          <SivoButton
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={IconArrowTurnLeft2}
            isDisabled={!undo}
            aria-label={t("undo")}
            title={t("undo")}
            onClick={() => session.stepHistory("undo")}
          />
          <SivoButton
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={IconArrowTurnRight2}
            isDisabled={!redo}
            aria-label={t("redo")}
            title={t("redo")}
            onClick={() => session.stepHistory("redo")}
          />
        </div>
      )}
      {active ? (
        <div className="flex min-h-0 flex-1 flex-col-reverse @2xl:flex-row">
          <SlideRail activeId={active.slideId} onSelect={setChosenId} />
          <SlideStage slideId={active.slideId} />
        </div>
      ) : (
        <p className="m-auto text-ui-sm text-muted">{t("empty")}</p>
      )}
    </div>
  )
}
