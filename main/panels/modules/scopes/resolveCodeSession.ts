/*
 * Looks a session up through the local code provider and gives its folder, or fails with an error
 * that carries the session's id.
 */
import { Effect } from "effect"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { getCoding } from "../../../coding/code-backend/index.ts"
import { OskaModuleSessionUnavailable, type ModuleSessionSource } from "../OskaModuleSession.ts"

/** Finds where a session works. Only those of this machine have a folder here. */
export const resolveCodeSession: ModuleSessionSource["resolve"] = (codeSessionId) =>
  Effect.tryPromise({
    try: async () => {
      const localCode = await getCoding()?.host.localCodeProvider.getOrStart()
      const session = await localCode?.sessionRoutes.byId({ id: codeSessionId })
      // With no coding host, or a lookup that gives nothing, the optional chaining ends here as
      // well, and the catch below makes one typed failure of it.
      if (session?.cwd === undefined) throw new Error("The session has no folder on this machine")
      return { cwd: session.cwd }
    },
    catch: (error) =>
      new OskaModuleSessionUnavailable({
        codeSessionId,
        message: messageOf(error)
      })
  })
