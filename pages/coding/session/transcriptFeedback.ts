import { queryOptions, skipToken, useQuery, type QueryClient } from "@tanstack/react-query"
import type { ReactNode } from "react"
import { queryClient } from "../../service/query/index.ts"

/** A small note of the page between two messages. */
export interface TranscriptFeedback {
  readonly key: string
  /** The turn that it belongs to; null for the end of the transcript. */
  readonly afterTurn: number | null
  readonly content: ReactNode
}

export const EMPTY_TRANSCRIPT_FEEDBACK: readonly TranscriptFeedback[] = []

/** The notes are there as long as the page. They may be drawn from elements, and those are no data. */
const keeping = { gcTime: Infinity, structuralSharing: false }

/** Reads the notes of a conversation. */
export const transcriptFeedbackOptions = (conversationKey: string) =>
  queryOptions<readonly TranscriptFeedback[]>({
    queryKey: ["code-transcript-feedback", conversationKey],
    ...keeping,
    queryFn: skipToken
  })

export function addTranscriptFeedback(
  client: QueryClient,
  conversationKey: string,
  feedback: TranscriptFeedback
): void {
  const { queryKey } = transcriptFeedbackOptions(conversationKey)
  client.setQueryDefaults(queryKey, keeping)
  client.setQueryData<readonly TranscriptFeedback[]>(
    queryKey,
    (notes = EMPTY_TRANSCRIPT_FEEDBACK) =>
      notes.some(({ key }) => key === feedback.key) ? notes : [...notes, feedback]
  )
}

export const useTranscriptFeedback = (conversationKey: string): readonly TranscriptFeedback[] =>
  useQuery(transcriptFeedbackOptions(conversationKey), queryClient).data ??
  EMPTY_TRANSCRIPT_FEEDBACK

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
