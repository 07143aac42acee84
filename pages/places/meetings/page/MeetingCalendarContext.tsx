/*
 * Shows the calendar event that a meeting is tied to: its time, place, people and description,
 * each left out when there is none. A button takes the event off the meeting, and a toast then
 * offers to undo that. Both directions run through one helper, which reports a failure and
 * afterwards has the meetings read again in all windows. The event given as a prop is what an undo
 * sends back, so nothing has to be fetched for it.
 */
import { useId, type ReactNode } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { CalendarPromptSnapshot } from "#shared/records/meetings/calendarEvent.ts"
import { isAllDayEvent, parseEventTime } from "#shared/records/meetings/calendarEventRules.ts"
import { SivoButton, toast } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { apiWithoutReact } from "../../../service/query/index.ts"
import { formatEventTimeRange } from "../agenda/calendarDays.ts"
import { toParticipantDisplayList } from "../agenda/participants.ts"
import { refreshMeetings } from "../meetingChanges.ts"

interface MeetingCalendarContextProps {
  readonly meetingId: string
  readonly calendarEvent: CalendarPromptSnapshot
}

/** What the calendar says of a meeting. It may have taken place beside another event: that can be put right. */
export function MeetingCalendarContext({ meetingId, calendarEvent }: MeetingCalendarContextProps) {
  const t = useTranslations("Meetings.calendar_context")
  // From the parent namespace, as the word is shared. It also stands in for an empty title.
  const untitled = useTranslations("Meetings")("untitled")
  const titleId = useId()
  const detach = useDetachCalendarEvent(meetingId, calendarEvent)
  const { title, location, description, participants } = calendarEvent
  const time = useEventTime(calendarEvent)
  // People may have a name, an address or both. The address comes second if there is a name, and
  // takes its place if there is none.
  const people = toParticipantDisplayList(participants)
  return (
    <section aria-labelledby={titleId} className="flex max-w-measure flex-col items-start gap-5">
      <h2 id={titleId} dir="auto" className="max-w-full text-title-sm wrap-anywhere">
        {title || untitled}
      </h2>
      <dl className="grid w-full grid-cols-[max-content_minmax(0,1fr)] gap-x-6 gap-y-3 text-ui-sm">
        {time && <Fact name={t("when")}>{time}</Fact>}
        {location && <Fact name={t("where")}>{location}</Fact>}
        {people.length > 0 && (
          <Fact name={t("people")}>
            <ul className="flex flex-col gap-1">
              {people.map(({ key, name, email }) => (
                <li key={key} className="flex flex-wrap gap-x-2">
                  <bdi>{name ?? email}</bdi>
                  {name && email && <bdi className="text-muted">{email}</bdi>}
                </li>
              ))}
            </ul>
          </Fact>
        )}
        {description && <Fact name={t("about")}>{description}</Fact>}
      </dl>
      <SivoButton variant="secondary" onClick={detach}>
        {t("detach")}
      </SivoButton>
    </section>
  )
}

/**
 * Text finds its own direction but keeps to the side of the page, through `match-parent`: a Hebrew
 * description on an English page reads from right to left and still stands on the left. Line
 * breaks within a description are kept.
 */
const Fact = ({ name, children }: { readonly name: string; readonly children: ReactNode }) => (
  <>
    <dt className="text-muted">{name}</dt>
    <dd
      // A list of people goes the page's way.
      dir={typeof children === "string" ? "auto" : undefined}
      className="min-w-0 [text-align:-webkit-match-parent] wrap-anywhere whitespace-pre-line"
    >
      {children}
    </dd>
  </>
)

/**
 * The full date and the hours, joined by a dot, or null without a readable start. The row is left
 * out then.
 */
function useEventTime(event: CalendarPromptSnapshot): string | null {
  const t = useTranslations("Meetings.calendar_context")
  const format = useFormatter()
  const start = parseEventTime(event.startTime)
  if (start === null) return null
  // An event for the whole day has no hours to show, so a word takes their place.
  const hours = isAllDayEvent(event)
    ? t("all_day")
    : formatEventTimeRange({
        event,
        formatTime: (time) => format.dateTime(time, { timeStyle: "short" })
      })
  return [format.dateTime(new Date(start), { dateStyle: "full" }), hours].join(" · ")
}

/** Takes the event off the meeting, and offers to bring it back. */
function useDetachCalendarEvent(id: string, calendarEvent: CalendarPromptSnapshot): () => void {
  const t = useTranslations("Meetings.calendar_context")
  const { meetingNotes } = apiWithoutReact
  // Sends the snapshot along, because the meeting no longer has the event by the time somebody
  // wants it back.
  const attach = () => meetingNotes.attachCalendarEvent.mutate({ id, calendarEvent })
  // Also after a failure: only the answer may have been lost.
  const change = (act: () => Promise<unknown>, failure: "attach_failed" | "detach_failed"): void =>
    void act()
      .catch(() => toast.error(t(failure)))
      .finally(refreshMeetings)
  // The order matters: a rejected request skips the tracking and the toast, so neither speaks of a
  // detachment that wasn't confirmed. The caller then shows the error.
  const detach = async () => {
    await meetingNotes.detachCalendarEvent.mutate({ id })
    track(TrackingEventName.MEETING_CALENDAR_EVENT_DETACHED, { provider: calendarEvent.provider })
    // Fixed by the meeting's id, so that the undo can dismiss this very toast.
    const toastId = `detached ${id}`
    // The toast goes before the request is sent, so a second click can't attach the event twice.
    // If attaching fails, an error appears in its place.
    const undo = () => {
      toast.dismiss(toastId)
      change(attach, "attach_failed")
    }
    toast.success(
      {
        title: t("detached"),
        actions: [{ variant: "secondary", onClick: undo, children: t("undo") }]
      },
      { id: toastId }
    )
  }
  // The toast lives on when the refreshed meeting has no event and this section is gone. Its undo
  // still holds the id and the event.
  return () => change(detach, "detach_failed")
}
