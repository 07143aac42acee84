import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { findingFeedbacks, SporleFinding } from "./findings.ts"

const sporleFailures = [
  /** Nobody has worked with an agent in these days. */
  "no_sessions",
  /** The agent did not begin, or did not get to its end. */
  "agent_failed",
  /** Nobody is there to answer it. */
  "asked_question",
  /** What it wrote can't be read. */
  "no_report",
  "timed_out",
  /** The app has ended, or shows another account. */
  "interrupted",
  "unexpected"
] as const
export type SporleFailure = (typeof sporleFailures)[number]

/** One look back at the sessions of the last weeks. Times are ISO text. */
export const SporleRun = Schema.Struct({
  id: Schema.String,
  startedAt: Schema.String,
  /** Null while it runs. */
  finishedAt: Schema.NullOr(Schema.String),
  /** Sessions that were last active before it are left out. */
  windowStart: Schema.String,
  status: Schema.Literals(["collecting", "reviewing", "succeeded", "failed"]),
  sessionsRead: Schema.NullOr(Schema.Struct({ local: Schema.Int, web: Schema.Int })),
  headline: Schema.NullOr(Schema.String),
  bottlenecks: Schema.Array(SporleFinding),
  failure: Schema.NullOr(Schema.Literals(sporleFailures)),
  /** With the time of their latest activity then: the next run needs to read only what is new. */
  reviewedSessions: Schema.Array(Schema.Struct({ id: Schema.String, updatedAt: Schema.String }))
})
export type SporleRun = typeof SporleRun.Type

/** The newest first. */
export const SporleState = Schema.Struct({ runs: Schema.Array(SporleRun) })
export type SporleState = typeof SporleState.Type

export const SporleRating = Schema.Struct({
  runId: Schema.String,
  findingId: Schema.String,
  feedback: Schema.Literals(findingFeedbacks)
})
export type SporleRating = typeof SporleRating.Type

export class SporleRunRejected extends Schema.TaggedError<SporleRunRejected>()(
  "SporleRunRejected",
  { reason: Schema.Literals(["not_allowed", "already_running"]) }
) {}

/** Its run has made room for newer ones. */
export class SporleFindingGone extends Schema.TaggedError<SporleFindingGone>()(
  "SporleFindingGone",
  {}
) {}

/** Looks back at one's own work with agents, and what it has found. */
export class SporleRpcs extends RpcGroup.make(
  Rpc.make("sporle.state", { success: SporleState, stream: true }),
  /** Returns once it has begun. */
  Rpc.make("sporle.startRun", { error: SporleRunRejected }),
  Rpc.make("sporle.rateFinding", { payload: SporleRating, error: SporleFindingGone })
) {}
