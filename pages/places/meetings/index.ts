export { MeetingsPage } from "./list/MeetingsPage.tsx"
export { loadMeetingPage, loadMeetingsPage } from "./loadMeetingPages.ts"
export { MeetingNotesLoading } from "./MeetingNotesLoading.tsx"
export { MeetingRoute } from "./page/MeetingPage.tsx"
