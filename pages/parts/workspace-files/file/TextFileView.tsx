/*
 * Shows a text file either rendered or in an editor, and as a comparison while a draft is in
 * conflict with the file. The draft editor hook holds the unsaved text; each of the three displays
 * gets the same text, and both editors send their edits back through the same change function. The
 * view is worked out anew on each render from length, selection and the view kept with the file.
 * What became of the display goes to onOutcome.
 */
import { useEffect, useState } from "react"
import type { FileContent } from "#shared/desktop/modules/index.ts"
import { FileDiffEditor } from "../../../base/code-editor/index.ts"
import { SivoTypographySpan } from "../../../base/design-system/index.ts"
import { initialViewOf, type PreviewOutcome } from "../../previews/index.ts"
import { draftKeyOf } from "../drafts/draftKeyOf.ts"
import { DraftNotice } from "../drafts/DraftNotice.tsx"
import { hasEditableLineEndings } from "../drafts/hasEditableLineEndings.ts"
import { saveDraft } from "../drafts/saveDraft.ts"
import { useFileDraftEditor } from "../drafts/useFileDraftEditor.ts"
import { tabExitKeys } from "../editor/TabExitHint.tsx"
import { selectionToShow } from "../links/selectionToShow.ts"
import { nameOf, type FileView } from "../tabs/fileTabs.ts"
import type { TextViewer } from "../viewers/FileViewer.ts"
import type { FileContentViewProps } from "./FileContentView.tsx"
import { ViewSwitch } from "./ViewSwitch.tsx"

export interface TextFileViewProps extends FileContentViewProps {
  readonly viewer: TextViewer
  /** Null when there is no text any more, but a draft. */
  readonly content: Extract<FileContent, { _tag: "Text" }> | null
  /**
   * The effect below depends on it, so a function that is new on each render makes the source view
   * report each time.
   */
  readonly onOutcome: (outcome: PreviewOutcome) => void
}

/** A file's text, with what was made of it and is not saved. */
export function TextFileView({
  rpc,
  t,
  drafts,
  file,
  selection,
  toolbar,
  onFirstEdit,
  onScrollChange,
  onViewChange,
  openOutside,
  viewer,
  content,
  onOutcome
}: TextFileViewProps) {
  const { workspaceKey, path, scroll, view } = file
  const name = nameOf(path)
  const [isComparing, setIsComparing] = useState(false)
  const draftKey = draftKeyOf(file)
  const editor = useFileDraftEditor({
    drafts,
    draftKey,
    file: content,
    onFirstEdit,
    // The digest goes along with the text, so that the receiver can tell which content the edit
    // started from.
    operation: (text, baseDigest) =>
      saveDraft(t, drafts, { key: draftKey, name }, () =>
        rpc.command("SaveFile", { workspaceKey, path, text, baseDigest })
      )
  })
  const { draft, isConflictShown } = editor
  // The draft goes before the file, so a reload does not replace unsaved text. With neither, the
  // text is empty.
  const text = draft?.text ?? content?.text ?? ""
  const hasMixedLineEnds = content !== null && !hasEditableLineEndings(content.text)
  // A draft lifts the lock: somebody who has begun to write can go on, even if the file is now
  // told as read-only.
  const isReadOnly = !draft && (content?.isReadOnly === true || hasMixedLineEnds)
  // Without a limit nothing is too long. With a limit of 1000, a text of 1000 characters is still
  // within it and one of 1001 is not; a draft is measured in place of the file.
  const { Editor, Rendered, longestText = Infinity } = viewer
  // Only at first: whoever asks for the other view gets it.
  const [isTooLong, setIsTooLong] = useState(text.length > longestText)
  const initialView = initialViewOf(isTooLong, Boolean(selection), view)
  // A viewer that renders nothing has only the source, whatever view was kept.
  const shownView = Rendered ? initialView.view : "source"
  const { reason } = initialView
  // The source counts as opened once it is shown. The rendered view is left out, since it reports
  // for itself through onOpened or onFailed. The view is named only where there is another one to
  // choose.
  useEffect(() => {
    if (shownView === "rendered") return
    onOutcome({ status: "success", ...(Rendered && { view: { view: shownView, reason } }) })
  }, [shownView, reason, Rendered, onOutcome])
  const switchView = (view: FileView) => {
    // Length goes into initialViewOf beside the wanted view, so it is cleared here; otherwise it
    // would still be weighed against what the user has just chosen.
    setIsTooLong(false)
    selectionToShow.set(null)
    onViewChange(view)
  }

  return (
    <div className="flex size-full min-h-0 flex-col">
      {toolbar(
        <>
          {isReadOnly && (
            <SivoTypographySpan size="xs" variant="muted" className="min-w-0 truncate">
              {t(hasMixedLineEnds ? "file_mixed_line_ends" : "file_read_only")}
            </SivoTypographySpan>
          )}
          {Rendered && <ViewSwitch t={t} view={shownView} onChange={switchView} />}
        </>
      )}
      <DraftNotice
        t={t}
        name={name}
        editor={editor}
        file={content}
        isComparing={isComparing}
        onCompare={setIsComparing}
      />
      <div className="min-h-0 flex-1">
        {isComparing && isConflictShown && content ? (
          <FileDiffEditor
            fileName={path}
            original={content.text}
            modified={text}
            originalLabel={t("draft_theirs")}
            modifiedLabel={t("draft_mine")}
            options={{ readOnly: false }}
            onChange={editor.change}
          />
        ) : Rendered && shownView === "rendered" ? (
          <Rendered
            path={path}
            text={text}
            initialScroll={scroll}
            onScrollChange={onScrollChange}
            openOutside={openOutside}
            onOpened={(limits) =>
              onOutcome({ status: "success", view: { ...initialView, limits } })
            }
            onFailed={() => onOutcome({ status: "error", errorType: "damaged" })}
          />
        ) : (
          <Editor
            path={path}
            text={text}
            isReadOnly={isReadOnly}
            labels={{
              editor: t("file_editor", { name }),
              save: t("save"),
              tabExitHint: t("tab_exit_hint", { keys: tabExitKeys })
            }}
            onChange={editor.change}
            onSave={editor.save}
            onFlush={editor.flush}
            selection={selection}
            initialScroll={scroll}
            onScrollChange={onScrollChange}
          />
        )}
      </div>
    </div>
  )
}
