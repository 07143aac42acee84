import type { QueryClient } from "@tanstack/react-query"
import type { ReactNode } from "react"

/** A small note of the page between two messages. */
export interface TranscriptFeedback {
  readonly key: string
  /** The turn that it belongs to; null for the end of the transcript. */
  readonly afterTurn: number | null
  readonly content: ReactNode
}

export const EMPTY_TRANSCRIPT_FEEDBACK: readonly TranscriptFeedback[] = []

/** Reads the notes of a conversation. They are there as long as the page. */
export const transcriptFeedbackOptions = (conversationKey: string) => ({
  queryKey: ["code-transcript-feedback", conversationKey],
  gcTime: Infinity,
  // Notes may be drawn from elements, and those are no data.
  structuralSharing: false,
  initialData: EMPTY_TRANSCRIPT_FEEDBACK,
  enabled: false
})

export function addTranscriptFeedback(
  client: QueryClient,
  conversationKey: string,
  feedback: TranscriptFeedback
): void {
  const { queryKey, gcTime, structuralSharing } = transcriptFeedbackOptions(conversationKey)
  client.setQueryDefaults(queryKey, { gcTime, structuralSharing })
  client.setQueryData<readonly TranscriptFeedback[]>(
    queryKey,
    (notes = EMPTY_TRANSCRIPT_FEEDBACK) =>
      notes.some(({ key }) => key === feedback.key) ? notes : [...notes, feedback]
  )
}

export interface PlacedFeedback {
  /** By the key of the item that they stand before. */
  readonly before: ReadonlyMap<string, readonly TranscriptFeedback[]>
  readonly tail: readonly TranscriptFeedback[]
}

export function feedbackBeforeItems(
  items: readonly { readonly key: string; readonly turn: number }[],
  feedback: readonly TranscriptFeedback[]
): PlacedFeedback {
  const before = new Map<string, TranscriptFeedback[]>()
  const tail: TranscriptFeedback[] = []
  for (const note of feedback) {
    const { afterTurn } = note
    const next = afterTurn === null ? undefined : items.find(({ turn }) => turn > afterTurn)
    if (next) before.set(next.key, [...(before.get(next.key) ?? []), note])
    else tail.push(note)
  }
  return { before, tail }
}
