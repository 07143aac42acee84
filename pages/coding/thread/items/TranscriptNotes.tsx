/*
 * Places the page's own notes between the items of a transcript. The provider reads the notes of
 * the session, finds the item before which each belongs, and shares the result through a context.
 * Each place then takes the notes under its item's key, or the tail at the end of the
 * conversation, and draws nothing if there are none.
 */
import { createContext, useContext, useMemo, type ReactNode } from "react"
import {
  feedbackBeforeItems,
  useSessionThreadHost,
  useTranscriptFeedback,
  type PlacedFeedback,
  type ThreadItem
} from "../../session/index.ts"

/**
 * One shared object, so that without notes the context value stays the same while items change,
 * and its readers aren't drawn again.
 */
const noNotes: PlacedFeedback = { before: new Map(), tail: [] }

const TranscriptNotesContext = createContext(noNotes)

interface TranscriptNotesProviderProps {
  readonly items: readonly ThreadItem[]
  readonly children: ReactNode
}

/** Finds the places of the page's own notes, so that a new one draws no item again. */
export function TranscriptNotesProvider({ items, children }: TranscriptNotesProviderProps) {
  const notes = useTranscriptFeedback(useSessionThreadHost().sessionId ?? "")
  const placed = useMemo(
    () => (notes.length > 0 ? feedbackBeforeItems(items, notes) : noNotes),
    [items, notes]
  )
  return <TranscriptNotesContext value={placed}>{children}</TranscriptNotesContext>
}

interface TranscriptNotesProps {
  /** Null at the end of the conversation. */
  readonly beforeKey: string | null
}

export function TranscriptNotes({ beforeKey }: TranscriptNotesProps) {
  const { before, tail } = useContext(TranscriptNotesContext)
  const notes = beforeKey === null ? tail : (before.get(beforeKey) ?? [])
  if (notes.length === 0) return null
  return (
    <div className="mx-auto my-3 w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] text-ui-sm text-muted">
      {notes.map(({ key, content }) => (
        <ul key={key}>{content}</ul>
      ))}
    </div>
  )
}
