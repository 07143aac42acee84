import { useRef } from "react"
import { useTriggerPopover } from "../../../editors/rich-text/index.ts"
import type { SlashNodeAttrs } from "../content/EditorContent.ts"
import { useEditor } from "../editor/EditorContext.ts"

/** What somebody writes behind "@", for as long as they are at it. */
export interface MentionTrigger {
  readonly query: string
  /** In the text, of the "@". */
  readonly position: number
  /** Puts the chip in the place of "@" and what follows. */
  readonly pick: (chip: SlashNodeAttrs) => void
  /** The text stays as it is. */
  readonly close: () => void
  /** Without rows the keys belong to the text. */
  readonly tellRows: (count: number) => void
}

/** For a `ComposerMentionMenu`. Null while nobody is being mentioned. It stands inside a `ChatInput`. */
export function useMentionTrigger(): MentionTrigger | null {
  const editor = useEditor()
  const rowCount = useRef(0)
  const popover = useTriggerPopover(editor, {
    triggerChar: "@",
    hasMatches: () => rowCount.current > 0
  })
  const { isOpen, query, range } = popover
  if (!isOpen || !range) return null
  return {
    query,
    position: range.from,
    pick(chip) {
      editor.replaceRangeWithChip(range.from, range.to, chip)
      popover.close({ keepText: true })
    },
    close: () => popover.close({ keepText: true }),
    tellRows(count) {
      rowCount.current = count
    }
  }
}
