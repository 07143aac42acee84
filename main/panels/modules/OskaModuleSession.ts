import { Data, Effect, Stream } from "effect"
import { hostIdOfOskaModuleScope, type OskaModuleScope } from "#shared/desktop/modules/index.ts"

/** What a module works for, and where. */
export interface OskaModuleSession {
  readonly scope: OskaModuleScope
  /** Names the scope where only a text fits. */
  readonly hostId: string
  /** None on the work surface. */
  readonly codeSessionId?: string
  /** The folder that the session works in now. */
  readonly cwd: Effect.Effect<string, OskaModuleSessionUnavailable>
  /**
   * Each further folder, one after the other; the current one may come first. Who asks for the next has
   * taken the last, and the session waits for that.
   */
  readonly cwdChanges: Stream.Stream<string, OskaModuleSessionUnavailable>
}

/** The scope has no folder on this machine. */
export class OskaModuleSessionUnavailable extends Data.TaggedError("OskaModuleSessionUnavailable")<{
  readonly codeSessionId: string
  readonly message: string
}> {}

/** Where code sessions work. */
export interface ModuleSessionSource {
  readonly resolve: (
    codeSessionId: string
  ) => Effect.Effect<{ readonly cwd: string }, OskaModuleSessionUnavailable>
  readonly watch: (codeSessionId: string) => Stream.Stream<string>
}

export const moduleSessionForScope =
  ({ resolve, watch }: ModuleSessionSource) =>
  (scope: OskaModuleScope): OskaModuleSession => {
    const hostId = hostIdOfOskaModuleScope(scope)
    if ("codeSessionId" in scope) {
      const { codeSessionId } = scope
      return {
        scope,
        hostId,
        codeSessionId,
        cwd: Effect.map(resolve(codeSessionId), ({ cwd }) => cwd),
        cwdChanges: watch(codeSessionId)
      }
    }
    const unavailable = new OskaModuleSessionUnavailable({
      codeSessionId: hostId,
      message: "Work scope does not have a local Code working directory"
    })
    return {
      scope,
      hostId,
      cwd: Effect.fail(unavailable),
      cwdChanges: Stream.fail(unavailable)
    }
  }
