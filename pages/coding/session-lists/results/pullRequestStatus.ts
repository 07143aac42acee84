import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"

const LIFECYCLES = ["open", "draft", "queued", "merged", "closed", "unknown"] as const
export type PullRequestLifecycle = (typeof LIFECYCLES)[number]

/** Why an open pull request is not merged yet. "ready": nothing but a decision is missing. */
export type PullRequestReason =
  | "checks_failed"
  | "checks_running"
  | "changes_requested"
  | "review_required"
  | "ready"
export type PullRequestWarning = "merge_conflict"

export interface PullRequestStatusSummary {
  readonly lifecycle: PullRequestLifecycle
  /** Of an open one. */
  readonly reasons: readonly PullRequestReason[]
}

type Details = NonNullable<SessionArtifact["details"]>

/** What the provider says of a pull request, in the words of this app. */
export function getPullRequestStatusSummary(
  details: Partial<Details> | undefined
): PullRequestStatusSummary {
  const { state, checks, review } = details ?? {}
  const lifecycle = LIFECYCLES.find((known) => known === state) ?? "unknown"
  if (lifecycle !== "open") return { lifecycle, reasons: [] }
  const reasons: PullRequestReason[] = []
  if (checks === "failed") reasons.push("checks_failed")
  if (checks === "running") reasons.push("checks_running")
  if (review === "changes_requested") reasons.push("changes_requested")
  if (review === "required") reasons.push("review_required")
  return { lifecycle, reasons: reasons.length > 0 ? reasons : ["ready"] }
}

/** What keeps an unfinished one from merging, whatever else is the matter. */
export function getPullRequestWarnings(
  details: Partial<Details> | undefined
): readonly PullRequestWarning[] {
  const isOver = details?.state === "merged" || details?.state === "closed"
  return details?.hasConflicts === true && !isOver ? ["merge_conflict"] : []
}

const leadOf = ({ details }: Pick<SessionArtifact, "details">): number => {
  const { lifecycle, reasons } = getPullRequestStatusSummary(details)
  if (lifecycle === "open" && reasons.includes("checks_failed")) return -1
  return LIFECYCLES.indexOf(lifecycle)
}

/** Those that may need somebody come first. Within that, the order stays. */
export const sortByPullRequestLead = <Entry>(
  entries: readonly Entry[],
  artifactOf: (entry: Entry) => Pick<SessionArtifact, "details">
): readonly Entry[] =>
  entries.toSorted((one, other) => leadOf(artifactOf(one)) - leadOf(artifactOf(other)))

export function usePullRequestStatusText(): (summary: PullRequestStatusSummary) => string {
  const t = useTranslations("Code.session.artifacts.pull_request")
  const locale = useLocale()
  return ({ lifecycle, reasons }) =>
    lifecycle === "open"
      ? new Intl.ListFormat(locale, { type: "unit" }).format(
          reasons.map((reason) => t(`reason.${reason}`))
        )
      : t(`lifecycle.${lifecycle}`)
}
