import type { ProcedurePath } from "../service/serviceRouter.ts"

/** Queries whose answers the main process keeps and shares between all windows. */
export const syncedQueries: ReadonlySet<string> = new Set<ProcedurePath>([
  "settings.get",
  "user.getDictationVocabulary"
])

/** Mutations that the main process sends for the windows. */
export const syncedMutations: ReadonlySet<string> = new Set<ProcedurePath>([
  "user.setDictationVocabulary"
])
