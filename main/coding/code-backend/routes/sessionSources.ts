import type { CodeSession } from "#shared/service/code/sessions.ts"
import { AppServerResponseError } from "../../agent-runtime/index.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import type { CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import { localCodeInTime } from "../contract/localCodeInTime.ts"
import { localCodeUnavailable } from "../errors/refusals.ts"
import { isAppServerNotFound } from "../local/appServerErrorCode.ts"
import type { LocalSessions } from "../local/LocalCode.ts"
import { requireLocalCode } from "./requireLocalCode.ts"

/** Who answers for a session. */
export type SourceTarget =
  | { readonly type: "cloud" }
  | {
      readonly type: "local"
      readonly localCode: LocalSessions
      /** When looking for it has read it. */
      readonly session?: CodeSession
    }

export type SessionSources = ReturnType<typeof createSessionSources>

const cloud = { type: "cloud" } as const

/** Knows where sessions live: what answers have told, and for any other id who has it. */
export function createSessionSources({ sessions }: Pick<CodeProcedureClient, "sessions">) {
  const known = new Map<string, SourceTarget["type"]>()
  /** A page that opens a session asks many things about it at once. */
  const lookups = new Map<string, Promise<SourceTarget>>()

  async function find(ctx: CodeRequestContext, id: string): Promise<SourceTarget> {
    const isRunning = ctx.localCodeProvider.getRunningBackend() !== null
    const local = findHere(ctx, id)
    const inCloud = async () => {
      await sessions.byId.query({ id })
      return cloud
    }
    try {
      // A session of the cloud need not wait for a runtime that only starts.
      return await Promise.any(isRunning ? [local] : [local, inCloud()])
    } catch {
      const failure: unknown = await local.catch((error: unknown) => error)
      if (isAppServerNotFound(failure)) return cloud
      // Not to be told from a session that is here: "not found" would be a lie.
      return inCloud().catch(() => {
        throw failure
      })
    }
  }

  return {
    async target(ctx: CodeRequestContext, sessionId: string): Promise<SourceTarget> {
      const type = known.get(sessionId)
      if (type === "cloud") return cloud
      if (type === "local") return { type, localCode: (await requireLocalCode(ctx)).sessionRoutes }
      const running = lookups.get(sessionId)
      if (running) return running
      const lookup = find(ctx, sessionId).finally(() => lookups.delete(sessionId))
      lookups.set(sessionId, lookup)
      const target = await lookup
      if (!known.has(sessionId)) known.set(sessionId, target.type)
      return target
    },
    remember({ id, currentHostKind }: Pick<CodeSession, "id" | "currentHostKind">): void {
      known.set(id, currentHostKind === "local" ? "local" : "cloud")
    },
    forget: (sessionId: string): void => void known.delete(sessionId),
    /** Null when nothing runs on this machine, or not yet. */
    localSessionsOrNull: async (ctx: CodeRequestContext): Promise<LocalSessions | null> =>
      (await localCodeInTime(ctx))?.sessionRoutes ?? null
  }
}

async function findHere(ctx: CodeRequestContext, id: string): Promise<SourceTarget> {
  const localCode = (await ctx.localCodeProvider.getOrStart())?.sessionRoutes
  if (localCode) return { type: "local", localCode, session: await localCode.byId({ id }) }
  if (await ctx.localCodeProvider.canOfferLocalHost()) throw localCodeUnavailable()
  throw new AppServerResponseError("not_found", "There are no sessions on this machine")
}
