/*
 * Carries one review from an empty folder to a result. The sessions are collected into a private
 * workspace, the agent's inputs and its config are written beside them, the agent runs there, and
 * its report is parsed against the same list of sessions. Expected dead ends come back as a failed
 * result, while an abort or an unexpected error is thrown, so a caller has to handle both. The
 * finally block removes the workspace whatever the outcome, so what should outlive it must be in
 * the returned value.
 */
import { mkdir, readFile, realpath, rm, stat, writeFile } from "node:fs/promises"
import { homedir } from "node:os"
import { join } from "node:path"
import type { SporleFailure, SporleRun } from "#shared/desktop/self-review/rpc.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import {
  SPORLE_PREVIOUS_RUN_FILE,
  SPORLE_REPORT_FILE,
  SPORLE_SESSIONS_INDEX_FILE
} from "../agent/files.ts"
import { markReviewedSessions, previousRunForAgent } from "../agent/previousRun.ts"
import { runSporleAgent } from "../agent/runSporleAgent.ts"
import { sporleOskaConfig } from "../agent/sporleOskaConfig.ts"
import { sporlePrompt } from "../agent/sporlePrompt.ts"
import type { CodeProcedures } from "../collecting/CodeProcedures.ts"
import { collectSessions } from "../collecting/collectSessions.ts"
import { parseSporleReport } from "../report/parseSporleReport.ts"
import type { SessionIndexEntry } from "../SessionIndexEntry.ts"
import type { SporlePlaces } from "./SporlePlaces.ts"

/**
 * Compared with the size on disk before anything is read. A report of exactly 1,000,000 bytes is
 * still read, and one byte more gives an empty text.
 */
const MAX_REPORT_BYTES = 1_000_000

const logger = getLogger("self-review")

export interface ReviewOptions {
  readonly run: SporleRun
  /** The latest one with findings. */
  readonly previousRun: SporleRun | null
  readonly codeRoutes: CodeProcedures
  readonly places: SporlePlaces
  readonly signal: AbortSignal
  /**
   * Handed on only when it is set, so the agent's options lack the key rather than hold undefined.
   */
  readonly pollIntervalMs?: number
  /** The sessions are written down, and the agent begins. */
  readonly onCollected: (sessionsRead: SporleRun["sessionsRead"]) => void
}

export type ReviewResult =
  | (Pick<SporleRun, "headline" | "bottlenecks" | "reviewedSessions"> & {
      readonly status: "succeeded"
    })
  | { readonly status: "failed"; readonly failure: SporleFailure }

/** Lets an agent read what was said in the last weeks, and gives what it has found. */
export async function reviewSessions(options: ReviewOptions): Promise<ReviewResult> {
  const { run, previousRun, codeRoutes, places, signal, onCollected } = options
  // Has to come before realpath, which rejects for a path that does not exist. With recursive, a
  // root that is already there is no error.
  await mkdir(places.runsRoot, { recursive: true, mode: 0o700 })
  // Links are followed before the agent's rights are looked up.
  const workspace = join(await realpath(places.runsRoot), run.id)
  try {
    await mkdir(workspace, { mode: 0o700 })
    const collected = await collectSessions({
      codeRoutes,
      workspace,
      since: run.windowStart,
      isOwnFolder: places.isRunFolder,
      signal,
      onSkipped: (error) =>
        logger.warn("Sporle skipped a project or session it could not read", { error })
    })
    // An abort during collecting ends here, before the caller hears that the agent begins.
    signal.throwIfAborted()
    // The marked list is the one used from here on: for the counts, the index file, the prompt,
    // the report and the result.
    const sessions = markReviewedSessions(collected.sessions, previousRun)
    // Called for an empty list too, so the caller gets 0 local and 0 web before the failure.
    onCollected(countSources(sessions))
    if (sessions.length === 0) return failed("no_sessions")
    await writeRunInputs({ workspace, sessions, previousRun })
    await writeAgentConfig(workspace, places, collected.directories)
    const outcome = await runSporleAgent({
      codeRoutes,
      workspace,
      prompt: sporlePrompt(sessions, previousRun),
      signal,
      ...(options.pollIntervalMs !== undefined && { pollIntervalMs: options.pollIntervalMs }),
      onCleanupError: (error) => logger.warn("Sporle left something of its agent", { error })
    })
    // Of the outcomes other than "finished", "failed" becomes agent_failed and whatever remains
    // becomes asked_question.
    if (outcome !== "finished") {
      return failed(outcome === "failed" ? "agent_failed" : "asked_question")
    }
    const report = parseSporleReport(await readReport(workspace), sessions)
    if (!report) return failed("no_report")
    const reviewedSessions = sessions.map(({ id, updatedAt }) => ({ id, updatedAt }))
    return { status: "succeeded", ...report, reviewedSessions }
  } finally {
    // All that the user wrote in these weeks stands there.
    await rm(workspace, { recursive: true, force: true, maxRetries: 3 }).catch((error: unknown) =>
      logger.error("The folder of a self-review is still there", { error })
    )
  }
}

async function writeRunInputs({
  workspace,
  sessions,
  previousRun
}: {
  readonly workspace: string
  readonly sessions: readonly SessionIndexEntry[]
  readonly previousRun: SporleRun | null
}): Promise<void> {
  const write = (name: string, value: unknown) =>
    writePrivately(join(workspace, name), JSON.stringify(value, null, 2))
  await write(SPORLE_SESSIONS_INDEX_FILE, sessions)
  // Without a previous run the file is not written at all, rather than written with null.
  if (previousRun) await write(SPORLE_PREVIOUS_RUN_FILE, previousRunForAgent(previousRun))
}

async function writeAgentConfig(
  workspace: string,
  { oskaHome }: SporlePlaces,
  directories: readonly string[]
): Promise<void> {
  // The home as the system names it and with its links followed. If they can't be followed, the
  // same path stands here twice.
  const userHomes = [homedir(), await realpath(homedir()).catch(() => homedir())]
  // writeFile makes no folders, so this one must exist before the config is written.
  await mkdir(join(workspace, ".oska"), { mode: 0o700 })
  const config = sporleOskaConfig({
    oskaHome: await realpath(oskaHome),
    workspace,
    directories,
    userHomes
  })
  await writePrivately(join(workspace, ".oska", "config.toml"), config)
}

/** Empty when there is none that anybody would read. */
async function readReport(workspace: string): Promise<string> {
  const path = join(workspace, SPORLE_REPORT_FILE)
  // A missing report is an ordinary outcome, so the error of stat becomes null and the text stays
  // empty.
  const file = await stat(path).catch(() => null)
  return file?.isFile() && file.size <= MAX_REPORT_BYTES ? readFile(path, "utf8") : ""
}

/**
 * The mode counts when the file is created; one that already exists would keep its own.
 */
const writePrivately = (path: string, text: string) => writeFile(path, text, { mode: 0o600 })

function countSources(sessions: readonly SessionIndexEntry[]) {
  // What is not local counts as web: of five sessions with three local ones, web is 2.
  const local = sessions.filter(({ source }) => source === "local").length
  return { local, web: sessions.length - local }
}

const failed = (failure: SporleFailure): ReviewResult => ({ status: "failed", failure })
