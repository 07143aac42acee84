/*
 * Puts together the meetings page from the recorder's state, the user's mode and what the service
 * has listed. The mode decides which way to a new meeting the header offers, and the list below is
 * ordered by day or by series. Recorder and service learn of a meeting at different times, so an
 * effect watches for changes between them and has the lists and the calendar's recorded meetings
 * read again. What the recorder holds is passed down to either list as one object.
 */
import { useInfiniteQuery, useQuery } from "@tanstack/react-query"
import { parseAsStringLiteral, useQueryState } from "nuqs"
import { useEffect, useRef, useState } from "react"
import {
  IconDownload,
  IconMicrophone,
  PageLayout,
  SivoTabs,
  SivoTabsList,
  SivoTabsTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { Agenda } from "../agenda/Agenda.tsx"
import { findListedMeeting, meetingsRead } from "../reads.ts"
import { LiveWords } from "../recording/LiveWords.tsx"
import { MeetingsViewLivePill } from "../recording/MeetingsViewLivePill.tsx"
import { RecordButton } from "../recording/RecordButton.tsx"
import {
  isUnderWay,
  useDesktopRecordingControls
} from "../recording/useDesktopRecordingControls.ts"
import { useStartRecording } from "../recording/useStartRecording.ts"
import { MeetingGroups } from "../series/MeetingGroups.tsx"
import { SendMeetingBot } from "../setup/SendMeetingBot.tsx"
import { useMeetingsViewMode } from "../useMeetingsViewMode.ts"
import { MeetingList } from "./MeetingList.tsx"
import { useImportMeetings } from "./useImportMeetings.ts"
import { useInvalidateMeetingLists } from "./useInvalidateMeetingLists.ts"

/**
 * Both the values allowed in the address and the last part of the label keys, so a new order needs
 * a translation too.
 */
const orders = ["day", "series"] as const
const { getRecordedMeetingsForCalendarEvents: recordedMeetings } = procedureUtils.meetingNotes

/** All meetings that were recorded, and the way to the next one. */
export function MeetingsView() {
  const t = useTranslations("Meetings")
  const mode = useMeetingsViewMode()
  const recording = useDesktopRecordingControls()
  const isRecording = isUnderWay(recording)
  const start = useStartRecording()
  const { isImporting, importMeetings } = useImportMeetings()
  const { data: hasGroups = false } = useQuery(
    procedureUtils.meetingNotes.hasCalendarEventGroups.queryOptions(),
    queryClient
  )
  // Never fetches by itself, but follows what the cache holds under this key. Until pages are
  // there the list is undefined, so it counts neither as empty nor as holding the recorded
  // meeting.
  const { data: list } = useInfiniteQuery(
    { ...meetingsRead(procedureUtils), enabled: false },
    queryClient
  )
  // Then the form itself stands on the page.
  const isEmpty = list?.pages[0]?.items.length === 0
  // Kept in the address under “by”; a missing or unknown value gives “day”. Without groups,
  // “series” may still stand there, so the choice of list further down asks for hasGroups as well.
  const [order, setOrder] = useQueryState("by", parseAsStringLiteral(orders).withDefault("day"))
  // The one that was recorded last stands above the list as well.
  const [deletedId, setDeletedId] = useState("")
  const { meetingId, title, saveStates, retryMeetingSave } = recording
  // Without its length, which would draw the list anew each second.
  const recordedHere = {
    meetingId: isRecording ? meetingId : null,
    title,
    saveStates,
    retryMeetingSave,
    onDeleted: setDeletedId
  }
  const invalidateLists = useInvalidateMeetingLists()
  const isListed = findListedMeeting(list, meetingId) !== undefined
  // One string, so that it compares by value between renders. With recording “a” under way and
  // nothing to save it is “true a false”, and once the list holds the meeting “true a true”, which
  // sets off one more read.
  const ownMeetings = [isRecording, meetingId, isListed, ...saveStates.keys()].join(" ")
  // Begins with the value of the first render, so that mounting alone invalidates nothing.
  const listedMeetings = useRef(ownMeetings)
  useEffect(() => {
    // The effect also runs when only invalidateLists is a new function. This check then ends it,
    // where otherwise the lists would be read again for no change.
    if (listedMeetings.current === ownMeetings) return
    // One that has just begun, ended or was saved stands in the list at once, and beside its event.
    listedMeetings.current = ownMeetings
    invalidateLists()
    void queryClient.invalidateQueries({ queryKey: recordedMeetings.pathKey() })
  }, [invalidateLists, ownMeetings])
  // Both lists get setDeletedId as onDeleted. Once the id set there equals that of the recorder's
  // meeting, the pill above the list goes as well.
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconMicrophone}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          {mode === "desktop" && !isRecording && <RecordButton onStart={start} />}
          {mode === "meeting-bots" && !isEmpty && <SendMeetingBot />}
        </PageLayout.Header.MainActions>
        <PageLayout.Header.MenuActions>
          <PageLayout.Header.MenuAction
            icon={IconDownload}
            disabled={isImporting}
            onClick={importMeetings}
          >
            {t(isImporting ? "import.running" : "import.start")}
          </PageLayout.Header.MenuAction>
        </PageLayout.Header.MenuActions>
      </PageLayout.Header>
      <PageLayout.Content className="flex flex-col gap-6">
        {meetingId !== deletedId && <MeetingsViewLivePill recording={recording} />}
        {isRecording && meetingId && (
          <LiveWords
            key={meetingId}
            meetingId={meetingId}
            isCutOff={recording.liveStream === "unavailable"}
          />
        )}
        <Agenda
          onStart={mode === "desktop" && !isRecording ? start : null}
          recordingId={recordedHere.meetingId}
        />
        {hasGroups && (
          <SivoTabs
            variant="segmented"
            value={order}
            aria-label={t("list.order.label")}
            onValueChange={(value) => void setOrder(value as typeof order)}
          >
            <SivoTabsList>
              {orders.map((name) => (
                <SivoTabsTrigger key={name} value={name}>
                  {t(`list.order.${name}`)}
                </SivoTabsTrigger>
              ))}
            </SivoTabsList>
          </SivoTabs>
        )}
        {hasGroups && order === "series" ? (
          <MeetingGroups recordedHere={recordedHere} />
        ) : (
          <MeetingList recordedHere={recordedHere} />
        )}
      </PageLayout.Content>
    </PageLayout>
  )
}
