export { CalendarOfToday } from "./calendar/CalendarOfToday.ts"
export { toCallingApp } from "./calendar/toCallingApp.ts"
export { EndingAlerts } from "./endings/EndingAlerts.ts"
export { resolveInactivityScheduleFromEnv } from "./endings/InactivityTimers.ts"
export { MeetingEndWatch } from "./endings/MeetingEndWatch.ts"
export { SessionEndGuard } from "./endings/SessionEndGuard.ts"
export { CalendarPrompts } from "./prompts/CalendarPrompts.ts"
export { MicPrompts } from "./prompts/MicPrompts.ts"
export { MutedApps } from "./prompts/MutedApps.ts"
export { PromptState } from "./prompts/PromptState.ts"
export { createRecordingEvents } from "./recordingEvents.ts"
export {
  RecordingSessionManager,
  type RecordingSource,
  type StartOptions
} from "./RecordingSessionManager.ts"
export { ArtifactDecisions, type ArtifactDecision } from "./saved/ArtifactDecisions.ts"
export { ConsentAnswers } from "./saved/ConsentAnswers.ts"
export { EndedMeetings } from "./saved/EndedMeetings.ts"
