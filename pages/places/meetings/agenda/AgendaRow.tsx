/*
 * Shows one calendar event as a row of the agenda: its title, a line with its timing, hours and
 * people, and at the end either a status word or a button that starts a recording. The row keeps
 * no state of its own; what has been or can be recorded comes in through the props. A known
 * recordedId makes the whole row a link to that meeting, and without one the button may appear.
 */
import {
  toCalendarPromptSnapshot,
  type CalendarEvent
} from "#shared/records/meetings/calendarEvent.ts"
import { isAllDayEvent } from "#shared/records/meetings/calendarEventRules.ts"
import { buildMeetingPath } from "#shared/records/meetings/meetingPaths.ts"
import {
  SivoButton,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemTrailing
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { DetailLine } from "../DetailLine.tsx"
import type { StartRecording } from "../recording/useStartRecording.ts"
import { formatEventTimeRange, type StartNow } from "./calendarDays.ts"
import { formatParticipants } from "./participants.ts"

interface AgendaRowProps {
  readonly event: CalendarEvent
  /** Undefined while it can't be recorded. */
  readonly startNow: StartNow | undefined
  /** Null where nothing can be recorded. */
  readonly onStart: StartRecording | null
  /** The meeting that was recorded for it, or is. */
  readonly recordedId: string | undefined
  /**
   * Compared with recordedId: where both are the same, the row says that it is being recorded,
   * otherwise that it was.
   */
  readonly recordingId: string | null
}

export function AgendaRow({ event, startNow, onStart, recordedId, recordingId }: AgendaRowProps) {
  const t = useTranslations("Meetings")
  const format = useFormatter()
  const { push } = useAppNavigationActions()
  // With || an empty title counts as missing too, not just null.
  const title = event.title || t("untitled")
  const time = isAllDayEvent(event)
    ? t("agenda.all_day")
    : formatEventTimeRange({
        event,
        formatTime: (date) => format.dateTime(date, { timeStyle: "short" })
      })
  // Resources are taken out before the names are cut, so they neither fill a visible place nor
  // raise the count of the others.
  const people = formatParticipants({
    participants: event.participants.filter(({ isResource }) => !isResource),
    moreLabel: (count) => t("agenda.more", { count })
  })
  // The row's click needs a recordedId and the button needs its absence, so a press on the button
  // can't also open a meeting.
  return (
    <SivoListItem
      className="min-h-9 py-1"
      onClick={recordedId === undefined ? undefined : () => push(buildMeetingPath(recordedId))}
    >
      <SivoListItemContent>
        <SivoListItemLabel>
          <bdi title={title}>{title}</bdi>
        </SivoListItemLabel>
        <SivoListItemDescription className="min-w-40 flex-1 overflow-x-clip text-ellipsis whitespace-nowrap">
          <DetailLine details={[startNow && t(`agenda.${startNow.timing}`), time, people]} />
        </SivoListItemDescription>
      </SivoListItemContent>
      <SivoListItemTrailing>
        {recordedId !== undefined && (
          <span className="text-ui-xs">
            {t(recordedId === recordingId ? "meeting_status.recording" : "agenda.recorded")}
          </span>
        )}
        {startNow && onStart && recordedId === undefined && (
          <SivoButton
            size="sm"
            variant={startNow.isPrimary ? "primary" : "secondary"}
            aria-label={t("agenda.record", { title })}
            onClick={() => onStart(toCalendarPromptSnapshot(event))}
          >
            {t("recording.start")}
          </SivoButton>
        )}
      </SivoListItemTrailing>
    </SivoListItem>
  )
}
