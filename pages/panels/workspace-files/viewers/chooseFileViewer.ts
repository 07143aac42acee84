import { nameOfPath } from "#shared/desktop/links/index.ts"
import { LateTableFileEditor } from "../../../editors/table-editor/index.ts"
import { choosePreview } from "../../../parts/previews/index.ts"
import { EditableTextFilePreview } from "../editor/EditableTextFilePreview.tsx"
import { MarkdownFileEditor } from "../editor/MarkdownFileEditor.tsx"
import type { FileViewer, TextViewer } from "./FileViewer.ts"

const textViewer: TextViewer = { reads: "text", Editor: EditableTextFilePreview }

/** Editors of their own, by the ends of the files' names. All other texts have the code editor. */
const editors: readonly (readonly [names: RegExp, viewer: Partial<TextViewer>])[] = [
  [
    /\.(?:md|markdown)$/i,
    {
      RenderedEditor: MarkdownFileEditor,
      longestEditedText: 300_000,
      renderedName: "formatted"
    }
  ],
  [/\.(?:csv|tsv)$/i, { RenderedEditor: LateTableFileEditor, renderedName: "table" }]
]

/** What shows a file in the files panel, and an attachment in its own. */
export function chooseFileViewer(path: string): FileViewer {
  const name = nameOfPath(path)
  const preview = choosePreview(name)
  if (preview?.reads === "bytes") return preview
  const editor = editors.find(([names]) => names.test(name))?.[1]
  return { ...textViewer, ...preview, ...editor }
}
