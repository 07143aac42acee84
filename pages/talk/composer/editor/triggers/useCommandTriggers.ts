/*
 * Hooks that turn single typed characters into commands inside the editor. Both public hooks build
 * on useBeforeInput, which registers one listener with the editor and hands it each input event
 * with the view. The listener compares the event's data with its key, asks isTriggerPlace whether
 * a command may begin there, and answers true when it has acted on the character or false to leave
 * it as text.
 */
import type { EditorView } from "prosemirror-view"
import { useEffect, useEffectEvent } from "react"
import { isTriggerPlace } from "../../../../editors/rich-text/index.ts"
import { EMPTY_SLASH_NODE_ATTRS } from "../../content/composerSchema.ts"
import { replaceRangeWithChip } from "../chipCommands.ts"
import { useEditor } from "../EditorContext.ts"

export interface CommandTrigger {
  /** The character that is typed. */
  readonly key: string
  /** `position`: the cursor. The character does not come into the text. */
  readonly onTrigger: (position: number) => void
}

export function useCommandTriggers(
  commandTriggers: readonly CommandTrigger[],
  { enabled = true }: { readonly enabled?: boolean } = {}
): void {
  useBeforeInput(enabled, (event, { state }) => {
    const trigger = commandTriggers.find(({ key }) => key === event.data)
    if (!trigger || !isTriggerPlace(state)) return false
    // With a range selected, this is its end.
    trigger.onTrigger(state.selection.to)
    return true
  })
}

/** The typed character becomes an empty chip, in which something is then chosen. */
export function useInsertSlashNodeWhenTyping(
  trigger: string,
  { enabled = true }: { readonly enabled?: boolean } = {}
): void {
  useBeforeInput(enabled, (event, view) => {
    const { selection } = view.state
    // Code keeps the character as text, so a path typed there gets no chip.
    const isInCode = selection.$from.parent.type.spec.code
    if (event.data !== trigger || isInCode || !isTriggerPlace(view.state)) return false
    if (selection.empty) {
      const { from, to } = selection
      view.dispatch(replaceRangeWithChip(view.state, from, to, EMPTY_SLASH_NODE_ATTRS))
    }
    return true
  })
}

function useBeforeInput(
  isEnabled: boolean,
  listener: (event: InputEvent, view: EditorView) => boolean
): void {
  const editor = useEditor()
  // Callers pass a new function on each render; this reads the latest one without registering
  // again.
  const listen = useEffectEvent(listener)
  useEffect(() => {
    if (!isEnabled) return undefined
    return editor.onBeforeInput((event, view) => listen(event, view))
  }, [editor, isEnabled])
}
