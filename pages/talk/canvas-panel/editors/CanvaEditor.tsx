/*
 * Chooses the editor that fits a document's category and feeds it the text to show. That text is
 * the draft's where a draft exists and the saved record's otherwise; it is paced while the answer
 * writes, then merged into a copy of the record, so the editors below read edited content through
 * ordinary record fields. A draft that reports another text is replaced by a comparison of both,
 * except for spreadsheets, which settle this in their own component. Presentations skip the text
 * path and work on the deck draft.
 */
import { useMemo, useState, type RefObject } from "react"
import { REACT_CANVAS_ENTRY_FILE_PATH } from "#shared/records/canvas/canvasFileNames.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getNormalizedCanvaCategory } from "#shared/records/canvas/getNormalizedCanvaCategory.ts"
import { hasCanvaPreview } from "../../../documents/canvas-preview/index.ts"
import type { DeckDraft } from "../../../editors/slides/index.ts"
import type { PendingEdits } from "../../../editors/workbook/index.ts"
import type { TextDraft } from "../../../service/text-drafts/index.ts"
import type { MarkdownCopies, TableCopies } from "../../open-canvas/index.ts"
import { applyEditedText, readEditedText } from "../drafts/editedText.ts"
import { useTextDraftState } from "../drafts/useTextDraftState.ts"
import { usePacedText } from "../versions/usePacedText.ts"
import { DeckFileCard } from "./CanvaFileCard.tsx"
import { CodeCanva } from "./CodeCanva.tsx"
import { DeckCanva } from "./DeckCanva.tsx"
import type { EditorAreaProps } from "./EditorAreaProps.ts"
import { OtherText } from "./OtherText.tsx"
import { ProjectCanva } from "./ProjectCanva.tsx"
import { RunningCanva } from "./RunningCanva.tsx"
import { SpreadsheetCanva } from "./SpreadsheetCanva.tsx"
import { TableCanva } from "./TableCanva.tsx"
import { TextCanva } from "./TextCanva.tsx"

export interface CanvaEditorProps {
  readonly canva: CanvasRecord
  /** What the document is called. */
  readonly label: string
  readonly isWriting: boolean
  /** Shows what the document does in place of how it is written. */
  readonly isPreview: boolean
  /** Null where nothing can be changed. */
  readonly draft: TextDraft | null
  /** Of a presentation that can be shown, also while it is built. */
  readonly deck: DeckDraft | null
  readonly markdownEditorRef: RefObject<MarkdownCopies | null>
  readonly tableEditorRef: RefObject<TableCopies | null>
  /** Hears of edits that aren't in the draft yet. */
  readonly onPendingEdits: (pending: PendingEdits | null) => void
}

/** A document as its type wants it. It stays the same editor from the first draft on. */
export function CanvaEditor({
  canva,
  label,
  isWriting,
  isPreview,
  draft,
  deck,
  markdownEditorRef,
  tableEditorRef,
  onPendingEdits
}: CanvaEditorProps) {
  const state = useTextDraftState(draft)
  // Whoever looks at the program comes back to the same file.
  const [activePath, setActivePath] = useState(REACT_CANVAS_ENTRY_FILE_PATH)
  const saved = useMemo(() => readEditedText(canva), [canva])
  // Falls back with `??` and not `||`: a draft that its user has emptied holds "", which must stay
  // empty instead of bringing the saved text back.
  const text = usePacedText(state?.content ?? saved, isWriting)
  // Memoized because identity counts: RunningCanva takes each new record object as a change and
  // passes it on to the preview.
  const shown = useMemo(() => ({ ...canva, ...applyEditedText(canva, text) }), [canva, text])
  // Stands below the hooks, which React needs in the same order on each render. A spreadsheet's
  // draft content is a workbook in base64, of which a comparison of texts would show nothing
  // readable.
  if (draft && state?.other && canva.type !== "spreadsheet") {
    return <OtherText canva={canva} text={text} other={state.other} onChoose={draft.choose} />
  }
  // Without a draft `onChange` is undefined, which is how the editors learn that they can only be
  // read.
  const area: EditorAreaProps = {
    canva: shown,
    text,
    label,
    isWriting,
    onChange: draft?.change,
    onSave: () => void draft?.flush()
  }
  switch (getNormalizedCanvaCategory(canva.type)) {
    case "text":
    case "slides":
      return <TextCanva {...area} copiesRef={markdownEditorRef} />
    case "table":
      return <TableCanva {...area} copiesRef={tableEditorRef} />
    case "presentation":
      // Gets the record as saved, not `shown`, as the slides come from the deck.
      return deck ? (
        <DeckCanva canva={canva} deck={deck} isWriting={isWriting} />
      ) : (
        <DeckFileCard canva={canva} />
      )
    case "spreadsheet":
      return (
        <SpreadsheetCanva
          canva={shown}
          label={label}
          isWriting={isWriting}
          draft={draft}
          onPendingEdits={onPendingEdits}
        />
      )
    default: {
      const code =
        canva.type === "react" ? (
          <ProjectCanva {...area} activePath={activePath} onActivePathChange={setActivePath} />
        ) : (
          <CodeCanva {...area} />
        )
      // A type without a preview shows its code whatever `isPreview` says.
      if (!hasCanvaPreview(canva.type)) return code
      return (
        <RunningCanva canva={shown} isShown={isPreview}>
          {code}
        </RunningCanva>
      )
    }
  }
}
