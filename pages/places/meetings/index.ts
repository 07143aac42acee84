export { MeetingNotesLoading, MeetingsViewSkeleton } from "./MeetingNotesLoading.tsx"
