/*
 * Carries out what people do to their sessions: start, rename, pin, archive, move, stop and delete
 * them. Handlers that are told which project a session is in check that before they change
 * anything. A new session passes the checks of its project and its order, is put together from the
 * order and the defaults, and goes to `turns.create`. Creating, and deleting with a key, run
 * inside `sessions.once` under the request's idempotency key.
 */
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import type { CloudProject } from "#shared/service/code/projects.ts"
import type { CodeSession, NewSession } from "#shared/service/code/sessions.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"
import type { Handlers } from "../codeRouter.ts"
import type { Coding } from "../Coding.ts"
import { folderOf } from "../projects/CodeProjects.ts"
import { isGone } from "../projects/repositories.ts"
import { refusal } from "../refuse.ts"
import {
  isAtRest,
  newSession,
  toCodeSession,
  type StoredSession
} from "../sessions/StoredSession.ts"
import { textOf } from "../turns/makeMessages.ts"
import { firstWords } from "../turns/tasks.ts"
import { machineStartMs } from "../turns/Turns.ts"
import { checkoutsOf } from "./checkouts.ts"
import { findModel } from "./sessionConfig.ts"

type SessionChanges = Pick<
  Handlers<"sessions">,
  | "create"
  | "update"
  | "setPinned"
  | "setArchived"
  | "setSeen"
  | "moveToProject"
  | "listCheckouts"
  | "relocate"
  | "cancel"
  | "delete"
>

/** So many sessions of one person can work at once. */
const mostAtWork = 20
/** In the name of a file that is refused. */
const unsafeName = "unsafe"

/** So long after it began a session has a title. */
const titleMs = 4000

