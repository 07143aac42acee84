/*
 * Turns the state of a pull request into an icon for the dock and a line of text. The icon depends
 * on the lifecycle alone, through a lookup table. The text depends on the reasons too, but just
 * for an open pull request.
 */
import {
  cn,
  IconCheck,
  type IconComponent,
  IconMerge,
  IconXmark
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"

export type PullRequestLifecycle = "open" | "draft" | "queued" | "merged" | "closed" | "unknown"

/** What an open pull request waits for. */
export type PullRequestReason =
  | "checks_running"
  | "checks_failed"
  | "review_required"
  | "changes_requested"
  | "conflicts"
  | "ready"

export interface PullRequestSummary {
  readonly lifecycle: PullRequestLifecycle
  readonly reasons: readonly PullRequestReason[]
}

/**
 * The Record type makes the table complete: a lifecycle added to the union does not compile until
 * it has an icon and a colour here.
 */
const LIFECYCLE_ICONS: Readonly<
  Record<PullRequestLifecycle, { readonly icon: IconComponent; readonly colour: string }>
> = {
  open: { icon: IconMerge, colour: "text-current" },
  draft: { icon: IconMerge, colour: "text-subtle" },
  queued: { icon: IconMerge, colour: "text-basic-yellow" },
  merged: { icon: IconCheck, colour: "text-basic-lavender" },
  closed: { icon: IconXmark, colour: "text-basic-red" },
  unknown: { icon: IconMerge, colour: "text-subtle" }
}

export function PullRequestDockIcon({ lifecycle }: Pick<PullRequestSummary, "lifecycle">) {
  const { icon: Icon, colour } = LIFECYCLE_ICONS[lifecycle]
  return <Icon aria-hidden size={16} className={cn(colour)} />
}

/** Gives the function that says where a pull request stands. */
export function usePullRequestStatusText(): (summary: PullRequestSummary) => string {
  const t = useTranslations("Code")
  const format = useFormatter()
  // Reasons count only while the lifecycle is open. A queued one with the reason "conflicts" still
  // reads as the queued text, and the reason is not shown.
  return ({ lifecycle, reasons }) =>
    lifecycle === "open"
      ? format.list(
          reasons.map((reason) => t(`session.artifacts.pull_request.reason.${reason}`)),
          { type: "unit" }
        )
      : t(`session.artifacts.pull_request.lifecycle.${lifecycle}`)
}
