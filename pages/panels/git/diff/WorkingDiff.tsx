import { useState } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import { gitModule, type GitDiff } from "#shared/desktop/modules/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import {
  draftKeyOf,
  DraftNotice,
  hasEditableLineEndings,
  saveDraft,
  useFileDraftEditor,
  type FileDrafts
} from "../../workspace-files/index.ts"
import { canEditWorkingSide, type ShownDiff } from "./canEditWorkingSide.ts"
import { DiffContent, type DiffContentProps } from "./DiffContent.tsx"
import { DiffTexts } from "./DiffTexts.tsx"

export interface WorkingDiffProps extends DiffContentProps {
  readonly drafts: FileDrafts
  readonly workspaceKey: string
  /** Of the session, from the repository's root. */
  readonly folder: string
}

/** A change that has not been staged. The file itself can be edited beside what it was. */
export function WorkingDiff({ drafts, workspaceKey, folder, ...content }: WorkingDiffProps) {
  const { view, name, path, result } = content
  const { rpc, t } = useOskaModule(gitModule)
  const draftKey = draftKeyOf({ workspaceKey, path: toSessionPath(folder, path) })
  const fileName = nameOfPath(path)
  const [isComparing, setIsComparing] = useState(false)
  const lastDiff = useLastDiff(result)
  const file = toFile(lastDiff)
  const editor = useFileDraftEditor({
    drafts,
    draftKey,
    file,
    operation: (text, baseDigest) =>
      saveDraft(t, drafts, { key: draftKey, name: fileName }, async () => {
        const edited = { workspaceKey, path, text, baseDigest }
        const saved = await rpc.command("SaveWorkingFile", edited)
        const isGone = !saved.ok && "reason" in saved.error && saved.error.reason === "not_found"
        return isGone && baseDigest !== null
          ? { ok: true, value: { _tag: "Conflict", digest: null } }
          : saved
      })
  })
  const { draft, isConflictShown } = editor
  // Who types the file back to what it was has no change any more, but goes on typing.
  const diff = result || draft ? lastDiff : null
  if (!diff) return <DiffContent {...content} />
  // The draft may come from an editor that leaves each line its own end.
  const hasMixedLineEnds = !hasEditableLineEndings(draft?.text ?? file?.text ?? "")
  const isEditable = canEditWorkingSide(diff, draft !== undefined) && !hasMixedLineEnds
  const isCompared = isComparing && isConflictShown && file !== null
  return (
    <div className="flex size-full min-h-0 flex-col">
      <DraftNotice
        t={t}
        name={fileName}
        editor={editor}
        file={file}
        isComparing={isComparing}
        onCompare={setIsComparing}
      />
      <div className="min-h-0 flex-1">
        <DiffTexts
          view={view}
          name={name}
          diff={diff}
          edits={
            isEditable
              ? {
                  ...(isCompared && { original: file.text, originalLabel: t("draft_theirs") }),
                  ...(draft && { modified: draft.text }),
                  onChange: editor.change,
                  onSave: editor.save,
                  onFlush: editor.flush
                }
              : undefined
          }
          readOnlyNote={
            isEditable || !file
              ? undefined
              : t(hasMixedLineEnds ? "diff_mixed_line_ends" : "diff_read_only")
          }
        />
      </div>
    </div>
  )
}

/** The last one that there was, unless there is another reason to show none. */
function useLastDiff(result: GitDiff | null): ShownDiff | null {
  const [last, setLast] = useState<ShownDiff | null>(null)
  const next = result === null ? last : "change" in result ? result : null
  if (next !== last) setLast(next)
  return next
}

const toFile = (diff: ShownDiff | null) => {
  const { text, digest } = diff?.after ?? {}
  return text === undefined || digest === undefined ? null : { text, digest }
}

/** As the session's own folder names a file, so that its draft is the same wherever it is edited. */
const toSessionPath = (folder: string, path: string): string =>
  path.startsWith(folder) ? path.slice(folder.length) : `/${path}`
