/*
 * Turns a bot's threads into rows for lists, each with one status, one line of detail and, for
 * code, its place and pull requests. The status comes from the thread first, for idle threads also
 * from its last report, schedules and triggers; a waiting ask may then cover it. Pull request
 * addresses are parsed and built anew, and those that don't fit the pattern remain as text without
 * a link.
 */
import type { BotSchedule, BotStateView, BotTrigger } from "#shared/records/bots/BotState.ts"
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import type { OtherText } from "#shared/records/chat/otherText.ts"
import { isWaitingAsk } from "./summaries.ts"

export type SubAgentStatus =
  | { readonly kind: "scheduled"; readonly nextRunAt: number }
  | {
      readonly kind:
        | BotThread["status"]
        | "waiting_for_user"
        | "declined"
        | "no_answer"
        | "on_event"
        | "done"
        | "blocked"
        | "stopped"
        | OtherText
    }

/**
 * `number` and `href` are set together or null together; without them the label is the title.
 */
export interface PullRequestChip {
  readonly title: string
  readonly state: string
  readonly checks: string | null
  readonly label: string
  readonly number: number | null
  readonly href: string | null
}

/** Where a thread writes code. */
export type CodeThread =
  | {
      readonly kind: "code_remote"
      readonly place: string | null
      readonly sessionId: string | null
      readonly pullRequests: readonly PullRequestChip[]
    }
  | {
      readonly kind: "code_local"
      readonly place: string | null
      readonly pullRequests: readonly PullRequestChip[]
    }

/** One of a bot's threads, as lists show it. */
export interface SubAgentRow extends Pick<
  BotThread,
  "id" | "title" | "handle" | "placement" | "updatedAt"
> {
  readonly code: CodeThread | null
  readonly status: SubAgentStatus
  readonly detail: string | null
}

/** An ask is what matters of a thread in one of these. */
const WAITING_OVERRIDES: ReadonlySet<SubAgentStatus["kind"]> = new Set([
  "idle",
  "starting",
  "working",
  "blocked",
  "scheduled",
  "on_event"
])

export function subAgentRowOf(
  { threads, inbox, schedules, triggers }: BotStateView,
  now: number
): readonly SubAgentRow[] {
  // Collected once for all threads, so each needs just a lookup. The time is passed on because
  // whether an ask still waits is judged against it.
  const waiting = new Set(
    inbox.filter((item) => isWaitingAsk(item, now)).map(({ aboutThreadId }) => aboutThreadId)
  )
  return threads.map((thread) => {
    const { id, title, handle, placement, updatedAt, statusDetail, lastReport } = thread
    const status = subAgentStatus(thread, schedules, triggers)
    // An ask covers only the statuses in the set. A thread that has failed, was declined or is
    // done keeps its own status even if an ask about it still waits.
    const isWaiting = waiting.has(id) && WAITING_OVERRIDES.has(status.kind)
    return {
      id,
      title,
      handle,
      placement,
      updatedAt,
      code: codeThreadOf(thread),
      status: isWaiting ? { kind: "waiting_for_user" } : status,
      detail: statusDetail ?? lastReport?.headline ?? null
    }
  })
}

export function subAgentStatus(
  thread: BotThread,
  schedules: readonly BotSchedule[],
  triggers: readonly BotTrigger[]
): SubAgentStatus {
  switch (thread.status) {
    case "idle":
      return idleStatus(thread, schedules, triggers)
    case "archived":
      // An end the thread reported itself tells more than that it was put away.
      return reportedEnd(thread) ?? { kind: "archived" }
    case "failed":
      if (thread.startRefusedBy === "declined") return { kind: "declined" }
      // Any other refusal, or none at all, counts as a plain failure.
      return { kind: thread.startRefusedBy === "expired" ? "no_answer" : "failed" }
    default:
      return { kind: thread.status }
  }
}

function idleStatus(
  thread: BotThread,
  schedules: readonly BotSchedule[],
  triggers: readonly BotTrigger[]
): SubAgentStatus {
  const end = reportedEnd(thread)
  // The reported end goes before schedules and triggers: a thread that said it is done shows that,
  // even with a run still planned.
  if (end) return end
  // Paused schedules and those without a next run drop out here, which leaves plain numbers for
  // the minimum.
  const runs = schedules.flatMap(({ threadId, paused, nextRunAt }) =>
    threadId === thread.id && !paused && nextRunAt !== null ? [nextRunAt] : []
  )
  // The length has to be checked first, as `Math.min()` of nothing is Infinity. Runs at 500 and
  // 300 give 300.
  if (runs.length > 0) return { kind: "scheduled", nextRunAt: Math.min(...runs) }
  const isTriggered = triggers.some(({ threadId, paused }) => threadId === thread.id && !paused)
  return { kind: isTriggered ? "on_event" : "idle" }
}

const reportedEnd = ({ lastReport }: BotThread): SubAgentStatus | null =>
  lastReport?.end ? { kind: lastReport.end } : null

export function codeThreadOf({
  kind,
  repository,
  sessionId,
  folder,
  pullRequests
}: BotThread): CodeThread | null {
  const chips = (pullRequests ?? []).map(pullRequestChip)
  if (kind === "code_local") return { kind, place: folder ?? null, pullRequests: chips }
  if (kind !== "code_remote") return null
  // The last part of the name, without a `.git` ending or closing slashes: `team/app.git/` becomes
  // `team/app`, then `app`. The colon splits as well, for the form `host:app`. `||` rather than
  // `??` turns an empty last part into null too.
  const place =
    repository
      ?.replace(/(\.git)?\/*$/, "")
      .split(/[/:]/)
      .at(-1) || null
  return { kind, place, sessionId: sessionId ?? null, pullRequests: chips }
}

export function pullRequestChip({
  title,
  state,
  checks,
  url
}: NonNullable<BotThread["pullRequests"]>[number]): PullRequestChip {
  const known = { title, state, checks }
  const pull = githubPullRequestOf(url)
  if (!pull) return { ...known, label: title, number: null, href: null }
  // The link is put together from the parsed parts, so whatever followed the number is dropped: a
  // path ending in `team/app/pull/12/files` gives the label `app#12` and a link to the pull
  // request itself.
  const { owner, repository, number } = pull
  return {
    ...known,
    number,
    label: `${repository}#${number}`,
    href: `https://github.com/${owner}/${repository}/pull/${number}`
  }
}

/** Only addresses that lead there: others are text. */
function githubPullRequestOf(url: string) {
  // Anchored at the start, with a slash right after the host, so a longer host name that merely
  // begins alike doesn't match. After the number must come a slash, a question mark, a hash or the
  // end, so `12abc` is refused, and nine digits at most keep the number exact.
  const found =
    /^https:\/\/github\.com\/(?<owner>[\w.-]+)\/(?<repository>[\w.-]+)\/pull\/(?<number>\d{1,9})(?:[/?#]|$)/.exec(
      url
    )
  if (!found?.groups) return null
  const { owner, repository, number } = found.groups
  // The assertions hold because none of the groups is optional: a match fills all three.
  return { owner: owner!, repository: repository!, number: Number(number) }
}
