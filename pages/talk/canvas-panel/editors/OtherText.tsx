import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { FileDiffEditor } from "../../../base/code-editor/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChangedElsewhereAlert } from "../../../parts/saving/index.ts"
import type { SavedText, TextDraft } from "../../../service/text-drafts/index.ts"
import { readProject } from "../drafts/editedText.ts"
import { toFileName } from "./toFileName.ts"

export interface OtherTextProps {
  readonly canva: CanvasRecord
  readonly text: string
  readonly other: SavedText
  readonly onChoose: TextDraft["choose"]
}

/** Beside a chat there is little room, and a paragraph is one line. */
const wrapped = { diffWordWrap: "on", wordWrap: "on" } as const

/** The document was changed elsewhere while somebody wrote here: both texts, and the choice between them. */
export function OtherText({ canva, text, other, onChoose }: OtherTextProps) {
  const t = useTranslations("Chat.canvas.panel.conflict")
  return (
    <div className="flex min-h-0 flex-1 flex-col gap-2">
      <ChangedElsewhereAlert className="mx-3" onChoose={onChoose} />
      <div className="min-h-0 flex-1">
        <FileDiffEditor
          fileName={toFileName(canva)}
          original={toReadableText(canva.type, other.content)}
          modified={toReadableText(canva.type, text)}
          originalLabel={t("theirs")}
          modifiedLabel={t("mine")}
          options={wrapped}
        />
      </div>
    </div>
  )
}

/** All files of a project below each other. */
function toReadableText(type: string, text: string): string {
  if (type !== "react") return text
  return Object.entries(readProject(text).files)
    .map(([path, { content }]) => `${path}\n\n${content}`)
    .join("\n\n")
}
