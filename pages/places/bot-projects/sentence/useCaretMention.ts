import { useCallback, useEffect, useRef, useState, type RefObject } from "react"
import { isSamePlace, mentionAtCaret, type CaretMention } from "./mentionAtCaret.ts"

/** The mention at the caret, as long as it stands there and nobody has dismissed it. */
export function useCaretMention(editor: RefObject<HTMLElement | null>) {
  const [mention, setMention] = useState<CaretMention | null>(null)
  const dismissed = useRef<Range | null>(null)
  const read = useCallback(() => {
    const found = editor.current && mentionAtCaret(editor.current)
    if (!found) dismissed.current = null
    setMention(found && !isSamePlace(dismissed.current, found.range) ? found : null)
  }, [editor])
  useEffect(() => {
    const closed = new AbortController()
    const { signal } = closed
    document.addEventListener("selectionchange", read, { signal })
    // The menu stands beside the words, wherever they go.
    addEventListener("resize", read, { signal })
    addEventListener("scroll", read, { signal, capture: true, passive: true })
    return () => closed.abort()
  }, [read])
  const dismiss = (): void => {
    dismissed.current = mention?.range.cloneRange() ?? null
    setMention(null)
  }
  return { mention, read, dismiss }
}
