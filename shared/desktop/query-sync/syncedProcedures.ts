import type { ProcedurePath } from "../../service/serviceRouter.ts"

/** Queries whose answers the main process keeps and shares between all windows. */
export const syncedQueries: ReadonlySet<string> = new Set<ProcedurePath>([
  "chat.enabledFeatures",
  "chat.last",
  "chatWork.isMigrated",
  "client.env",
  "meetingNotes.listMeetings",
  "message.all",
  "project.list",
  "settings.get",
  "user.getDictationVocabulary",
  "user.session"
])

/** Those whose data grows for a while with every moment. Windows share it now and then. */
export const growingQueries: ReadonlySet<string> = new Set<ProcedurePath>(["message.all"])

/** Mutations that the main process sends for the windows. */
export const syncedMutations: ReadonlySet<string> = new Set<ProcedurePath>([
  "session.setActiveOrganization",
  "session.setActiveWorkspace",
  "user.setDictationVocabulary"
])
