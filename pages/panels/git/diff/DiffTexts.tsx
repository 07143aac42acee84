/*
 * Draws a change in a diff editor, with notes above it, and makes the side after the change
 * writable when edits are given. Their texts, where set, stand in for those of the diff, and
 * typing, saving and losing the focus go back through their callbacks. After its first diff the
 * editor scrolls to the place remembered under the diff's name, or to the first difference, and
 * from then on writes its place back to the same map.
 */
import type { editor as Editor } from "monaco-editor/editor/editor.api.js"
import { useMemo, useState } from "react"
import type { GitViewState } from "#shared/desktop/modules/index.ts"
import {
  FileDiffEditor,
  type EditorModule,
  type FileDiffEditorProps
} from "../../../base/code-editor/index.ts"
import { SivoTypographyP, useSivoStableCallback } from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import { TabExitHint, tabExitKeys } from "../../workspace-files/index.ts"
import type { PanelMemory } from "../panel/panelMemory.ts"
import type { ShownDiff } from "./canEditWorkingSide.ts"
import { describeHiddenChanges } from "./describeHiddenChanges.ts"
import { diffEditorOptions } from "./diffEditorOptions.ts"

export interface DiffView {
  readonly t: ModuleTranslator
  readonly diffStyle: GitViewState["diffStyle"]
  readonly scrolls: PanelMemory["scrolls"]
}

export interface DiffTextsProps {
  readonly view: DiffView
  /** Tells it from other diffs of the same file. */
  readonly name: string
  readonly diff: ShownDiff
  readonly edits?: DiffEdits | undefined
  /** Why the file can't be written here. */
  readonly readOnlyNote?: string | undefined
}

/** What the working side needs to be written. */
export interface DiffEdits extends Partial<
  Pick<FileDiffEditorProps, "original" | "originalLabel" | "modified">
> {
  readonly onChange: (text: string) => void
  readonly onSave: () => void
  /** The editor has lost the focus: what waits to be saved is saved at once. */
  readonly onFlush: () => void
}

/** Both sides of a change. Lines that are the same on both are folded. */
export function DiffTexts({ view, name, diff, edits, readOnlyNote }: DiffTextsProps) {
  const { t, diffStyle, scrolls } = view
  const { before, after, change } = diff
  const isReadOnly = !edits
  const [isTabExitHintShown, setIsTabExitHintShown] = useState(false)
  // The editor holds on to these two from the time it is mounted. The stable wrappers reach the
  // edits of the latest render, so a save doesn't run the callback of an old one.
  const save = useSivoStableCallback(() => edits?.onSave())
  const flush = useSivoStableCallback(() => edits?.onFlush())
  const notes = useMemo(() => describeHiddenChanges(t, before, after), [t, before, after])
  // A side that is missing, as before a file was added, counts as empty text. The options are
  // worked out from these two and not from a draft, so typing alone doesn't rebuild them.
  const original = before?.text ?? ""
  const modified = after?.text ?? ""
  const options = useMemo(
    () => ({
      ...diffEditorOptions(diffStyle, isReadOnly, original, modified),
      hideUnchangedRegions: { enabled: true },
      // An indent can be all that has changed.
      ignoreTrimWhitespace: false
    }),
    [diffStyle, isReadOnly, original, modified]
  )

  const mount = (editor: Editor.IStandaloneDiffEditor, { KeyMod, KeyCode }: EditorModule) => {
    const written = editor.getModifiedEditor()
    // Waits for the first computed diff, as there is no difference to reveal before it, and then
    // stops listening, so later diffs don't move the view while somebody types. Scrolling is
    // recorded only after the place is restored; earlier it could overwrite the remembered one.
    const first = editor.onDidUpdateDiff(() => {
      first.dispose()
      const place = scrolls.get(name)
      if (place) written.setScrollPosition({ scrollTop: place.top, scrollLeft: place.left })
      else editor.revealFirstDiff()
      written.onDidScrollChange(({ scrollTop, scrollLeft }) =>
        scrolls.set(name, { top: scrollTop, left: scrollLeft })
      )
    })
    written.onDidFocusEditorText(() => setIsTabExitHintShown(true))
    written.onDidBlurEditorText(() => setIsTabExitHintShown(false))
    // The widget takes in the editor's own parts, such as its find box, so moving there doesn't
    // flush, though it does hide the hint.
    written.onDidBlurEditorWidget(flush)
    written.addAction({
      id: "oska-git.save",
      label: t("save"),
      keybindings: [KeyMod.CtrlCmd | KeyCode.KeyS],
      run: save
    })
  }

  return (
    <div className="flex size-full min-h-0 flex-col">
      {[...notes, ...(readOnlyNote ? [readOnlyNote] : [])].map((note) => (
        <SivoTypographyP key={note} size="xs" variant="muted" className="px-3 py-1">
          {note}
        </SivoTypographyP>
      ))}
      <div className="min-h-0 flex-1">
        <FileDiffEditor
          fileName={change.path}
          original={edits?.original ?? original}
          modified={edits?.modified ?? modified}
          originalLabel={edits?.originalLabel ?? t("diff_before", { path: change.path })}
          modifiedLabel={t("diff_after", { path: change.path })}
          options={options}
          onChange={edits?.onChange}
          onMount={mount}
        />
      </div>
      {edits && (
        <TabExitHint
          hint={t("tab_exit_hint", { keys: tabExitKeys })}
          isShown={isTabExitHintShown}
        />
      )}
    </div>
  )
}
