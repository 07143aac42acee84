/*
 * Helps session routes to answer from the cloud and this machine together, even when one of them
 * fails. A reader gets a callback to report each failed source, which is logged. The callback also
 * notes local failures, so that a closed provider can turn a partial answer into a refusal.
 * Counting and page logging follow the same idea of named sources.
 */
import { getLogger } from "../../../base/telemetry/index.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import { localCodeUnavailable } from "../errors/refusals.ts"
import { isAppServerNotFound } from "../local/appServerErrorCode.ts"
import { readAvailableSources } from "../merging/readAvailableSources.ts"

const logger = getLogger("code-procedures")

export type SourceName = "cloud" | "local"
export type OnPartialFailure = (source: string, error: unknown) => void

/** Reads from both, and goes on with one of them. An app that is quitting says so instead. */
export async function readSessionSources<Answer>(
  ctx: CodeRequestContext,
  route: string,
  read: (onPartialFailure: OnPartialFailure) => Promise<Answer>
): Promise<Answer> {
  let hasLocalFailed = false
  const onPartialFailure: OnPartialFailure = (source, error) => {
    logPartialSourceFailure(route, source, error)
    // Stays true once set, so a later failure of the cloud doesn't clear it.
    hasLocalFailed ||= source === "local"
  }
  try {
    const answer = await read(onPartialFailure)
    // An answer without its local part is good enough while the provider is open. Once it has
    // closed, the gap would look like a machine without sessions.
    if (hasLocalFailed) throwIfLocalCodeClosed(ctx)
    return answer
  } catch (error) {
    // When the provider has closed, that refusal takes the place of the original error.
    throwIfLocalCodeClosed(ctx)
    throw error
  }
}

export const logPartialSourceFailure = (route: string, source: string, error: unknown): void =>
  logger.warn("Code session source failed; the answer is without it", { route, source, error })

export function throwIfLocalCodeClosed({ localCodeProvider }: CodeRequestContext): void {
  if (localCodeProvider.isClosed()) throw localCodeUnavailable()
}

/** Their sum: no session is in both places. */
export async function mergeCounts({
  onPartialFailure,
  sources
}: {
  readonly onPartialFailure: OnPartialFailure
  readonly sources: readonly {
    readonly source: SourceName
    readonly count: () => Promise<number>
  }[]
}): Promise<number> {
  const answers = await readAvailableSources({
    onPartialFailure,
    sources: sources.map(({ source, count }) => ({ source, read: count }))
  })
  // A source missing from the answers adds nothing: cloud 3 and local 4 give 7, the cloud alone
  // gives 3.
  return answers.reduce((sum, { value }) => sum + value, 0)
}

/** A project that this machine does not have has no sessions here. */
export async function emptyWhenProjectUnlinked<Answer>(
  empty: Answer,
  read: () => Promise<Answer>
): Promise<Answer> {
  try {
    return await read()
  } catch (error) {
    // Only "not found" counts as empty. Other errors reach the caller, so a broken read isn't
    // shown as a project without sessions.
    if (isAppServerNotFound(error)) return empty
    throw error
  }
}

interface LoggedPage {
  readonly items: readonly unknown[]
  readonly nextCursor?: string | null | undefined
}

/** `startedAt` is in milliseconds, as `performance.now()` gives them. */
export const logSessionSourcePage = (
  route: string,
  source: string,
  page: LoggedPage,
  startedAt: number
): void =>
  logger.info("Code session source answered", { ...describePage(page, startedAt), route, source })

export const logSessionListResult = (
  route: string,
  page: LoggedPage,
  sources: readonly string[],
  startedAt: number
): void =>
  logger.info("Code session aggregate answered", {
    ...describePage(page, startedAt),
    route,
    sources
  })

/**
 * A null and an undefined cursor both mean the last page. A start at 100.2 and an end at 350.9 are
 * logged as 251.
 */
const describePage = ({ items, nextCursor }: LoggedPage, startedAt: number) => ({
  durationMs: Math.round(performance.now() - startedAt),
  hasNextPage: nextCursor != null,
  itemCount: items.length
})
