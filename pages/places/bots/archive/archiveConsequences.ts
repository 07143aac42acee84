/*
 * Turns the counts of a bot's work into the lines shown before it is archived. The wording is
 * passed in as ArchiveBotCopy, so the choice and order of lines need neither React nor
 * translations.
 */
import type { ArchiveCounts } from "./archiveCounts.ts"

export type ConsequenceKind =
  | "routines"
  | "threads"
  | "asks"
  | "setupCard"
  | "localSessions"
  | "codeStays"
  | "documents"

export interface Consequence {
  readonly kind: ConsequenceKind
  readonly text: string
}

/** What is said before a bot is archived. */
export interface ArchiveBotCopy {
  readonly routines: (count: number) => string
  readonly threads: (count: number) => string
  /**
   * Gets both numbers, and the copy decides whether to name them apart or add them up.
   */
  readonly asks: (counts: Pick<ArchiveCounts, "questions" | "approvals">) => string
  readonly setupCard: string
  readonly localSessions: (count: number) => string
  readonly codeStays: string
  readonly documentsStay: string
}

/** All that archiving ends and keeps. Without counts only what is always true. */
export function archiveConsequencesOf(
  counts: ArchiveCounts | null,
  copy: ArchiveBotCopy
): readonly Consequence[] {
  // Kept outside the list because it is also the whole answer when the counts are null.
  const documents = { kind: "documents", text: copy.documentsStay } as const
  if (!counts) return [documents]
  const { routines, threads, questions, approvals, setupCards, localSessions, codeThreads } = counts
  // The order here is the order on screen. A zero count leaves false in its place: with 0
  // questions and 2 approvals the asks line stays, with 0 and 0 it goes.
  const lines: readonly (Consequence | false)[] = [
    routines > 0 && { kind: "routines", text: copy.routines(routines) },
    threads > 0 && { kind: "threads", text: copy.threads(threads) },
    questions + approvals > 0 && { kind: "asks", text: copy.asks({ questions, approvals }) },
    setupCards > 0 && { kind: "setupCard", text: copy.setupCard },
    localSessions > 0 && { kind: "localSessions", text: copy.localSessions(localSessions) },
    codeThreads > 0 && { kind: "codeStays", text: copy.codeStays },
    documents
  ]
  return lines.filter((line) => line !== false)
}
