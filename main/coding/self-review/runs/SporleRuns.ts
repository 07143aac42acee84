/*
 * Keeps the shown account's list of self-reviews and carries out one at a time in the background.
 * The list lives in one ref, which the pages watch, and is saved to the account's file as it
 * changes. Beginning a run stores it first and then hands it to a single fiber, which clears up,
 * reviews and notes the result through noteRun. Switching or forgetting the account stops that
 * fiber before the ref changes, so a run can't write into another account's list.
 */
import {
  Cause,
  Clock,
  Duration,
  Effect,
  FiberHandle,
  Option,
  Stream,
  SubscriptionRef
} from "effect"
import { rm } from "node:fs/promises"
import {
  SporleFindingGone,
  SporleRunRejected,
  type SporleRating,
  type SporleRun,
  type SporleState
} from "#shared/desktop/self-review/rpc.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { CodeProcedures } from "../collecting/CodeProcedures.ts"
import { removeLeftAgents } from "./removeLeftAgents.ts"
import { reviewSessions, type ReviewResult } from "./reviewSessions.ts"
import { SporlePlaces } from "./SporlePlaces.ts"
import {
  SPORLE_RUN_DONE_EVENT,
  SPORLE_RUN_STARTED_EVENT,
  sporleRunDoneProperties,
  sporleRunStartedProperties
} from "./sporleRunProperties.ts"
import { SporleRunsFile } from "./SporleRunsFile.ts"

const SPORLE_WINDOW_DAYS = 14
const SPORLE_MAX_RUNS = 12
const TIME_LIMIT = "1 hour"

const logger = getLogger("self-review")

export interface SporleHost {
  /** Whether agents may work on this machine. Starts what they need. */
  readonly isAllowed: Effect.Effect<boolean>
  readonly newRunId: () => string
  readonly codeRoutes: CodeProcedures
  readonly track: (event: string, properties: Readonly<Record<string, unknown>>) => void
  /** How often the agent is looked after. */
  readonly pollIntervalMs?: number
}

/** The runs of the account that the pages show. */
interface Shown extends SporleState {
  readonly places: SporlePlaces
  readonly file: SporleRunsFile
}

