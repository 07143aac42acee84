import { TRPCClientError, type Operation, type TRPCLink } from "@trpc/client"
import type { AnyRouter } from "@trpc/server"
import { observable, tap } from "@trpc/server/observable"
import { isRetryableError } from "#shared/helpers/retry/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { transformer } from "#shared/service/transformer.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { OpenQuestions } from "../../base/waits/index.ts"
import { askCloud } from "./askCloud.ts"
import { getCodeCloudCache, type CodeCloudCache } from "./CodeCloudCache.ts"
import { FollowedSessions } from "./FollowedSessions.ts"
import {
  isAborted,
  isFromCloud,
  reportingCloud,
  type CloudAnswer,
  type CloudError,
  type NextLink
} from "./reportingCloud.ts"

const logger = getLogger("code-cloud-cache")

/** Context of a query for which an older answer is worse than none. */
export const freshOnly = { isFreshOnly: true } as const

/**
 * Context of a query whose caller also asks others. Once these have something to show, a cloud that is
 * silent holds it up no longer: an older answer does, or none.
 */
export const besideOthers = (others: Promise<unknown>) => ({ others })

/**
 * For `besideOthers`, where only the cloud has an answer. Like any list it then shows after a start what was
 * known before, until a cloud that is slow has answered.
 */
export const nobodyElse = (): Promise<never> => new Promise(() => {})

/** Most answers come within it. Lists that are read twice would jump. */
const GRACE_MS = 500

/**
 * Keeps what the cloud answers to queries, and answers them itself where the cloud cannot be reached. The
 * messages of a session that somebody follows are read anew whenever it comes to rest.
 */
export function codeCloudCacheLink<Router extends AnyRouter>(): TRPCLink<Router> {
  return () => {
    const sessions = new FollowedSessions()
    const late = new Set<Promise<unknown>>()
    const seen = new Set<string>()
    const open = new OpenQuestions({
      isPassing: (failure) => isPassing({ signal: null }, failure as CloudError),
      onAnswered: () => getCodeCloudCache()?.reportLateAnswer()
    })
    return ({ op, next }) => {
      const cache = getCodeCloudCache()
      if (!cache) return next(op)
      const cloud = reportingCloud(next as NextLink, cache)
      if (op.type === "subscription") return sessions.follow(op, cloud, cache)
      if (op.type === "mutation") return cloud(op).pipe(tap({ next: keepChanged(op, cache) }))
      return observable((observer) => {
        const answer = async (): Promise<void> => {
          const { others } = op.context
          const data = await (others instanceof Promise
            ? answerInTime(op, others, { cloud, cache, open, late, seen })
            : answerQuery(op, { cloud, cache, open }))
          sessions.noteRead(op, cache)
          observer.next({ result: { type: "data", data } })
          observer.complete()
        }
        answer().catch((error: Error) => observer.error(TRPCClientError.from(error)))
      })
    }
  }
}

/** A project that was changed is known as it is now, also while the cloud is slow to tell it again. */
function keepChanged({ path }: Operation, cache: CodeCloudCache): (answer: CloudAnswer) => void {
  const stamp = cache.requestStamp()
  return ({ result }) => {
    if (path !== "projects.update" || stamp !== cache.requestStamp()) return
    if (!("data" in result) || !isRecord(result.data)) return
    cache.save("projects.byId", { id: result.data["id"] }, result.data)
  }
}

interface Answering {
  readonly cloud: NextLink
  readonly cache: CodeCloudCache
  /** What was answered without the cloud. */
  readonly open: OpenQuestions
}

async function answerQuery(op: Operation, { cloud, cache, open }: Answering): Promise<unknown> {
  if ("isFreshOnly" in op.context) return askCloud(op, cloud, cache)
  const askAgain = () => askCloud({ ...op, signal: null }, cloud, cache)
  const askLater = (failure: unknown): void => open.add(toText(op), askAgain, failure)
  if (!cache.isCloudReachable()) {
    const known = await readCached(op, cache)
    if (known) {
      // Nobody waits for this answer, but it tells when the cloud is back.
      askAgain().catch(askLater)
      return known.data
    }
  }
  try {
    return await askCloud(op, cloud, cache)
  } catch (error) {
    const failure = error as CloudError
    if (!isPassing(op, failure)) throw error
    askLater(failure)
    // A cloud that has too much to do, or has failed at this one question, is still there.
    const known = await (isFromCloud(failure) ? readStored(op, cache) : readCached(op, cache))
    if (!known) throw error
    return known.data
  }
}

/** Whether the cloud has decided nothing, so that its answer from before still counts. */
const isPassing = (op: Parameters<typeof isAborted>[0], failure: CloudError): boolean =>
  !isAborted(op, failure) && (!isFromCloud(failure) || isRetryableError(failure))

interface Waiting extends Answering {
  /** What the cloud still owes: while it is silent, nobody waits for it once more. */
  readonly late: Set<Promise<unknown>>
  /** First pages that were answered since the start. What comes later may follow a change, and waits for the cloud. */
  readonly seen: Set<string>
}

async function answerInTime(
  op: Operation,
  others: Promise<unknown>,
  { late, seen, ...answering }: Waiting
): Promise<unknown> {
  const { cache } = answering
  const question = isRecord(op.input) && op.input["cursor"] ? null : toText(op)
  // Whoever has asked may be gone before it answers. The next one finds the answer.
  const asked = answerQuery({ ...op, signal: null }, answering)
  const isInTime = await new Promise<boolean>((resolve) => {
    const settle = (): void => resolve(true)
    asked.then(settle, settle)
    const giveUp = (): void => void setTimeout(resolve, late.size > 0 ? 0 : GRACE_MS, false)
    others.then(giveUp, () => {})
    if (question !== null && !seen.has(question)) {
      void readStored(op, cache).then((known) => known && giveUp())
    }
  })
  if (question !== null) seen.add(question)
  if (isInTime) return asked
  late.add(asked)
  const known = await readStored(op, cache)
  const takeNote = async (): Promise<void> => {
    const [answer] = await Promise.allSettled([asked])
    late.delete(asked)
    // An answer that says the same would have all lists read for ever.
    const isNews =
      answer.status === "fulfilled" && transformer.stringify(answer.value) !== known?.text
    if (isNews) cache.reportLateAnswer()
  }
  void takeNote()
  if (known) return known.data
  throw new Error("The cloud has not answered yet")
}

const toText = ({ path, input }: Operation): string => `${path} ${transformer.stringify(input)}`

async function readCached(
  op: Operation,
  cache: CodeCloudCache
): Promise<{ readonly data: unknown } | null> {
  const known = await readStored(op, cache)
  if (known) cache.reportCachedRead()
  return known
}

async function readStored(
  { path, input }: Operation,
  cache: CodeCloudCache
): Promise<{ readonly text: string; readonly data: unknown } | null> {
  const text = await cache.read(path, input)
  if (text === null) return null
  try {
    return { text, data: transformer.parse(text) }
  } catch {
    logger.warn("Code cloud cache holds an unreadable answer", { path })
    return null
  }
}
