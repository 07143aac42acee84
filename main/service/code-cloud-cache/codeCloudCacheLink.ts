import { TRPCClientError, type Operation, type TRPCLink } from "@trpc/client"
import type { AnyRouter } from "@trpc/server"
import { observable } from "@trpc/server/observable"
import { transformer } from "#shared/service/transformer.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { askCloud } from "./askCloud.ts"
import { getCodeCloudCache, type CodeCloudCache } from "./CodeCloudCache.ts"
import { FollowedSessions } from "./FollowedSessions.ts"
import {
  isAborted,
  isFromCloud,
  reportingCloud,
  type CloudError,
  type NextLink
} from "./reportingCloud.ts"

const logger = getLogger("code-cloud-cache")

/** Context of a query for which an older answer is worse than none. */
export const freshOnly = { isFreshOnly: true } as const

/**
 * Keeps what the cloud answers to queries, and answers them itself where the cloud cannot be reached. The
 * messages of a session that somebody follows are read anew whenever it comes to rest.
 */
export function codeCloudCacheLink<Router extends AnyRouter>(): TRPCLink<Router> {
  return () => {
    const sessions = new FollowedSessions()
    return ({ op, next }) => {
      const cache = getCodeCloudCache()
      if (!cache) return next(op)
      const cloud = reportingCloud(next as NextLink, cache)
      if (op.type === "subscription") return sessions.follow(op, cloud, cache)
      if (op.type === "mutation") return cloud(op)
      return observable((observer) => {
        const answer = async (): Promise<void> => {
          const data = await answerQuery(op, cloud, cache)
          sessions.noteRead(op, cache)
          observer.next({ result: { type: "data", data } })
          observer.complete()
        }
        answer().catch((error: Error) => observer.error(TRPCClientError.from(error)))
      })
    }
  }
}

async function answerQuery(
  op: Operation,
  cloud: NextLink,
  cache: CodeCloudCache
): Promise<unknown> {
  if ("isFreshOnly" in op.context) return askCloud(op, cloud, cache)
  if (!cache.isCloudReachable()) {
    const known = await readCached(op, cache)
    if (known) {
      // Nobody waits for this answer, but it tells when the cloud is back.
      askCloud({ ...op, signal: null }, cloud, cache).catch(() => {})
      return known.data
    }
  }
  try {
    return await askCloud(op, cloud, cache)
  } catch (error) {
    const isOutOfReach = !isFromCloud(error as CloudError) && !isAborted(op, error as CloudError)
    const known = isOutOfReach && (await readCached(op, cache))
    if (!known) throw error
    return known.data
  }
}

async function readCached(
  { path, input }: Operation,
  cache: CodeCloudCache
): Promise<{ readonly data: unknown } | null> {
  const text = await cache.read(path, input)
  if (text === null) return null
  try {
    const data: unknown = transformer.parse(text)
    cache.reportCachedRead()
    return { data }
  } catch {
    logger.warn("Code cloud cache holds an unreadable answer", { path })
    return null
  }
}
