import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useState } from "react"
import { hasDeclined, type CalendarEvent } from "#shared/records/meetings/calendarEvent.ts"
import { isAllDayEvent, parseEventTime } from "#shared/records/meetings/calendarEventRules.ts"
import {
  LoadFailure,
  SivoButton,
  SivoListGroup,
  SivoListHeading
} from "../../../base/design-system/index.ts"
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { BleedListView } from "../../../service/routes/index.ts"
import { countDaysFromToday, getMeetingDayLabel } from "../list/meetingTimes.ts"
import { useDayLabels } from "../list/useDayLabels.ts"
import type { StartRecording } from "../recording/useStartRecording.ts"
import { AgendaRow } from "./AgendaRow.tsx"
import {
  computeWindow,
  getStartNowEvents,
  groupCalendarEventsByDay,
  hasEventEnded
} from "./calendarDays.ts"

const MINUTE_MS = 60_000
/** Of the next day with events: more would push the meetings that were recorded out of sight. */
const FIRST_EVENTS = 3

interface AgendaProps {
  /** Null where nothing can be recorded. */
  readonly onStart: StartRecording | null
  /** The meeting that this computer records at the moment. */
  readonly recordingId: string | null
}

/** What comes next in the calendar, and the way to record what begins now. Nothing without a calendar. */
export function Agenda({ onStart, recordingId }: AgendaProps) {
  const t = useTranslations("Meetings.agenda")
  const dayLabels = useDayLabels()
  const now = useNow({ updateInterval: MINUTE_MS })
  const [isWhole, setWhole] = useState(false)
  const { startDate, endDate } = computeWindow(now)
  const { data, isError, isFetching, refetch } = useQuery(
    procedureUtils.meetingNotes.listCalendarEvents.queryOptions(
      { startDate, endDate },
      // Each hour has a window of its own, and the events of the last one go on.
      { staleTime: MINUTE_MS, placeholderData: keepPreviousData }
    ),
    queryClient
  )
  const events = (data?.events ?? []).filter(
    (event) => !hasDeclined(event) && !hasEventEnded({ event, now }) && !isDayOfLongEvent(event)
  )
  const startNow = getStartNowEvents({ events, now })
  const recordedIds = useRecordedIds([...startNow.keys()])
  if (!data && isError) {
    return (
      <LoadFailure text={t("load_failed")} isRetrying={isFetching} onRetry={() => void refetch()} />
    )
  }
  const [next] = groupCalendarEventsByDay(events)
  if (!next) return null
  const first = next.events.slice(0, FIRST_EVENTS)
  return (
    <BleedListView>
      {groupCalendarEventsByDay(isWhole ? events : first).map(
        ({ key, date, events: ofDay }, index) => (
          <SivoListGroup key={key} separator={false}>
            <SivoListHeading>
              {index === 0 && `${t("title")} · `}
              {countDaysFromToday(date) === 1
                ? t("tomorrow")
                : getMeetingDayLabel({ date, ...dayLabels })}
            </SivoListHeading>
            {ofDay.map((event) => (
              <AgendaRow
                key={event.calendarEventId}
                event={event}
                startNow={startNow.get(event.calendarEventId)}
                onStart={onStart}
                recordedId={recordedIds[event.calendarEventId]?.id}
                recordingId={recordingId}
              />
            ))}
          </SivoListGroup>
        )
      )}
      {events.length > first.length && (
        <SivoButton
          size="sm"
          variant="ghost"
          aria-expanded={isWhole}
          className="-ms-2.75 -mt-4 self-start"
          onClick={() => setWhole(!isWhole)}
        >
          {t(isWhole ? "less" : "whole_week")}
        </SivoButton>
      )}
    </BleedListView>
  )
}

/** A holiday that has begun days ago is nothing that comes up. */
const isDayOfLongEvent = (event: CalendarEvent): boolean =>
  isAllDayEvent(event) && countDaysFromToday(new Date(parseEventTime(event.startTime)!)) < 0

/** Of the meetings that were recorded for events, by the ids of these. */
function useRecordedIds(calendarEventIds: readonly string[]) {
  const { data } = useQuery(
    procedureUtils.meetingNotes.getRecordedMeetingsForCalendarEvents.queryOptions(
      { calendarEventIds: [...calendarEventIds] },
      { enabled: calendarEventIds.length > 0, staleTime: 0 }
    ),
    queryClient
  )
  return data?.recordedMeetingByCalendarEventId ?? {}
}
