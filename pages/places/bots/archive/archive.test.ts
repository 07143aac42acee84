/*
 * Checks the path from a bot's state through archiveCountsOf to the lines of text, with plain
 * English copy in place of translations.
 */
import { expect, it } from "vitest"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { aBotState, aThread } from "../../../bots/faces/examples/botState.ts"
import { archiveConsequencesOf, type ArchiveBotCopy } from "./archiveConsequences.ts"
import { archiveCountsOf, NOTHING_IN_HAND } from "./archiveCounts.ts"

const copy: ArchiveBotCopy = {
  routines: (count) => `${count} routines`,
  threads: (count) => `${count} threads`,
  asks: ({ questions, approvals }) => `${questions} questions, ${approvals} approvals`,
  setupCard: "setup card",
  localSessions: (count) => `${count} sessions`,
  codeStays: "code stays",
  documentsStay: "documents stay"
}

/**
 * Cast from a partial item: of these fields archiveCountsOf reads just kind and status.
 */
const ask = (kind: string, status = "open") => ({ kind, status, createdAt: 0 }) as InboxItem

const linesOf = (counts: Parameters<typeof archiveConsequencesOf>[0]) =>
  archiveConsequencesOf(counts, copy).map(({ text }) => text)

it("names all that archiving ends and keeps", () => {
  const here = { placement: "local", kind: "code_local", localSessionId: "s" } as const
  // Thread 3 is archived, so its session isn't counted. Thread 4 is archived too, yet its remote
  // code still yields a line.
  const state = aBotState({
    threads: [
      aThread({ id: "1", status: "working" }),
      aThread({ id: "2", ...here }),
      aThread({ id: "3", ...here, status: "archived" }),
      aThread({ id: "4", kind: "code_remote", status: "archived" })
    ],
    inbox: [ask("question"), ask("question", "answered"), ask("hire"), ask("hire"), ask("notice")]
  })
  // The answered question drops out, two hires share one line, the notice has none, and zero
  // routines leave no line.
  expect(linesOf(archiveCountsOf(state, 0))).toEqual([
    "1 threads",
    "1 questions, 0 approvals",
    "setup card",
    "1 sessions",
    "code stays",
    "documents stay"
  ])
  expect(linesOf(NOTHING_IN_HAND)).toEqual(["documents stay"])
})
