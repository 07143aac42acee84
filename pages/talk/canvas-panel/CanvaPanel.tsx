/*
 * Draws one open document: a header with its status and tools, and the editor below. The content
 * comes from the chat's versions or, until the document is found there, from the answer being
 * written. Edits pass through two stages, from what the editor still holds (`pending`) into a
 * draft or deck (`edited`), which saves them. The panel registers both stages as one controller,
 * so that others can ask for unsaved work and flush it. Closing asks first if edits were dropped.
 */
import { memo, useRef, useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { isSameCanvasVersion } from "#shared/records/canvas/isSameCanvasVersion.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useSpreadsheetLeaveQuestion } from "../../documents/canvas-data/index.ts"
import type { CanvaCodeViewMode } from "../../documents/canvas-frame/index.ts"
import { hasCanvaPreview } from "../../documents/canvas-preview/index.ts"
import { findCorrections } from "../../documents/canvas-records/index.ts"
import type { PendingEdits } from "../../editors/workbook/index.ts"
import { SaveStatus } from "../../parts/saving/index.ts"
import { PanelSizeButton } from "../../parts/side-panel/index.ts"
import {
  useActiveCanvaEditor,
  useCanvaContext,
  type MarkdownCopies,
  type TableCopies
} from "../open-canvas/index.ts"
import { CanvaTools } from "./CanvaTools.tsx"
import { getDraftVersion } from "./drafts/canvaDrafts.ts"
import { usePendingEdits } from "./drafts/usePendingEdits.ts"
import { useDraftState } from "./drafts/useTextDraftState.ts"
import { CanvaEditor } from "./editors/CanvaEditor.tsx"
import { DeckTools } from "./editors/DeckTools.tsx"
import { CanvaHeader } from "./frame/CanvaHeader.tsx"
import { CanvaPanelLayout } from "./frame/CanvaPanelLayout.tsx"
import { getPresentationEditingNotice } from "./versions/getPresentationEditingNotice.ts"
import { isEditableDeck, useCanvaView } from "./versions/useCanvaView.ts"
import { useWrittenCanva } from "./versions/useWrittenCanva.ts"
import { VersionSwitch } from "./versions/VersionSwitch.tsx"

/**
 * `canEdit` is false for a read-only chat, which rules out asking for changes as well.
 */
export interface CanvaPanelProps {
  /** As it was when it was opened. */
  readonly opened: CanvasRecord
  /** Of the chat's documents. Undefined until they are known. */
  readonly versions: readonly CanvasRecord[] | undefined
  readonly canEdit: boolean
}

/** A document with its editor. While an answer grows beside it, it is drawn again only if it grows itself. */
export const CanvaPanel = memo(function CanvaPanel({ opened, versions, canEdit }: CanvaPanelProps) {
  const t = useTranslations("Chat.canvas.panel")
  const { setOpenCanva, areActionsDisabled } = useCanvaContext()
  const written = useWrittenCanva(opened)
  // `key` becomes the React key of the editor: when it changes, the editor is mounted afresh and
  // loses its local state.
  const { draft, deck, key } = useCanvaView({ canva: opened, versions, canEdit })
  // At most one of the two is saved from here. A deck that can't be edited still reaches the tools
  // and the editor, but counts as nothing edited.
  const edited = draft ?? (deck?.canEdit ? deck : null)
  const state = useDraftState(edited)
  const [isLarge, setIsLarge] = useState(false)
  const [chosenMode, setChosenMode] = useState<CanvaCodeViewMode | null>(null)
  // Shared between the editor and the tools, which are siblings and can't reach each other
  // otherwise.
  const markdownEditorRef = useRef<MarkdownCopies>(null)
  const tableEditorRef = useRef<TableCopies>(null)
  // Set by the editor through `onPendingEdits`. It is state and not a ref, because the status line
  // has to be drawn again when it changes.
  const [pending, setPending] = useState<PendingEdits | null>(null)
  const { isPending, hasOldTotals } = usePendingEdits(pending)
  // True when the editor has handed over no pending edits, as there is nothing to take in.
  // Otherwise the answer of its own flush decides.
  const takeEdits = async (): Promise<boolean> => (await pending?.flush()) ?? true
  useActiveCanvaEditor({
    type: "document",
    controller: edited && {
      // Either stage may hold unsaved work: the draft can be saved while the editor still has
      // newer input.
      isDirty: () => edited.hasUnsaved() || pending?.hasUnsaved() === true,
      // The order matters. Pending edits go in first, or the save would miss them, and if they
      // can't be taken the draft is not flushed and the result is false.
      flush: async () => (await takeEdits()) && (await edited.flush())
    },
    // The version of the draft comes first, and that of the opened record serves when there is no
    // draft or deck being edited, or it has no version.
    getTarget: () => ({
      canvaId: opened.id,
      canvaVersion: (edited && getDraftVersion(edited)) ?? opened.version
    }),
    // Pending edits know the latest typing best, then the draft or deck. 0 stands for no known
    // typing.
    getTypedAt: () => pending?.getTypedAt() ?? edited?.typedAt ?? 0
  })

  const askToLeave = useSpreadsheetLeaveQuestion()
  const close = async (): Promise<void> => {
    // Only dropped edits hold the panel open. Unless the user agrees to leave, nothing changes and
    // they are kept.
    if (pending?.hasDropped() && !(await askToLeave("leave"))) return
    // Comes after the consent, so that the same edits do not raise the question again.
    pending?.forgetDropped()
    setOpenCanva(null)
  }

  const isWriting = written.progress === "writing"
  // The chat's own record is preferred. Before the versions are known, or while they lack this
  // one, the written document fills in.
  const known = versions?.find((version) => isSameCanvasVersion(version, opened))
  const canva = known ?? written.canva
  // Without the versions nothing can be said of corrections, so the note waits for them.
  const isCorrected = versions !== undefined && findCorrections(versions, canva) !== undefined
  // Version 0 or below gets no "read_only" note.
  const isOnlyRead = edited === null && canva.version > 0
  // The first match wins: unfinished writing, then a correction, then the notice of a deck, then
  // plain reading. A progress other than "whole" is itself the key of the text. The note shows
  // only when there is no save state, and an empty one shows nothing.
  const note =
    written.progress !== "whole"
      ? written.progress
      : isCorrected
        ? "corrected"
        : canva.type === "presentation"
          ? getDeckNotice(canva, canEdit)
          : isOnlyRead && "read_only"
  // What a program does can be seen once it is whole.
  const viewMode = chosenMode ?? (isWriting ? "code" : "preview")
  // An empty title counts as none.
  const title = canva.title || t("untitled")
  return (
    <CanvaPanelLayout
      canvaType={canva.type}
      label={title}
      isLarge={isLarge}
      onLeaveLarge={() => setIsLarge(false)}
      header={
        <CanvaHeader
          title={title}
          canvaType={canva.type}
          viewMode={viewMode}
          onViewModeChange={setChosenMode}
          sizeButton={<PanelSizeButton size="sm" isLarge={isLarge} onChange={setIsLarge} />}
          onClose={() => void close()}
          status={
            state ? (
              <span className="flex flex-wrap gap-x-2">
                <SaveStatus
                  {...state}
                  {...(isPending && { status: "saving" })}
                  onRetry={() => void edited?.flush()}
                />
                {hasOldTotals && t("old_totals")}
              </span>
            ) : (
              note && t(note)
            )
          }
        >
          {deck && canva.version > 0 ? (
            <DeckTools
              canva={canva}
              versions={versions}
              deck={deck}
              canAsk={canEdit && !areActionsDisabled}
            />
          ) : hasOnlyFile(canva) ? (
            <VersionSwitch canva={canva} versions={versions} />
          ) : (
            <CanvaTools
              canva={canva}
              versions={versions}
              draft={draft}
              takeEdits={takeEdits}
              canAsk={canEdit && !areActionsDisabled}
              markdownEditorRef={markdownEditorRef}
              tableEditorRef={tableEditorRef}
            />
          )}
        </CanvaHeader>
      }
    >
      <CanvaEditor
        key={key}
        canva={canva}
        label={title}
        isWriting={isWriting}
        isPreview={hasCanvaPreview(canva.type) && viewMode === "preview"}
        draft={draft}
        deck={deck}
        markdownEditorRef={markdownEditorRef}
        tableEditorRef={tableEditorRef}
        onPendingEdits={setPending}
      />
    </CanvaPanelLayout>
  )
})

/**
 * Only three facts about the deck vary here: whether the chat may be edited, whether the record is
 * read-only, and whether `isEditableDeck` accepts it. The other flags are fixed, so their notices
 * are not asked for.
 */
const getDeckNotice = (canva: CanvasRecord, canEdit: boolean) => {
  const notice = getPresentationEditingNotice({
    isChatReadOnly: !canEdit,
    isEditingEnabled: true,
    isEditorFailed: false,
    isEditorReadOnly: false,
    isGenerating: false,
    isReadOnlyOutput: canva.readonly,
    isTooLargeToEdit: !isEditableDeck(canva)
  })
  // No notice passes through as it is, so that the header can leave the line out. `as const` keeps
  // the key a literal type, which `t` can check.
  return notice && (`deck_notice.${notice}` as const)
}

/** Then its card gives the file. */
const hasOnlyFile = ({ type }: CanvasRecord): boolean => type === "presentation"
