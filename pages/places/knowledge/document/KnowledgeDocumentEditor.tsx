import { LateMarkdownEditor } from "../../../editors/markdown-editor/index.ts"
import type { TextDraft, TextDraftState } from "../../../service/text-drafts/index.ts"
import "./knowledgeEditor.css"

export interface KnowledgeDocumentEditorProps {
  readonly draft: TextDraft
  readonly state: TextDraftState
  /** What the document is called. */
  readonly label: string
  readonly onOpenLink: (href: string) => void
}

/** Saves while its user types. Notes for the assistant stand there as they are written. */
export const KnowledgeDocumentEditor = ({
  draft,
  state,
  label,
  onOpenLink
}: KnowledgeDocumentEditorProps) => (
  <LateMarkdownEditor
    className="knowledge-editor"
    label={label}
    content={state.content}
    onMarkdownChange={draft.change}
    onSave={() => void draft.flush()}
    onOpenLink={onOpenLink}
  />
)
