import { Clock, Effect, FiberSet, Layer, Stream } from "effect"
import { transformer } from "#shared/service/transformer.ts"
import { makeStoredQueries, QuerySync } from "../query-sync/index.ts"
import { CodeCloudReachability } from "./CodeCloudReachability.ts"
import { fitEntry } from "./fitEntry.ts"

/** What the cloud last answered to the code procedures, for when it cannot be reached. */
export interface CodeCloudCache {
  /** An answer may be saved as long as this is what it was when the cloud was asked. */
  readonly requestStamp: () => number
  /** Gives the answer's text. */
  readonly read: (path: string, input: unknown) => Promise<string | null>
  readonly save: (path: string, input: unknown, answer: unknown) => void
  /** Forgets what was asked about the session. Lists may name it until they are read again. */
  readonly forgetSession: (sessionId: string) => void
  readonly isCloudReachable: () => boolean
  readonly reportCloud: (isReached: boolean) => void
  /**
   * Somebody sees an older answer. The cloud then counts as out of reach until its next answer, even if
   * it has just given another one, so that whoever follows its return reads anew.
   */
  readonly reportCachedRead: () => void
  /** An answer that nobody has waited for says more than what was known. */
  readonly reportLateAnswer: () => void
  /** The app's end ends the work. */
  readonly runInBackground: (work: Effect.Effect<void>) => void
}

let installed: CodeCloudCache | null = null

/** The cache, while the app's services run. */
export const getCodeCloudCache = (): CodeCloudCache | null => installed

/** Offers the cache to the code procedures for as long as the layer lives. */
export const installCodeCloudCache = Layer.effectDiscard(
  Effect.gen(function* () {
    const stored = yield* makeStoredQueries("code-answers")
    const { isReachable, report, reportLateAnswer } = yield* CodeCloudReachability
    const { generations } = yield* QuerySync
    const fibers = yield* FiberSet.make()
    const run = yield* FiberSet.runtime(fibers)()
    const runPromise = yield* FiberSet.runtimePromise(fibers)()
    /** Grows when something is forgotten, for what is then on its way from the cloud or to the disk. */
    let stamp = 0

    const save = Effect.fnUntraced(function* (path: string, input: unknown, answer: unknown) {
      const data = fitEntry(input, answer)
      if (data === null) return
      const updatedAt = yield* Clock.currentTimeMillis
      yield* stored.write([{ ...toKey(path, input), data, updatedAt }])
    })

    // Another account must not see the answers.
    yield* generations.pipe(
      Stream.filter((generation) => generation > 0),
      Stream.runForEach(() => {
        stamp++
        return stored.clear
      }),
      Effect.forkScoped
    )

    const cache: CodeCloudCache = {
      requestStamp: () => stamp,
      read: (path, input) =>
        runPromise(Effect.map(stored.read(toKey(path, input)), (query) => query?.data ?? null)),
      save(path, input, answer) {
        const savedAt = stamp
        run(Effect.suspend(() => (savedAt === stamp ? save(path, input, answer) : Effect.void)))
      },
      forgetSession(sessionId) {
        stamp++
        run(stored.removeAbout(sessionId))
      },
      isCloudReachable: isReachable,
      reportCloud: report,
      reportCachedRead: () => report(false),
      reportLateAnswer,
      runInBackground: (work) => void run(work)
    }
    yield* Effect.acquireRelease(
      Effect.sync(() => (installed = cache)),
      () => Effect.sync(() => (installed = null))
    )
  })
).pipe(Layer.provideMerge(CodeCloudReachability.layer))

const toKey = (path: string, input: unknown) => ({
  path,
  type: "query" as const,
  input: transformer.stringify(input)
})
