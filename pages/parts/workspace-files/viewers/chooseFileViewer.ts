import { choosePreview } from "../../previews/index.ts"
import { EditableTextFilePreview } from "../editor/EditableTextFilePreview.tsx"
import { nameOf } from "../tabs/fileTabs.ts"
import type { FileViewer, TextViewer } from "./FileViewer.ts"

const textViewer: TextViewer = { reads: "text", Editor: EditableTextFilePreview }

/** Editors of their own, by the ends of the files' names. All other texts have the code editor. */
const editors: readonly (readonly [names: RegExp, viewer: Partial<TextViewer>])[] = []

/** What shows a file in the files panel, and an attachment in its own. */
export function chooseFileViewer(path: string): FileViewer {
  const name = nameOf(path)
  const preview = choosePreview(name)
  if (preview?.reads === "bytes") return preview
  const editor = editors.find(([names]) => names.test(name))?.[1]
  return { ...textViewer, ...preview, ...editor }
}
