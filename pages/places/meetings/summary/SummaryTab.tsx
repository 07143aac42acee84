/*
 * Shows a meeting's summary with its category and a button for another one, or tells why there is
 * none. The poll controller holds the shared state: which regeneration is under way and whether
 * the wait has timed out. Requests made here change that state through reset, setRegeneration and
 * setTimedOut, and the next drawing follows from it and from the meeting. NoSummary takes over
 * when there is neither a summary nor an earlier one to show meanwhile.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { MeetingDetails, SummaryCitation } from "#shared/records/meetings/meetingDetails.ts"
import {
  IconArrowRotateClockwise,
  SivoButton,
  SivoEmptyStateCard,
  SivoLoader,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { apiWithoutReact } from "../../../service/query/index.ts"
import { CategorySelect } from "../page/CategorySelect.tsx"
import { useChangeMeeting } from "../page/useChangeMeeting.ts"
import type { SummaryPollController } from "../page/useMeeting.ts"
import { MeetingSummary } from "./MeetingSummary.tsx"
import { SummaryLoader } from "./SummaryLoader.tsx"
import { getSummaryLoaderStep, hasSummaryContent, isSummaryToCome } from "./summaryProgress.ts"

interface SummaryTabProps {
  readonly meeting: MeetingDetails
  readonly summaryPollController: SummaryPollController
  /** False for what only this computer has. */
  readonly isKnownToService: boolean
  /** Keep the same function: a new one draws all citations again. */
  readonly onOpenCitation: (citation: SummaryCitation) => void
}

/** What was said in short, or how far it is on its way, and what can be done about it. */
export function SummaryTab({
  meeting,
  summaryPollController,
  isKnownToService,
  onOpenCitation
}: SummaryTabProps) {
  const t = useTranslations("Meetings.meeting_detailed_view")
  const change = useChangeMeeting(meeting)
  const { regeneration, reset, hasTimedOut } = summaryPollController
  const hasSummary = hasSummaryContent(meeting)
  // The meeting's own summary goes first. While a regeneration leaves it empty, the replaced one
  // stays readable; with neither, this is undefined and NoSummary is drawn.
  const shown = hasSummary ? meeting : regeneration?.replaced
  // Keeps the present summary and begins to wait for its successor. The reset comes first, so that
  // it cannot touch the regeneration that is set after it.
  const waitForAnother = () => {
    reset()
    // This must be the old text: followRegeneration compares it with later answers, and a
    // different one ends the wait even if no pending status was ever seen.
    const { summary, summaryCitations } = meeting
    summaryPollController.setRegeneration({
      phase: "requested",
      replaced: { summary, summaryCitations }
    })
  }
  // Errors are not caught here. They reach the catch at the button, which shows the toast, and
  // neither the event nor the wait takes place.
  const regenerate = async () => {
    const { status } = await apiWithoutReact.meetingNotes.regenerateMeetingSummary.mutate({
      id: meeting.id
    })
    // This click has started nothing, so it is not tracked, and no regeneration is set.
    if (status === "already_running") {
      toast.info(t("summary_generating"))
      return
    }
    track(TrackingEventName.MEETING_SUMMARY_REGENERATE, { meeting_id: meeting.id })
    waitForAnother()
  }
  // The button for another summary is absent while a regeneration is followed, so a second one
  // cannot be asked for from here. Hours are on from 3600 seconds; an unknown duration counts as
  // 0.
  return (
    <div className="flex flex-col gap-4">
      <div className="flex items-center justify-between gap-4">
        {isKnownToService && (
          <CategorySelect
            meeting={meeting}
            onChoose={(category) =>
              change({ category }, (answer) => {
                // A new category can make the service write the summary again. Then the old one is
                // kept, as this callback still has the meeting of the drawing in which it was
                // made. With any other answer the polling state is reset, and without an answer it
                // is left alone.
                if (hasSummary && answer?.summaryStatus === "pending") waitForAnother()
                else if (answer) reset()
              })
            }
          />
        )}
        {hasSummary && !regeneration && (
          <SivoButton
            variant="ghost"
            icon={IconArrowRotateClockwise}
            onClick={() => void regenerate().catch(() => toast.error(t("retry_summary_error")))}
          >
            {t("regenerate_summary")}
          </SivoButton>
        )}
      </div>
      {regeneration && (
        <div role="status" className="flex items-center gap-2.5 text-ui-sm text-muted">
          {!hasTimedOut && <SivoLoader aria-hidden size="sm" />}
          {t(hasTimedOut ? "timed_out" : "regenerating")}
          {hasTimedOut && (
            <SivoButton variant="ghost" onClick={reset}>
              {t("look_again")}
            </SivoButton>
          )}
        </div>
      )}
      {shown ? (
        <div className="max-w-measure">
          <MeetingSummary
            summary={shown.summary ?? ""}
            citations={shown.summaryCitations}
            hasHours={(meeting.durationSeconds ?? 0) >= 3600}
            onOpenCitation={onOpenCitation}
          />
        </div>
      ) : (
        <NoSummary meeting={meeting} summaryPollController={summaryPollController} />
      )}
    </div>
  )
}

