/*
 * Pairs an input schema with an answer schema for each call about work beside the conversation.
 * Inputs are built by spreading small field groups into `z.object`, or into the loop schedule
 * through `safeExtend`. Calls that change something are mutations, reads are queries, and
 * following a process's output is a subscription that starts from a cursor.
 */
import { z } from "zod"
import { made, mutation, nothing, query, resumable, subscription } from "../../route.ts"
import { GoalSchema, LoopScheduleSchema, LoopSchema } from "../sessions.ts"
import { BackgroundProcessOutputSchema } from "../sideWork.ts"

/**
 * Plain fields, not a schema, so that they can be spread. A field added here becomes part of every
 * input below except that of `previewLoopSchedule`.
 */
const ofSession = { sessionId: z.string() }
/**
 * Creating and updating a loop keep the schedule's refinement, as `safeExtend` adds fields without
 * dropping it: 60 seconds with a null cron passes, 60 seconds with a cron text fails.
 */
const ofLoop = { ...ofSession, loopId: z.string() }
const ofProcess = { ...ofSession, processId: z.string() }
/**
 * The expected goal is required here, while `setGoal` leaves it optional, since there may be no
 * goal yet.
 */
const ofGoal = { ...ofSession, expectedGoalId: z.string(), idempotencyKey: z.string() }
const ofApp = { ...ofSession, server: z.string() }
const goal = z.object({ goal: GoalSchema })
/**
 * Deleting answers with this too, so a handler needs the loop's values after removing it.
 */
const loop = z.object({ loop: LoopSchema })
/** An answer as the app's own server gives it. */
const answerOfServer = made<Readonly<Record<string, unknown>>>()

/** What goes on beside the conversation: goals, loops, helpers, processes, pages of apps. */
export const sessionWorkRoutes = {
  setGoal: mutation(
    z.object({
      ...ofSession,
      objective: z.string(),
      tokenBudget: z.number().nullable(),
      /** Absent: as it was. Null: none. */
      costBudgetUsd: z.number().nullish(),
      replace: z.boolean().optional(),
      expectedGoalId: z.string().optional(),
      expectedRevision: z.string().optional(),
      idempotencyKey: z.string()
    }),
    goal
  ),
  clearGoal: mutation(z.object(ofGoal), nothing),
  pauseGoal: mutation(z.object(ofGoal), goal),
  resumeGoal: mutation(z.object(ofGoal), goal),
  createLoop: mutation(LoopScheduleSchema.safeExtend({ ...ofSession, prompt: z.string() }), loop),
  updateLoop: mutation(LoopScheduleSchema.safeExtend({ ...ofLoop, prompt: z.string() }), loop),
  deleteLoop: mutation(z.object(ofLoop), loop),
  previewLoopSchedule: query(
    z.object({ schedule: LoopScheduleSchema }),
    /** The next times, in milliseconds since the epoch. */
    z.object({ fireTimes: z.array(z.number()) })
  ),
  stopSubagents: mutation(z.object(ofSession), nothing),
  stopBackgroundProcess: mutation(z.object(ofProcess), nothing),
  /** From the end. */
  backgroundProcessOutput: query(
    z.object({ ...ofProcess, maxBytes: z.number().int().positive().optional() }),
    BackgroundProcessOutputSchema
  ),
  /** Events are named by their position in the output. */
  followBackgroundProcessOutput: subscription(
    z.object({ ...ofProcess, cursor: z.number(), ...resumable }),
    BackgroundProcessOutputSchema
  ),
  readMcpAppUiResource: query(
    z.object({ ...ofApp, uri: z.string() }),
    z.object({
      html: z.string(),
      csp: made<Readonly<Record<string, unknown>>>().optional(),
      permissions: made<Readonly<Record<string, unknown>>>().optional(),
      domain: z.string()
    })
  ),
  readMcpAppResource: query(z.object({ ...ofApp, uri: z.string() }), answerOfServer),
  callMcpAppTool: mutation(
    z.object({
      ...ofApp,
      toolName: z.string(),
      arguments: z.record(z.string(), z.unknown())
    }),
    answerOfServer
  )
}
