/*
 * Supplies a made-up disk, a main process that answers with it, and the storage section wired to
 * both. The snapshot goes into the process as its answer to a read, the process brings the
 * runtime, and the section gets its figures through that runtime as it would elsewhere. Other
 * examples and the bench can put in their own snapshot or answers.
 */
import { useState } from "react"
import { RpcRuntimeProvider } from "../../../../../base/rpc/index.ts"
import { answerForExamples } from "../../../../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../../../../service/account/examples/ExampleAccount.tsx"
import { aMainProcess } from "../../../gallery/aMainProcess.ts"
import { StorageSection } from "../StorageSection.tsx"
import { aSession, aSnapshot, aUsage, aWorktree } from "./aSnapshot.ts"

const DAY_MS = 24 * 60 * 60 * 1000

/** A computer on which somebody has coded for some weeks. */
export function aUsedDisk(nowMs = Date.now()) {
  // Counts back from the time handed in, so the ages stay the same whenever the example is opened,
  // and a fixed time gives fixed data.
  const daysAgo = (days: number) => nowMs - days * DAY_MS
  // The totals and the suggestions are written out by hand and not summed from the lists, so
  // change them together: the leftovers of 302,000,000 bytes are 290,000,000 for the old pier and
  // 12,000,000 for the folder that is not managed. The sessions cover cases that the list has to
  // show, such as a very long title, no title, an archived session and one started by another.
  return aSnapshot({
    sessions: [
      aSession("tides", {
        title: "Show the tides of the next two weeks",
        lastActivityAt: daysAgo(0),
        worktreeIds: ["harbour/tides"],
        historyBytes: 12_400_000
      }),
      aSession("tests", {
        title: "Write tests for the tides",
        lastActivityAt: daysAgo(20),
        worktreeIds: ["harbour/tests"],
        historyBytes: 3_100_000,
        startedBySessionId: "berths"
      }),
      aSession("berths", {
        title: "Plan berths by length, depth and the time of day, also when two ships come at once",
        lastActivityAt: daysAgo(31),
        worktreeIds: ["harbour/berths"],
        historyBytes: 48_000_000
      }),
      aSession("logo", {
        title: "Try another logo",
        archived: true,
        lastActivityAt: daysAgo(64),
        historyBytes: 820_000
      }),
      aSession("unnamed", { title: null, lastActivityAt: daysAgo(1), historyBytes: 950 })
    ],
    worktrees: [
      aWorktree("harbour/tides", ["tides"], 310_000_000),
      aWorktree("harbour/tests", ["tests"], 305_000_000),
      aWorktree("harbour/berths", ["berths"], 1_280_000_000),
      aWorktree("harbour/old-pier", [], 290_000_000),
      { ...aWorktree("harbour/my-own-try", [], 12_000_000), managed: false }
    ],
    totals: {
      activeSessionsBytes: 1_958_000_000,
      archivedSessionsBytes: 820_000,
      leftoverWorktreesBytes: 302_000_000,
      otherOskaDataBytes: 96_000_000
    },
    deleteSuggestion: {
      sessionIds: ["logo"],
      reclaimableBytes: 820_000,
      reclaimableAtLeast: false
    },
    leftoverCleanup: {
      worktreeIds: ["harbour/old-pier", "harbour/my-own-try"],
      unverifiedWorktreeIds: [],
      brokenWorktreeIds: [],
      unknownFolders: [
        { id: "harbour/notes", path: "/worktrees/harbour/notes", bytes: 48_000, unverified: true }
      ]
    },
    measuredAt: nowMs - 4 * 60_000,
    skippedEntryCount: 2
  })
}

export interface ExampleStorageProps {
  readonly main: ReturnType<typeof aMainProcess>
}

/** The section beside a main process that measures. */
export function ExampleStorage({ main }: ExampleStorageProps) {
  // Uses the initializer of the state to run this during the first render, before the children
  // below are rendered; an effect would come after them. The state itself is not used.
  useState(answerForExamples)
  return (
    <RpcRuntimeProvider runtime={main.runtime}>
      <ExampleAccount>
        <StorageSection />
      </ExampleAccount>
    </RpcRuntimeProvider>
  )
}

/**
 * Answers given by the caller are spread last, so they add to the read above or replace it.
 * Without a snapshot, each call makes a new one from the current time.
 */
export const aMeasuringProcess = (
  snapshot = aUsedDisk(),
  answers: Parameters<typeof aMainProcess>[0] = {}
) =>
  aMainProcess({
    answers: {
      "localCodeStorage.read": () => ({ ok: true, value: aUsage(snapshot) }),
      ...answers.answers
    }
  })