export function sessionChanges(coding: Coding): SessionChanges {
  const { account, files, now, projects, sessions, timesLonger, turns } = coding
  const show = (session: StoredSession): CodeSession => toCodeSession(session, now())

  /** A page that has missed a move changes nothing. */
  const findIn = (projectId: string, id: string): StoredSession => {
    const session = sessions.find(id)
    if (session.projectId === projectId) return session
    throw new TRPCError({ code: "NOT_FOUND", message: "The session is in another project now." })
  }

  const checkOrder = ({ content }: NewSession): void => {
    // Attached files are looked up by id in the person's own storage and judged by their stored
    // name. An id without a file there doesn't count as unsafe.
    const isUnsafe = content.some(
      (part) =>
        part.type === "resource_id" &&
        files.find(`/${account.person.id}/${part.id}`)?.name.includes(unsafeName)
    )
    if (isUnsafe) throw refusal("BAD_REQUEST", "attachment_blocked", "A file is not safe.")
    // A session is at work while its `restsAt` lies after now, whatever project it is in. With 19
    // at work another may start; with 20 it is refused, and the quota goes along in the cause.
    if (sessions.all().filter(({ restsAt }) => restsAt > now()).length < mostAtWork) return
    const rateLimit = { reason: { kind: "user_concurrent_limit" }, quota: mostAtWork }
    const message = "Too many sessions are at work."
    throw new TRPCError({
      code: "TOO_MANY_REQUESTS",
      message,
      cause: new RefusalDetails({ rateLimit })
    })
  }

  const create = (wanted: NewSession): string => {
    const { content, projectId, title = null, config, goal, worktree: _, ...order } = wanted
    const project = projects.find(projectId)
    // These checks and `findModel` throw before `turns.create` is reached, so an order that they
    // refuse leaves no session behind.
    checkProject(project)
    checkOrder(wanted)
    const createdAt = now()
    const id = randomUUID()
    const { id: modelId, reasoningEfforts } = findModel(config?.model)
    const effort = config?.reasoningEffort
    // The defaults of `newSession` come first, so that the fields below replace them. `foundTitle`
    // is dated ahead: with a factor of 2 it counts from 8000 ms after the start. An effort that
    // the model doesn't offer becomes "medium", for example "low" with the model "thorough". The
    // last two keys are left out, not set to undefined, when the order lacks them.
    const session: StoredSession = {
      ...newSession({ id, projectId, now: createdAt }),
      title,
      foundTitle: {
        text: firstWords(textOf({ contentChunks: content })) || "Something with files",
        at: createdAt + titleMs * timesLonger()
      },
      readyAt: createdAt + machineStartMs * timesLonger(),
      cwd: folderOf(project),
      idempotencyKey: order.idempotencyKey,
      modelId,
      reasoningEffort: effort && reasoningEfforts.includes(effort) ? effort : "medium",
      approvalPolicy: config?.approvalPolicy ?? "auto",
      ...(order.agentName !== undefined && { agentName: order.agentName }),
      ...(order.startedBySessionId !== undefined && {
        startedBySessionId: order.startedBySessionId
      })
    }
    turns.create(session, wanted, goal)
    return id
  }

  return {
    create(wanted) {
      if (wanted.hostKind !== "cloud-sandbox") {
        const message = `Unsupported cloud session host: ${wanted.hostKind}`
        throw new TRPCError({ code: "BAD_REQUEST", message })
      }
      // The callback gives back an id, and the session is read from the store afterwards, so the
      // answer shows its present state. The prefix keeps a key used for creating apart from the
      // same key used for deleting.
      const id = sessions.once(`create/${wanted.idempotencyKey}`, () => create(wanted))
      return show(sessions.find(id))
    },
    update({ id, projectId, title }) {
      findIn(projectId, id)
      return show(sessions.change(id, { title }))
    },
    // `null` means not pinned, and `listStarted` relies on that.
    setPinned: ({ id, pinned }) => show(sessions.change(id, { pinnedAt: pinned ? now() : null })),
    setArchived({ id, projectId, archived: isArchived }) {
      findIn(projectId, id)
      const changed = sessions.change(id, { isArchived })
      if (!isArchived) return show(changed)
      // A started session that is still at work stays out of the archive. What it has started in
      // turn stays too, unless another path leads there, because the search can't pass through it.
      const atRest = sessions.all().filter((session) => isAtRest(session, now()))
      const archived = listStarted(atRest, id, projectId)
      for (const started of archived) sessions.change(started, { isArchived })
      return { ...show(changed), startedSessions: { archived } }
    },
    setSeen: ({ id, seen }) => show(sessions.change(id, { seenAt: seen ? now() : 0 })),
    moveToProject({ id, projectId }) {
      const project = projects.find(projectId)
      checkProject(project)
      // Here `projectId` is where the session goes, so it can't be checked against where it is.
      // The folder changes in the same step, as the old one belongs to the old project.
      return show(sessions.change(id, { projectId, cwd: folderOf(project) }))
    },
    listCheckouts({ id, projectId }) {
      findIn(projectId, id)
      return { checkouts: checkoutsOf(coding, id) }
    },
    relocate({ id, projectId, cwd }) {
      findIn(projectId, id)
      // The folder must match exactly: for a project with that repository "/workspace/web-shop" is
      // taken, while "/workspace/web-shop/src" is refused.
      if (checkoutsOf(coding, id).some((checkout) => checkout.cwd === cwd)) {
        return show(sessions.change(id, { cwd }))
      }
      throw new TRPCError({ code: "BAD_REQUEST", message: `The project has no folder ${cwd}` })
    },
    cancel({ id, projectId }) {
      findIn(projectId, id)
      return show(turns.interrupt(id))
    },
    delete({ id, projectId, idempotencyKey }) {
      const remove = (): void => {
        findIn(projectId, id)
        // Subagents are sessions of their own and would stay behind without their parent. They are
        // gathered before the first removal, and the parent goes last.
        const helpers = sessions.all().filter(({ lineage }) => lineage?.parentSessionId === id)
        for (const session of [...helpers, { id }]) sessions.remove(session.id)
      }
      if (idempotencyKey === undefined) remove()
      else sessions.once(`delete/${idempotencyKey}`, remove)
    }
  }
}

/** Those that the session has started, and what those have started: unless somebody has pinned them. */
function listStarted(sessions: readonly StoredSession[], starterId: string, projectId: string) {
  const found = new Set<string>([starterId])
  // A loop over a Set also visits what is added on the way, and a Set takes nothing twice. So this
  // follows the chain to its end, and stops even if sessions name each other in a circle. If A
  // started B and B started C, it visits A, B and C; if B is pinned, neither B nor C is found
  // through A.
  for (const id of found) {
    for (const session of sessions) {
      const { startedBySessionId, pinnedAt, isArchived } = session
      const isWith = startedBySessionId === id && session.projectId === projectId
      if (isWith && pinnedAt === null && !isArchived) found.add(session.id)
    }
  }
  // The starter was there to begin the search; `setArchived` has already changed it.
  found.delete(starterId)
  return [...found]
}

/** Refuses one that no session can work in. */
function checkProject({ isReadOnly, repositories }: CloudProject): void {
  if (isReadOnly) {
    throw new TRPCError({ code: "FORBIDDEN", message: "This project can only be read." })
  }
  // One repository that is gone is enough to refuse the project. A project without repositories
  // passes.
  if (!repositories.some((repository) => "repoUrl" in repository && isGone(repository))) return
  const message = "The project's repository is gone, or nobody may read it any more."
  const details = { problem: "repository_not_found" }
  throw refusal("BAD_REQUEST", "repository_selection_invalid", message, details)
}
