/*
 * Shows the list of meetings, or a single one if the route has a meetingId. The id is also the key
 * of AppSearchParams, so moving to another meeting mounts everything below it anew.
 */
import { useParams } from "@tanstack/react-router"
import { AppSearchParams } from "../../service/search-params/index.ts"
import { MeetingsView } from "./list/MeetingsView.tsx"
import { MeetingPage } from "./page/MeetingPage.tsx"

export function MeetingNotesRoute() {
  const { meetingId }: { readonly meetingId?: string } = useParams({ strict: false })
  return <MeetingNotesPage meetingId={meetingId} />
}

/** All meetings, or the one that is named. */
export const MeetingNotesPage = ({ meetingId }: { readonly meetingId?: string | undefined }) => (
  <AppSearchParams key={meetingId}>
    {meetingId === undefined ? <MeetingsView /> : <MeetingPage meetingId={meetingId} />}
  </AppSearchParams>
)