/** Looks back at one's own work with agents when asked to, one run at a time. */
export const makeSporleRuns = Effect.fnUntraced(function* (host: SporleHost) {
  const { codeRoutes, track } = host
  // Null until an account is shown and again once it is forgotten. Beginning a run and rating are
  // then refused.
  const shown = yield* SubscriptionRef.make<Shown | null>(null)
  // Holds one fiber at most: starting another interrupts the one before.
  const work = yield* FiberHandle.make()

  /** For what has happened already, whether or not the disk takes it. */
  const noteRun = Effect.fnUntraced(function* (runId: string, changes: Partial<SporleRun>) {
    // Memory changes first, so the pages see the news even if saving fails, which is merely
    // logged.
    const next = yield* SubscriptionRef.updateAndGet(
      shown,
      (current) => current && { ...current, runs: changeRun(current.runs, runId, changes) }
    )
    yield* Effect.sync(() => next?.file.save(next)).pipe(
      Effect.catchCause((cause) =>
        Effect.sync(() =>
          logger.error("A self-review was not saved", { error: Cause.squash(cause) })
        )
      )
    )
    // Undefined when no account is shown or the run is not in its list. execute then reports no
    // end.
    return next?.runs.find(({ id }) => id === runId)
  })

  /** Behind runs that were cut off. What is left all the same keeps nobody from the next one. */
  const clearUp = Effect.fnUntraced(
    function* (places: SporlePlaces) {
      // Removes the folders of all runs, so it has to come before the review of a new run starts.
      yield* Effect.tryPromise(() =>
        rm(places.runsRoot, { recursive: true, force: true, maxRetries: 3 })
      )
      // Leftover agents are reached through the code routes, so they stay for a later time when
      // agents aren't allowed now.
      if (!(yield* host.isAllowed)) return
      yield* Effect.tryPromise((signal) => removeLeftAgents(codeRoutes, places, signal))
    },
    Effect.catch(({ cause }) =>
      Effect.sync(() =>
        logger.warn("Something of an earlier self-review is left", { error: cause })
      )
    )
  )

  const execute = Effect.fnUntraced(function* (
    { places }: Shown,
    run: SporleRun,
    earlier: readonly SporleRun[]
  ) {
    yield* clearUp(places)
    // Interrupting the fiber or running out of time aborts the signal. Running out of time and
    // throwing both become a failed result, so that the run is still noted as finished below.
    const result = yield* Effect.tryPromise((signal) =>
      reviewSessions({
        run,
        previousRun: earlier.find(({ status }) => status === "succeeded") ?? null,
        codeRoutes,
        places,
        signal,
        ...(host.pollIntervalMs !== undefined && { pollIntervalMs: host.pollIntervalMs }),
        // A plain callback, so the effect is run on the spot. runSync throws on an effect that has
        // to wait, so noteRun must not gain an asynchronous step.
        onCollected: (sessionsRead) =>
          Effect.runSync(noteRun(run.id, { status: "reviewing", sessionsRead }))
      })
    ).pipe(
      Effect.timeoutOption(TIME_LIMIT),
      Effect.map(
        Option.getOrElse((): ReviewResult => ({ status: "failed", failure: "timed_out" }))
      ),
      Effect.catch(({ cause }) =>
        Effect.sync((): ReviewResult => {
          logger.error("A self-review failed", { error: cause })
          return { status: "failed", failure: "unexpected" }
        })
      )
    )
    // An interrupted fiber doesn't get here. Its run stays unfinished in the file until
    // showAccount reads it and marks it as interrupted.
    const done = yield* noteRun(run.id, { ...result, finishedAt: yield* now })
    if (done) track(SPORLE_RUN_DONE_EVENT, sporleRunDoneProperties(done))
  })

  return {
    state: Stream.map(SubscriptionRef.changes(shown), (current): SporleState => ({
      runs: current?.runs ?? []
    })),

    beginSporleRun: Effect.gen(function* () {
      if (!(yield* host.isAllowed)) yield* new SporleRunRejected({ reason: "not_allowed" })
      const run = aNewRun(host.newRunId(), yield* Clock.currentTimeMillis)
      // Checking and adding are one step on the ref. Apart, two requests at once could both find
      // nothing running and both begin. The list from before is handed out, so that the new run
      // isn't among its own earlier ones.
      const before = yield* SubscriptionRef.modifyEffect(
        shown,
        Effect.fnUntraced(function* (current) {
          if (!current) return yield* new SporleRunRejected({ reason: "not_allowed" })
          if (!current.runs.every(isSporleRunFinished)) {
            return yield* new SporleRunRejected({ reason: "already_running" })
          }
          // Newest first. With 12 runs stored, the new one pushes out the oldest.
          const next = { ...current, runs: [run, ...current.runs].slice(0, SPORLE_MAX_RUNS) }
          // Saved before the ref takes it: if this throws, the list stays as it was and no review
          // starts.
          current.file.save(next)
          return [current, next] as const
        })
      )
      track(SPORLE_RUN_STARTED_EVENT, sporleRunStartedProperties(run, before.runs))
      // May cut short a clearing up that showAccount began, which does no harm as execute clears
      // up again first.
      yield* FiberHandle.run(work, execute(before, run, before.runs))
    }),

    /** Fails when the disk does not take it. */
    rateFinding: (rating: SporleRating) =>
      SubscriptionRef.updateEffect(
        shown,
        Effect.fnUntraced(function* (current) {
          const run = current?.runs.find(({ id }) => id === rating.runId)
          // Also covers a run that has dropped off the list since the page showed it.
          if (!current || !run?.bottlenecks.some(({ id }) => id === rating.findingId)) {
            return yield* new SporleFindingGone()
          }
          const next = { ...current, ...rateFinding(current, rating) }
          current.file.save(next)
          return next
        })
      ),

    /** The pages show the account that has its runtime's home there. What ran for another one ends. */
    showAccount: Effect.fnUntraced(function* (oskaHome: string) {
      // The same home again must not interrupt a review that is under way there.
      if (SubscriptionRef.getUnsafe(shown)?.places.oskaHome === oskaHome) return
      // Has to come before the ref is set, or the old run could still note its progress while the
      // new account is shown.
      yield* FiberHandle.clear(work)
      const places = new SporlePlaces(oskaHome)
      const file = new SporleRunsFile(places.runsFile)
      const { runs } = file.read()
      yield* SubscriptionRef.set(shown, { places, file, runs })
      // No fiber is left at this point, so a run without an end in the file was cut off earlier.
      // The ref is set already, because noteRun changes the runs it finds there. Left unfinished,
      // such a run would block new ones as "already_running".
      for (const { id } of runs.filter((run) => !isSporleRunFinished(run))) {
        const finishedAt = yield* now
        yield* noteRun(id, { status: "failed", failure: "interrupted", finishedAt })
      }
      // Runs in the background, so the account shows without waiting for the disk or for agents.
      if (runs.length > 0) yield* FiberHandle.run(work, clearUp(places))
    }),

    forgetAccount: Effect.andThen(FiberHandle.clear(work), SubscriptionRef.set(shown, null))
  }
})

/**
 * An effect and not a value: the clock is read anew wherever this is yielded.
 */
const now = Effect.map(Clock.currentTimeMillis, (time) => new Date(time).toISOString())

/**
 * The end time decides and not the status, so whatever ends a run has to set finishedAt.
 */
const isSporleRunFinished = ({ finishedAt }: SporleRun): boolean => finishedAt !== null

function aNewRun(id: string, startedAt: number): SporleRun {
  // 14 days are 1,209,600,000 milliseconds, taken off the start to get the time from which
  // sessions count.
  const windowStart = startedAt - Duration.toMillis(Duration.days(SPORLE_WINDOW_DAYS))
  return {
    id,
    startedAt: new Date(startedAt).toISOString(),
    finishedAt: null,
    windowStart: new Date(windowStart).toISOString(),
    status: "collecting",
    sessionsRead: null,
    headline: null,
    bottlenecks: [],
    failure: null,
    reviewedSessions: []
  }
}

/**
 * An unknown id changes nothing, and the order stays newest first.
 */
const changeRun = (
  runs: readonly SporleRun[],
  runId: string,
  changes: Partial<SporleRun>
): readonly SporleRun[] => runs.map((run) => (run.id === runId ? { ...run, ...changes } : run))

/**
 * Matches the run as well as the finding, since a later run may use the same finding id again and
 * must keep its own feedback.
 */
const rateFinding = (
  { runs }: SporleState,
  { runId, findingId, feedback }: SporleRating
): SporleState => ({
  runs: runs.map((run) =>
    run.id === runId
      ? {
          ...run,
          bottlenecks: run.bottlenecks.map((finding) =>
            finding.id === findingId ? { ...finding, feedback } : finding
          )
        }
      : run
  )
})