/**
 * Chooses what stands in place of a summary. The order of the checks matters: a summary that is
 * still to come goes before a failure, and the transcript is looked at only when neither applies.
 */
function NoSummary({
  meeting,
  summaryPollController
}: Pick<SummaryTabProps, "meeting" | "summaryPollController">) {
  const t = useTranslations("Meetings.meeting_detailed_view")
  const change = useChangeMeeting(meeting)
  const { hasTimedOut, reset, setTimedOut } = summaryPollController
  // Resets before the request, so that the answer finds a fresh polling state.
  const retry = () => {
    reset()
    change({ summary: null }, (answer) => {
      // Without an answer, the value from before the reset is put back, so a card that said the
      // wait had timed out does not turn into a loader for good.
      if (!answer) setTimedOut(hasTimedOut)
      else if (answer.status === "already_running") toast.info(t("summary_generating"))
      else {
        track(TrackingEventName.MEETING_SUMMARY_RETRY, { meeting_id: meeting.id })
        toast.success(t("retry_summary_success"))
      }
    })
  }
  const retryButton = <SivoButton onClick={retry}>{t("retry_summary")}</SivoButton>
  const isAwaited = isSummaryToCome(meeting)
  if (isAwaited && hasTimedOut) {
    return (
      <SivoEmptyStateCard title={t("timed_out")} description={t("timed_out_description")}>
        <SivoButton variant="secondary" onClick={reset}>
          {t("look_again")}
        </SivoButton>
        {retryButton}
      </SivoEmptyStateCard>
    )
  }
  // A meeting that ended five minutes ago may have neither a step nor a summary status. It is
  // awaited all the same, but its step is null, so the list begins with transcribing.
  if (isAwaited) return <SummaryLoader step={getSummaryLoaderStep(meeting) ?? "transcribing"} />
  if (meeting.summaryStatus === "failed" || meeting.postProcessingStep === "failed") {
    return <SivoEmptyStateCard title={t("summary_failed")}>{retryButton}</SivoEmptyStateCard>
  }
  // Null and an empty list differ: null means that there is no transcript yet, an empty one that
  // no words were found. Neither case offers a retry.
  if (meeting.transcript === null) {
    return <p className="text-ui-sm text-muted">{t("summary_after_meeting")}</p>
  }
  if (meeting.transcript.length === 0) {
    return (
      <SivoEmptyStateCard title={t("nothing_said")} description={t("nothing_said_description")} />
    )
  }
  // Words are there, but no summary is on its way, as with a meeting that ended 31 minutes ago and
  // has no status. Only a retry brings one.
  return (
    <SivoEmptyStateCard title={t("summary_missing")} description={t("summary_missing_description")}>
      {retryButton}
    </SivoEmptyStateCard>
  )
}
