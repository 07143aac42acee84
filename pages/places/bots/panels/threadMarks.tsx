/*
 * Draws the marks that tell how a thread and its pull requests are doing. Status and state are
 * mapped to a fixed look, and values without an entry of their own fall back to a neutral one.
 */
import {
  cn,
  IconCheck,
  IconClock,
  IconTriangleWarning,
  SivoTaskLoader
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { CodeThread, SubAgentStatus } from "../../../bots/faces/index.ts"

/** How a thread is doing. */
export function ThreadGlyph({ status }: { readonly status: SubAgentStatus["kind"] }) {
  // The icons below are hidden from screen readers, so they say nothing there about the status.
  switch (status) {
    case "starting":
      return <SivoTaskLoader variant="thinking" />
    case "working":
      return <SivoTaskLoader variant="working" />
    // Whatever keeps a thread from going on gets the same warning, a question to its user
    // included.
    case "failed":
    case "blocked":
    case "unreachable":
    case "waiting_for_user":
      return <IconTriangleWarning aria-hidden size={16} className="shrink-0 text-warning" />
    case "done":
      return <IconCheck aria-hidden size={16} className="shrink-0 text-subtle" />
    default:
      return <IconClock aria-hidden size={16} className="shrink-0 text-subtle" />
  }
}

/**
 * The keys are translation keys, too: a new state needs a colour here and words under
 * pull_request_state.
 */
const stateColours = {
  open: "bg-basic-green-strong",
  draft: "bg-basic-gray-strong",
  merged: "bg-basic-plum-strong",
  closed: "bg-danger"
}

type PullRequest = CodeThread["pullRequests"][number]

/**
 * Looks at own keys only; with the in operator, a state called "toString" would count as known.
 */
const isKnownState = (state: string): state is keyof typeof stateColours =>
  Object.hasOwn(stateColours, state)

function StateDot({ state }: Pick<PullRequest, "state">) {
  const t = useTranslations("Bots.panels.pull_request_state")
  // An unknown state looks like a draft, gray, and differs from it only by its label "other".
  const isKnown = isKnownState(state)
  return (
    <span
      role="img"
      aria-label={t(isKnown ? state : "other")}
      className={cn(
        "size-1.5 rounded-full",
        isKnown ? stateColours[state] : "bg-basic-gray-strong"
      )}
    />
  )
}

/** Nothing for one whose number nobody knows. */
export const PullRequestMark = ({ pullRequest }: { readonly pullRequest: PullRequest }) =>
  pullRequest.number !== null && (
    <span className="flex shrink-0 items-center gap-1 text-ui-xs text-subtle tabular-nums">
      <StateDot state={pullRequest.state} />#{pullRequest.number}
    </span>
  )

/** Of the latest pull request of a thread. */
export function PullRequestEnd({ code }: { readonly code: CodeThread | null }) {
  // Takes the end of the list as the latest. Without code, or with an empty list, this is
  // undefined and nothing is drawn.
  const latest = code?.pullRequests.at(-1)
  return latest && <PullRequestMark pullRequest={latest} />
}
