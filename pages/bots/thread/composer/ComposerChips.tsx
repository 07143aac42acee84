/*
 * Connects the surrounding composer's editor to chips. It installs the chip plugin, gives its
 * owner a handle for putting in quotes and text, and renders only a hidden status line. When the
 * plugin reports removed chips they are kept in state, and the line names them for screen readers.
 */
import { useEffect, useImperativeHandle, useState, type Ref } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useEditor } from "../../../talk/composer/index.ts"
import { chipRangeOf } from "../chips/chipEditing.ts"
import { chipPlugin } from "../chips/chipPlugin.ts"
import type { ChipSource } from "../chips/ChipSource.ts"
import { chipName } from "../chips/chipWords.ts"
import { chipAttrs } from "../chips/composerContent.ts"
import { useThreadCopy } from "../words/useThreadCopy.ts"
import type { ThreadComposerTarget } from "./ThreadWriting.ts"

export type ComposerTextTarget = Omit<ThreadComposerTarget, "restore">

interface ComposerChipsProps {
  readonly ref: Ref<ComposerTextTarget>
  readonly botName: string
}

/** Inside a composer: takes quotes and words, and tells whoever can't see it which chips have gone. */
export function ComposerChips({ ref, botName }: ComposerChipsProps) {
  const editor = useEditor()
  const copy = useThreadCopy()
  // Each report replaces the last one, so only the latest removal is named.
  const [removed, setRemoved] = useState<readonly ChipSource[]>([])
  const noteRemoved = useSivoStableCallback(setRemoved)
  // What addPlugin returns is given to React as the cleanup of the effect. The stable callback
  // keeps the plugin from being added again on each render.
  useEffect(() => editor.addPlugin(chipPlugin(noteRemoved)), [editor, noteRemoved])
  useImperativeHandle(
    ref,
    () => ({
      quote(source, note) {
        const { from, to } = chipRangeOf(editor.state.selection)
        // The start of the line and a node without text count as a space, so no gap is added
        // there.
        const before = editor.state.doc.resolve(from).nodeBefore?.text ?? " "
        const gap = /\s$/.test(before) ? "" : " "
        if (gap !== "") editor.dispatch(editor.state.tr.insertText(gap, from))
        const attrs = chipAttrs({ kind: "quote", note: source })
        // Inserting the gap has moved the range by one. With the caret in "half", from is 5, the
        // space goes in at 5 and the chip at 6.
        editor.replaceRangeWithChip(from + gap.length, to + gap.length, attrs)
        // Goes in at the selection, so this relies on the caret standing behind the new chip.
        if (note !== "") editor.dispatch(editor.state.tr.insertText(`${note} `))
        return true
      },
      insert: (text) => editor.insertTranscriptInRichInput({ transcript: text }),
      focus: () => editor.focus()
    }),
    [editor]
  )
  // The element stays in the page while empty, because screen readers announce changes within a
  // status region that is already there.
  return (
    <span role="status" className="sr-only">
      {removed.length > 0 &&
        copy.chip.removed(copy.list(removed.map((chip) => chipName(chip, botName, copy))))}
    </span>
  )
}
