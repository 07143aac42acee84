/*
 * Shows a text file as source, as a rendered view or as a comparison with the disk, and lets it be
 * edited where that is possible. All of them display one text, the draft if there is one and
 * otherwise the file's. Edits from any editor go through useFileDraftEditor into that draft, so
 * switching views loses nothing. The view comes from the tab's choice, the text's length and
 * whether there is a selection, and what was opened is told through onOutcome.
 */
import { useEffect, useMemo, useState } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import type { FileContent } from "#shared/desktop/modules/index.ts"
import { FileDiffEditor } from "../../../base/code-editor/index.ts"
import { SivoTypographySpan } from "../../../base/design-system/index.ts"
import {
  initialViewOf,
  TextPartBar,
  type PreviewOutcome,
  type TableLimits
} from "../../../parts/previews/index.ts"
import { draftKeyOf } from "../drafts/draftKeyOf.ts"
import { DraftNotice } from "../drafts/DraftNotice.tsx"
import { hasEditableLineEndings } from "../drafts/hasEditableLineEndings.ts"
import { saveDraft } from "../drafts/saveDraft.ts"
import { useFileDraftEditor } from "../drafts/useFileDraftEditor.ts"
import { tabExitKeys } from "../editor/TabExitHint.tsx"
import { selectionToShow } from "../links/selectionToShow.ts"
import type { FileView } from "../tabs/fileTabs.ts"
import type { TextViewer } from "../viewers/FileViewer.ts"
import type { FileContentViewProps } from "./FileContentView.tsx"
import { ViewSwitch } from "./ViewSwitch.tsx"

export interface TextFileViewProps extends FileContentViewProps {
  readonly viewer: TextViewer
  /** Null when there is no text any more, but a draft. */
  readonly content: Extract<FileContent, { _tag: "Text" }> | null
  /** False while nobody tells of changes. */
  readonly isCurrent: boolean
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
  isCurrent,
  onOutcome
}: TextFileViewProps) {
  const { workspaceKey, path, scroll, view } = file
  const name = nameOfPath(path)
  const [isComparing, setIsComparing] = useState(false)
  const draftKey = draftKeyOf(file)
  const editor = useFileDraftEditor({
    drafts,
    draftKey,
    file: content,
    isCurrent,
    onFirstEdit,
    // The base digest goes along with the text, so that the receiver can tell which version the
    // edit was made on. When a missing file is restored, it is null.
    operation: (text, baseDigest) =>
      saveDraft(t, drafts, { key: draftKey, name }, () =>
        rpc.command("SaveFile", { workspaceKey, path, text, baseDigest })
      )
  })
  const { draft, isConflictShown } = editor
  // An emptied draft still counts: its text is "", and only a missing one falls through to the
  // file.
  const text = draft?.text ?? content?.text ?? ""
  const hasMixedLineEnds = useMemo(() => !hasEditableLineEndings(text), [text])
  // An existing draft lifts the lock, so what was typed stays editable even if the file is
  // read-only by now.
  const isLocked = !draft && content?.isReadOnly === true
  const { Editor, Rendered, RenderedEditor, longestText = Infinity } = viewer
  const { longestEditedText = Infinity, renderedName = "preview" } = viewer
  // Decided at mount and kept. With a limit of 100, a text that opens with 90 characters stays in
  // the rendered editor when it grows to 110, rather than being swapped out while someone types.
  const [isShortEnough] = useState(text.length <= longestEditedText)
  const canEditRendered = RenderedEditor !== undefined && isShortEnough && !isLocked
  // Only at first: whoever asks for the other view gets it.
  const [isTooLong, setIsTooLong] = useState(text.length > longestText)
  const initialView = initialViewOf(isTooLong, Boolean(selection), view)
  // A viewer that can't render has only the source, whatever view the tab remembers.
  const shownView = Rendered ? initialView.view : "source"
  const { reason } = initialView
  const isRenderedEdited = canEditRendered && shownView === "rendered"
  // Editors of what the text means leave each line its own end. That of the text can't.
  const isReadOnly = isLocked || (hasMixedLineEnds && !isRenderedEdited)
  // Only the source is told from here, since rendered views tell it themselves through onOpened.
  // The view and its reason are added only where there was another one to choose.
  useEffect(() => {
    if (shownView === "rendered") return
    onOutcome({ status: "success", ...(Rendered && { view: { view: shownView, reason } }) })
  }, [shownView, reason, Rendered, onOutcome])
  // The length and the selection both have a say in the initial view, so both are cleared before
  // the chosen view is passed on. Otherwise they could still outweigh the choice.
  const switchView = (view: FileView) => {
    setIsTooLong(false)
    selectionToShow.set(null)
    onViewChange(view)
  }

  const tellOpened = (limits?: TableLimits) =>
    onOutcome({ status: "success", view: { ...initialView, limits } })
  // Shared by the source editor and the rendered one, so both write to the same draft and save
  // alike.
  const edits = {
    path,
    text,
    labels: {
      editor: t("file_editor", { name }),
      save: t("save"),
      tabExitHint: t("tab_exit_hint", { keys: tabExitKeys })
    },
    onChange: editor.change,
    onSave: editor.save,
    onFlush: editor.flush,
    initialScroll: scroll,
    onScrollChange
  }

  // The comparison comes first, but only while there is a conflict and a file to compare with;
  // once either is gone, the usual view returns by itself. The source editor is what remains when
  // nothing else fits. The bar about a partly shown file is left out while there is a draft.
  return (
    <div className="flex size-full min-h-0 flex-col">
      {toolbar(
        <>
          {isReadOnly && (
            <SivoTypographySpan size="xs" variant="muted" className="min-w-0 truncate">
              {!isLocked
                ? t("file_mixed_line_ends")
                : content.encoding
                  ? t("file_other_encoding", { encoding: content.encoding.toUpperCase() })
                  : t("file_read_only")}
            </SivoTypographySpan>
          )}
          {Rendered && (
            <ViewSwitch
              t={t}
              renderedName={canEditRendered ? renderedName : "preview"}
              view={shownView}
              onChange={switchView}
            />
          )}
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
            options={{ readOnly: hasMixedLineEnds }}
            onChange={editor.change}
          />
        ) : isRenderedEdited ? (
          <RenderedEditor {...edits} openOutside={openOutside} onOpened={tellOpened} />
        ) : Rendered && shownView === "rendered" ? (
          <Rendered
            path={path}
            text={text}
            initialScroll={scroll}
            onScrollChange={onScrollChange}
            // The bar below offers it for the whole file.
            openOutside={content?.shownBytes === undefined ? openOutside : undefined}
            onOpened={tellOpened}
            onFailed={() => onOutcome({ status: "error", errorType: "damaged" })}
          />
        ) : (
          <Editor {...edits} isReadOnly={isReadOnly} selection={selection} />
        )}
      </div>
      {!draft && <TextPartBar shownBytes={content?.shownBytes} openOutside={openOutside} />}
    </div>
  )
}
