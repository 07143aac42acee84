import type { MeetingDetails, MeetingStatus } from "#shared/records/meetings/meetingDetails.ts"

/** What the service does with a recording, one after the other. */
export const summaryLoaderSteps = ["transcribing", "summarizing"] as const
export type SummaryLoaderStepName = (typeof summaryLoaderSteps)[number]

const finishedStatuses: ReadonlySet<MeetingStatus> = new Set([
  "completed",
  "rate_limited",
  "max_duration_reached",
  "error"
])

/** So long after its end, a meeting of which nothing more was heard may still get its summary. */
const RECENT_MS = 30 * 60_000

type Awaited = Partial<
  Pick<MeetingDetails, "status" | "summary" | "postProcessingStep" | "summaryStatus" | "endedAt">
>

export const hasSummaryContent = ({ summary }: Pick<Awaited, "summary">): boolean =>
  Boolean(summary?.trim())

export const hasEndedRecently = (
  { endedAt }: Pick<Awaited, "endedAt">,
  now = Date.now()
): boolean => (endedAt ? now - endedAt.getTime() < RECENT_MS : false)

/** The meeting is over, and its summary is still to come. */
export function isAwaitingSummaryContent(
  meeting: Awaited | null | undefined,
  now = Date.now()
): boolean {
  if (!meeting || !finishedStatuses.has(meeting.status ?? "scheduled")) return false
  if (hasSummaryContent(meeting)) return false
  const { postProcessingStep, summaryStatus } = meeting
  if (postProcessingStep) return isActive(postProcessingStep)
  return hasEndedRecently(meeting, now) && (summaryStatus ?? "pending") === "pending"
}

export function getSummaryLoaderStep({
  summaryStatus,
  postProcessingStep
}: Pick<MeetingDetails, "summaryStatus" | "postProcessingStep">): SummaryLoaderStepName | null {
  if (summaryStatus === "failed" || postProcessingStep === "failed") return null
  return postProcessingStep ?? (summaryStatus === "pending" ? "summarizing" : null)
}

const isActive = (step: MeetingDetails["postProcessingStep"]): boolean =>
  summaryLoaderSteps.some((name) => name === step)

/** Also that of an old meeting, once somebody has asked for it. */
export const isSummaryToCome = (meeting: MeetingDetails): boolean =>
  isAwaitingSummaryContent(meeting) ||
  (!hasSummaryContent(meeting) && getSummaryLoaderStep(meeting) !== null)

type Summary = Pick<MeetingDetails, "summary" | "summaryCitations">

/** Another summary is to take the place of one. The service may need a moment before it says that it is at it. */
export interface Regeneration {
  readonly phase: "requested" | "running"
  /** The one that is to be replaced. People read it until then, also when the service has none meanwhile. */
  readonly replaced: Summary
}

/** What becomes of it by what the service says. Null once it is over. */
export function followRegeneration(
  regeneration: Regeneration | null,
  { summaryStatus, summary }: Pick<MeetingDetails, "summaryStatus" | "summary">
): Regeneration | null {
  if (!regeneration) return null
  const { phase, replaced } = regeneration
  if (summaryStatus === "pending") {
    return phase === "running" ? regeneration : { phase: "running", replaced }
  }
  const isOver = phase === "running" || summaryStatus === "failed" || summary !== replaced.summary
  return isOver ? null : regeneration
}
