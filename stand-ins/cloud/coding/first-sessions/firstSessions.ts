/*
 * Turns the scripted sessions of four lists into stored sessions with timelines, artifacts and
 * helper sessions, for the first person only. `make` works out the times of a script and hands its
 * turns to `play`, which folds the older turns into a finished state and leaves the newest as
 * beats for the timeline. Helpers take the same way through `makeHelper`, each as a session with a
 * single turn. All times derive from the `now` that the caller passes in, and all ids from places
 * in the joined list, so equal input gives equal ids and dates.
 */
import { apply } from "#shared/helpers/state-patch/index.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { endOfBeats, stepsOf, type Beat } from "../../answers/Beat.ts"
import { firstPeople } from "../../people/People.ts"
import { folderOf } from "../projects/CodeProjects.ts"
import { codeProjectIds, firstProjectsOf } from "../projects/firstProjects.ts"
import type { WholeSession } from "../sessions/CodeSessions.ts"
import { SessionTimeline } from "../sessions/SessionTimeline.ts"
import { newSession, type StoredSession } from "../sessions/StoredSession.ts"
import { makeArtifact } from "../turns/makeArtifact.ts"
import { emptyState, makeAnswer, makeQuestion } from "../turns/makeMessages.ts"
import { nextTimeOf } from "../turns/nextTimeOf.ts"
import { TurnWriter } from "../turns/TurnWriter.ts"
import { coldRoom } from "./coldRoom.ts"
import type { FirstSession, FirstTurn } from "./FirstSession.ts"
import { marketStall } from "./marketStall.ts"
import { others } from "./others.ts"
import { webShop } from "./webShop.ts"

const dayMs = 24 * 60 * 60 * 1000
/**
 * Counted from question to question, so the length of an answer doesn't move the next turn.
 */
const betweenTurnsMs = 20 * 60 * 1000
/** The machine of a session that rests for so long is put away. */
const completedAfterMs = 2 * dayMs

/**
 * The place in this list becomes part of the id, so a new or moved entry changes the ids of those
 * behind it. `startedBy` finds its session here by title: it has to match exactly, and of two
 * equal titles the first wins.
 */
const all: readonly FirstSession[] = [...webShop, ...coldRoom, ...marketStall, ...others]

/**
 * Helper 0 is the session itself, and its helpers count from 1. `idOf(12, 1)` gives
 * `5e55104e-0000-4000-8001-000000000012`. The padding keeps the shape of a UUID as long as there
 * are fewer than 1000 helpers.
 */
const idOf = (index: number, helper = 0): string =>
  `5e55104e-0000-4000-8${String(helper).padStart(3, "0")}-${String(index).padStart(12, "0")}`

/** Only the person who is there first has sessions from the beginning: two weeks of work. */
export const firstSessionsOf =
  (personId: string) =>
  (now: number): readonly WholeSession[] =>
    personId === firstPeople[0].id ? all.flatMap((first, index) => make(first, index, now)) : []

/**
 * Gives the session first and then one more for each helper, which is why the caller uses
 * `flatMap`. A script needs at least one turn, since the last one is taken without a check.
 */
