import { useQuery } from "@tanstack/react-query"
import { useEffect, useState } from "react"
import {
  toCalendarPromptSnapshot,
  type CalendarEvent
} from "#shared/records/meetings/calendarEvent.ts"
import {
  SivoButton,
  SivoListGroup,
  SivoListHeading,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemTrailing
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { BleedListView } from "../../../service/routes/index.ts"
import type { StartRecording } from "../recording/useStartRecording.ts"
import {
  computeWindow,
  formatEventTimeRange,
  getStartNowEvents,
  groupCalendarEventsByDay,
  hasEventEnded
} from "./calendarDays.ts"
import { formatParticipants } from "./participants.ts"

const MINUTE_MS = 60_000
/** What comes after that is for another day. */
const SHOWN_DAYS = 2

/** What comes next in the calendar, and the way to record what begins now. Nothing without a calendar. */
export function Agenda({ onStart }: { readonly onStart: StartRecording | null }) {
  const t = useTranslations("Meetings.agenda")
  const format = useFormatter()
  const now = useMinute()
  const { startDate, endDate } = computeWindow(now)
  const { data } = useQuery(
    procedureUtils.meetingNotes.listCalendarEvents.queryOptions(
      { startDate, endDate },
      { staleTime: MINUTE_MS }
    ),
    queryClient
  )
  const events = data?.events.filter((event) => !hasEventEnded({ event, now })) ?? []
  const startNow = getStartNowEvents({ events, now })
  return groupCalendarEventsByDay(events)
    .slice(0, SHOWN_DAYS)
    .map(({ key, date, events: ofDay }) => (
      <BleedListView key={key}>
        <SivoListGroup separator={false}>
          <SivoListHeading>
            {t("day", {
              day: format.dateTime(date, { weekday: "long", day: "numeric", month: "long" })
            })}
          </SivoListHeading>
          {ofDay.map((event) => {
            const start = startNow.get(event.calendarEventId)
            return (
              <AgendaRow
                key={event.calendarEventId}
                event={event}
                isPrimary={start?.isPrimary ?? false}
                onStart={start ? onStart : null}
              />
            )
          })}
        </SivoListGroup>
      </BleedListView>
    ))
}

interface AgendaRowProps {
  readonly event: CalendarEvent
  readonly isPrimary: boolean
  /** Null while it can't be recorded. */
  readonly onStart: StartRecording | null
}

function AgendaRow({ event, isPrimary, onStart }: AgendaRowProps) {
  const t = useTranslations("Meetings")
  const format = useFormatter()
  const { title, participants } = event
  const details = [
    formatEventTimeRange({
      event,
      formatTime: (time) => format.dateTime(time, { timeStyle: "short" })
    }),
    formatParticipants({
      participants: participants.filter(({ isResource }) => !isResource),
      moreLabel: (count) => t("agenda.more", { count })
    })
  ]
  return (
    <SivoListItem>
      <SivoListItemContent direction="column">
        <SivoListItemLabel className="max-w-full truncate">
          <bdi>{title || t("untitled")}</bdi>
        </SivoListItemLabel>
        <SivoListItemDescription>
          {details.filter((detail) => detail !== null).join(" · ")}
        </SivoListItemDescription>
      </SivoListItemContent>
      {onStart && (
        <SivoListItemTrailing>
          <SivoButton
            size="sm"
            variant={isPrimary ? "primary" : "secondary"}
            aria-label={t("agenda.record", { title: title || t("untitled") })}
            onClick={() => onStart(toCalendarPromptSnapshot(event))}
          >
            {t("recording.start")}
          </SivoButton>
        </SivoListItemTrailing>
      )}
    </SivoListItem>
  )
}

/** The time, anew each minute. */
function useMinute(): Date {
  const [now, setNow] = useState(() => new Date())
  useEffect(() => {
    const timer = setInterval(() => setNow(new Date()), MINUTE_MS)
    return () => clearInterval(timer)
  }, [])
  return now
}
