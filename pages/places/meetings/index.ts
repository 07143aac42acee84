export { loadMeetingPage, loadMeetingsPage } from "./loadMeetingPages.ts"
export { MeetingNotesLoading } from "./MeetingNotesLoading.tsx"
export { MeetingNotesRoute } from "./MeetingNotesPage.tsx"