function make(first: FirstSession, index: number, now: number): WholeSession[] {
  const { title, turns, helpers = [], pullRequest, loop, startedBy } = first
  const id = idOf(index)
  const projectId = codeProjectIds[first.project]
  // Searches the projects of all first people, not just those of the person who gets the sessions.
  // If none has this id, `project` stays undefined, and the session gets no `cwd` and no
  // repository to fall back on. The inner `id` is the project's and hides the session's.
  const project = firstPeople
    .flatMap((person) => firstProjectsOf(person.id))
    .find(({ id }) => id === projectId)
  // Rounded because fractions of a day seldom give whole milliseconds. This is when the newest
  // turn begins, not the session.
  const startedAt = Math.round(now - first.daysAgo * dayMs)
  const delegate = (turn: TurnWriter): TurnWriter => {
    for (const [place, helper] of helpers.entries()) {
      // Has to be the same id that the helper's own session gets at the end of `make`, or the turn
      // would point to a session that doesn't exist.
      turn.delegate({ ...helper, sessionId: idOf(index, place + 1) })
    }
    return turn
  }
  const [prompt, work] = turns.at(-1)!
  // Only the newest turn hands out work, and does so before its own scripted steps. Without
  // helpers the loop does nothing and the turn is played as written.
  const newest: FirstTurn = [prompt, (turn) => work(delegate(turn))]
  const played = play(id, [...turns.slice(0, -1), newest], startedAt)
  const { restsAt, rest } = played
  // Only an idle session is put away; any other `rest` stays as it is. One that came to rest 2.7
  // days ago is completed, one from 1.8 days ago is not. While the newest turn still runs,
  // `restsAt` lies ahead of `now`, the difference is negative, and the session stays open.
  const isCompleted = rest === "idle" && now - restsAt > completedAfterMs
  // `newSession` gets the time of the first turn: with two turns that is 20 minutes before
  // `startedAt`. Its result is spread first so that the fields below win over its defaults. An
  // unseen session has `seenAt` 0, which is earlier than any `restsAt` here. The next time of a
  // loop is reckoned from `now` and not from `startedAt`, so that it isn't a date from days ago.
  const session: StoredSession = {
    ...newSession({ id, projectId, now: startedAt - (turns.length - 1) * betweenTurnsMs }),
    title,
    ...(project && { cwd: folderOf(project) }),
    startedAt,
    restsAt,
    rest: isCompleted ? "completed" : rest,
    seenAt: first.isUnseen ? 0 : now,
    pinnedAt: first.isPinned ? startedAt : null,
    isArchived: first.isArchived ?? false,
    ...(first.task && { task: first.task }),
    ...(first.isReadOnly && { readOnlyReason: "other_owner" }),
    ...(startedBy && {
      startedBySessionId: idOf(all.findIndex(({ title }) => title === startedBy))
    }),
    loops: loop
      ? [
          {
            id: `${id}-loop`,
            ...loop,
            intervalSeconds: null,
            nextFireAt: nextTimeOf({ ...loop, intervalSeconds: null }, now)
          }
        ]
      : []
  }
  const repository = pullRequest?.repository ?? project?.repositories[0]
  // An artifact needs both a pull request and a repository with a `repoUrl`; otherwise the list is
  // empty. It gets `restsAt`, the end of the newest turn, rather than its beginning.
  const artifacts =
    pullRequest && repository && "repoUrl" in repository
      ? [makeArtifact(id, repository, pullRequest, restsAt)]
      : []
  return [
    { session, timeline: played.timeline, artifacts },
    ...helpers.map((helper, place) => {
      // Helpers work one after another, so each starts when those before it are through. With 4
      // and 55 minutes, the first starts at 0 and the second at 240,000 ms after `startedAt`.
      const before = helpers.slice(0, place).reduce((sum, { takesMs }) => sum + takesMs, 0)
      return makeHelper(session, idOf(index, place + 1), helper, startedAt + before)
    })
  ]
}

/**
 * Plays a helper as a session of one turn: the task is the prompt, and what it found is said after
 * `takesMs`. Project and `seenAt` come from the parent, so the helpers of an unseen session are
 * unseen as well. Helpers have no helpers of their own here, and so the parent is also the root.
 */
function makeHelper(
  parent: StoredSession,
  id: string,
  { agent, task, takesMs, found }: NonNullable<FirstSession["helpers"]>[number],
  startedAt: number
): WholeSession {
  const turn: FirstTurn = [task, (turn) => turn.wait(takesMs).say(found)]
  const { timeline, restsAt, rest } = play(id, [turn], startedAt)
  const { id: parentSessionId, projectId, seenAt } = parent
  const session: StoredSession = {
    ...newSession({ id, projectId, now: startedAt }),
    title: task,
    agentName: agent,
    restsAt,
    rest,
    seenAt,
    lineage: {
      relation: "subagent",
      parentSessionId,
      rootSessionId: parentSessionId,
      agentPath: agent
    }
  }
  return { session, timeline }
}

/** The newest turn begins at that time, and follows the clock. */
function play(sessionId: string, turns: readonly FirstTurn[], startedAt: number) {
  let state = emptyState
  let beats: readonly Beat[] = []
  let rest: StoredSession["rest"] = "idle"
  for (const [index, [prompt, work]] of turns.entries()) {
    // Brings in the answer of the turn before, all at once; in the first round there is nothing to
    // apply. The beats of the last turn never get here, and that's how they stay left over for the
    // timeline.
    state = apply(state, patchesOf(beats))
    // With two turns, the first is asked 20 minutes before `startedAt` and the second exactly
    // then.
    const at = startedAt - (turns.length - 1 - index) * betweenTurnsMs
    const asked = { contentChunks: [{ type: "text" as const, text: prompt }] }
    const question = makeQuestion(state, sessionId, asked, at)
    // The empty answer has to be among the messages before the writer gets them, since the
    // script's steps are written for a turn that is already running.
    state = {
      ...state,
      status: "running",
      activeTurn: { id: question.turnId!, queueItemId: null, pendingSteerMessageIds: [] },
      messages: [...state.messages, question, makeAnswer(question, at)]
    } satisfies CodeSessionState
    const writer = work(new TurnWriter(state.messages, at))
    beats = writer.finish()
    rest = writer.rest
  }
  // The state holds the newest question with its answer still to come, and the beats count from
  // `startedAt`. So `restsAt` can lie in the future, for a turn that began minutes ago and takes
  // longer.
  const timeline = SessionTimeline.begin(state, { startedAt, beats })
  return { timeline, rest, restsAt: startedAt + endOfBeats(beats) }
}

/**
 * Drops the timing and keeps the changes in their order; steps without patches are passed over.
 */
const patchesOf = (beats: readonly Beat[]) =>
  [...stepsOf(beats)].flatMap((step) => ("patches" in step ? step.patches : []))
