/*
 * Answers the requests about sessions: opening and closing them, changing their records and
 * cutting their history. A session is worked on as a live object where there is one, and record
 * changes fall back to the store. Requests with an idempotency key go through `runtime.answers`,
 * so that a repeat gets the earlier result and doesn't do the work twice. What can't run beside a
 * turn calls `assertIdle` first.
 */
import { existsSync } from "node:fs"
import { join } from "node:path"
import type { sessionMethods } from "#shared/desktop/agent-runtime/changes.ts"
import type { CheckpointEntry } from "#shared/desktop/agent-runtime/entries.ts"
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import type { AppServerSession } from "#shared/desktop/agent-runtime/sessions.ts"
import type { AgentConfig } from "#shared/desktop/agent-runtime/settings.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import type { Channel } from "../connection/Channel.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import { approvalPolicies } from "../home/Settings.ts"
import { createWorktree } from "../machine/worktrees.ts"
import { compact, rewind, summarizePart } from "../sessions/cutHistory.ts"
import { forkSession } from "../sessions/forkSession.ts"
import type { LiveSession } from "../sessions/LiveSession.ts"
import { archiveSession, deleteSession } from "../sessions/removeSession.ts"
import type { Runtime } from "../sessions/Runtime.ts"
import { messageFromUser } from "../sessions/userInput.ts"
import type { SessionDetails } from "../store/SessionStore.ts"
import type { ApprovalPolicy } from "../tools/TurnHost.ts"
import type { HandlersOf } from "./Handlers.ts"

export const sessionHandlers: HandlersOf<typeof sessionMethods> = {
  "session/start": (params, runtime, channel) => {
    const key = `session/start ${params.idempotencyKey}`
    return runtime.answers.together(key, async () => {
      // The answer kept under this key is the session's id. It counts only while that session is
      // live or stored; otherwise the repeat starts a new one.
      const known = runtime.answers.read(key)
      const session =
        typeof known === "string" && (runtime.sessions.find(known) ?? runtime.store.read(known))
          ? openSession(runtime, known, channel)
          : await startSession(runtime, params, key)
      // A session from `startSession` has no channel yet. For one from `openSession` this adds
      // nothing new.
      session.channels.add(channel)
      return { state: session.readState(params.historyLimit) }
    })
  },
  "session/resume": ({ sessionId, agentConfig, historyLimit, trigger }, runtime, channel) => {
    const session = openSession(runtime, sessionId, channel)
    // Roots and trust are taken anew from the request, and trust that isn't mentioned becomes
    // false. Only the approval policy falls back to the session's old details.
    session.change({}, readAgentConfig(runtime, agentConfig, session.details))
    runtime.journal.note(`opened ${session.conversation} for "${trigger}"`)
    // Whoever wants to stop the last turn doesn't want it to begin anew before.
    if (trigger !== "cancel" && trigger !== "interrupt") session.continueLeftTurn()
    return { state: session.readState(historyLimit) }
  },
  "session/stop": async ({ sessionId }, { sessions }, channel) => {
    const session = sessions.find(sessionId)
    session?.channels.delete(channel)
    // The session closes when its last channel leaves, unless it has a parent. For an id that
    // isn't live, the size is undefined and nothing happens.
    if (session?.channels.size === 0 && !session.parent) await sessions.close(session)
  },
  "session/fork": ({ sessionId, idempotencyKey, entryId }, runtime) =>
    runtime.answers.once(`session/fork ${idempotencyKey}`, () => ({
      sessionId: forkSession(runtime, sessionId, entryId)
    })),
  "session/archive": async ({ sessionId, archived, requireIdle = false }, runtime) => ({
    startedSessions: { archived: await archiveSession(runtime, sessionId, archived, requireIdle) }
  }),
  "session/delete": ({ sessionId }, runtime) => deleteSession(runtime, sessionId),

  "session/pin": ({ sessionId, pinned }, runtime) =>
    changeRecord(runtime, sessionId, { pinnedAt: pinned ? Date.now() : null }),
  "session/rename": ({ sessionId, title }, runtime) => changeRecord(runtime, sessionId, { title }),
  "session/relocate": ({ sessionId, cwd }, runtime) => {
    if (!existsSync(cwd)) throw new RequestFailed("invalid_params", `There is no folder ${cwd}`)
    changeRecord(runtime, sessionId, { cwd })
  },
  "session/moveToProject": ({ sessionId, project }, runtime) =>
    changeRecord(runtime, sessionId, { project }),
  "session/markSeen": ({ sessionId }, runtime) =>
    changeRecord(runtime, sessionId, { isUnseen: false }),
  "session/markUnseen": ({ sessionId }, runtime) =>
    changeRecord(runtime, sessionId, { isUnseen: true }),

  "session/approvalPolicy/update": ({ sessionId, approvalPolicy }, { sessions }) => {
    const session = sessions.require(sessionId)
    session.change({}, { approvalPolicy: readApprovalPolicy(approvalPolicy) })
    const { activeApprovalPolicy, approvalPolicies: all } = session.describeRuntime()
    return { runtime: { activeApprovalPolicy, approvalPolicies: all } }
  },
  "config/model/write": ({ sessionId, modelAlias, reasoningEffort }, { sessions }) => {
    const session = sessions.require(sessionId)
    assertIdle(session)
    const { models, activeModel } = session.describeRuntime().config
    // Without an alias the active model stays, so a request can change the effort alone. The
    // effort is checked against the model chosen here, not the one before.
    const model = models.find(({ alias }) => alias === (modelAlias ?? activeModel.alias))
    if (!model) throw new RequestFailed("invalid_params", `No model is called "${modelAlias}"`)
    if (reasoningEffort !== undefined && !model.thinking_levels.includes(reasoningEffort)) {
      throw new RequestFailed(
        "invalid_params",
        `${model.displayName} can't think "${reasoningEffort}"`
      )
    }
    // An effort that wasn't given is left out, so the stored one isn't overwritten with undefined.
    session.change(
      {},
      { modelAlias: model.alias, ...(reasoningEffort !== undefined && { reasoningEffort }) }
    )
    return { accepted: true, runtime: session.describeRuntime() }
  },

  "session/compact": ({ sessionId, extraInstructions }, { sessions }) => {
    const session = sessions.require(sessionId)
    assertIdle(session)
    if (!session.history.lastTurn()) {
      throw new RequestFailed("compaction_failed", "Nothing was said yet")
    }
    compact(session, extraInstructions)
    return { state: session.readState(HISTORY_LIMIT) }
  },
  "session/summarize": ({ sessionId, idempotencyKey, entryId, scope }, { sessions, answers }) => {
    const session = sessions.require(sessionId)
    // The idle check sits inside `once`, so a repeat gets its checkpoint even while a turn is
    // running.
    const { checkpoint } = answers.once(`session/summarize ${idempotencyKey}`, () => {
      assertIdle(session)
      return { checkpoint: summarizePart(session, entryId, scope) }
    })
    return { state: session.readState(HISTORY_LIMIT), checkpoint }
  },
  "session/rewind": (params, { sessions, answers }) => {
    const session = sessions.require(params.sessionId)
    const key = `session/rewind ${params.idempotencyKey}`
    // Stopping processes has to be awaited, which the plain callback of `once` can't do, so both
    // steps are held together under the key out here.
    return answers.together(key, async () => {
      const known = answers.read(key)
      // On a repeat, the turn that the first request began may be at work. Checking or stopping
      // anything again would refuse the repeat or end that turn's own commands.
      if (!known) {
        assertIdle(session)
        await stopProcessesSince(session, params)
      }
      // A repeat answers with this state. The first time, the callback replaces it with the one
      // after the cut and before the new turn, whose id is told separately.
      let state = session.readState(HISTORY_LIMIT)
      const answer = answers.once<{
        readonly checkpoint: CheckpointEntry
        readonly turn: { readonly id: string }
      }>(key, () => {
        // The history is cut before the turn begins, so the new message follows what is left of
        // it.
        const checkpoint = rewind(session, params.entryId)
        state = session.readState(HISTORY_LIMIT)
        return { checkpoint, turn: { id: session.beginTurn(messageFromUser(session, params)).id } }
      })
      return { state, ...answer }
    })
  }
}

/** For answers whose request names no limit. */
const HISTORY_LIMIT = 100

function openSession(runtime: Runtime, sessionId: string, channel: Channel): LiveSession {
  const session = runtime.sessions.open(sessionId)
  session.channels.add(channel)
  session.loops.start()
  return session
}

async function startSession(
  runtime: Runtime,
  { agentConfig, project, title, startedBySessionId, ephemeral = false }: ParamsOf<"session/start">,
  key: string
): Promise<LiveSession> {
  // The settings are read before a folder is made, so if that throws, no worktree is left behind.
  const details = readAgentConfig(runtime, agentConfig)
  const cwd = await chooseFolder(runtime, agentConfig)
  // Making a worktree is awaited beforehand, as this callback runs without a pause. Session and
  // answer are written together, so a repeat can't miss a session that was made.
  return runtime.database.atOnce(() => {
    const session = runtime.sessions.create(
      {
        ...(cwd !== undefined && { cwd }),
        ...(project && { project }),
        ...(title !== undefined && { title }),
        ...(startedBySessionId !== undefined && { startedBySessionId })
      },
      details,
      { isKept: !ephemeral }
    )
    // The answer is kept just as long as the session: neither is for an ephemeral one.
    runtime.answers.write(key, session.record.id, !ephemeral)
    return session
  })
}

/** The folder itself, or a new worktree of its repository. */
async function chooseFolder(
  { home }: Runtime,
  { cwd, worktree }: AgentConfig
): Promise<string | undefined> {
  // Without a folder there is no worktree either, even if one was asked for.
  if (cwd === undefined) return undefined
  if (!existsSync(cwd)) throw new RequestFailed("invalid_params", `There is no folder ${cwd}`)
  if (!worktree) return cwd
  try {
    return await createWorktree(join(home, "worktrees"), cwd, worktree.prompt)
  } catch (error) {
    const reason = messageOf(error)
    throw new RequestFailed("invalid_params", `No worktree could be made: ${reason}`)
  }
}

function readAgentConfig(
  runtime: Runtime,
  { cwd, workspaceRoots, accessRoots = [], approvalPolicy, trustWorkspace }: AgentConfig,
  old?: SessionDetails
): Partial<SessionDetails> {
  // The folder's own settings are read only when the workspace is trusted; otherwise no folder is
  // handed over.
  const { settings } = runtime.settings.read(trustWorkspace ? cwd : undefined)
  return {
    workspaceRoots,
    accessRoots,
    isTrusted: trustWorkspace ?? false,
    approvalPolicy:
      approvalPolicy === undefined
        ? (old?.approvalPolicy ?? settings.default_approval_policy)
        : readApprovalPolicy(approvalPolicy)
  }
}

/**
 * Finding the name in the known list turns a free string into a policy without a cast, and unknown
 * names are refused.
 */
function readApprovalPolicy(name: string): ApprovalPolicy {
  const policy = approvalPolicies.find((known) => known === name)
  if (policy) return policy
  throw new RequestFailed("invalid_params", `No approval policy is called "${name}"`)
}

function assertIdle({ record }: LiveSession): void {
  if (record.status.activeTurnId !== undefined)
    throw new RequestFailed("conflict", "The agent is at work")
}

function changeRecord(
  runtime: Runtime,
  sessionId: string,
  changes: Partial<AppServerSession>
): void {
  // A live session holds its own record, so the change has to go through it. For a stored one, the
  // store is changed and the news is sent from here.
  const live = runtime.sessions.find(sessionId)
  if (live) live.change(changes)
  else {
    const { store } = runtime
    const { record } = store.change(sessionId, changes) ?? store.require(sessionId)
    runtime.tellStored(record.id, "changed")
  }
}

/** What was started after a message belongs to what is taken back with it. */
async function stopProcessesSince(
  { history, backgroundProcesses }: LiveSession,
  { entryId, stopBackgroundProcesses }: ParamsOf<"session/rewind">
): Promise<void> {
  // An entry that can't be found counts as time 0, so every running command is included. With an
  // entry from 1000, commands started at 1000 and 1200 are, and one from 900 isn't.
  const since = history.readEntry(entryId)?.createdAt ?? 0
  const running = [...backgroundProcesses.values()].filter(
    (process) => process.startedAt >= since && process.status().status === "running"
  )
  // Nothing is stopped without consent. The refusal lists the commands, and the request can come
  // again with the flag set.
  if (running.length > 0 && !stopBackgroundProcesses) {
    throw new RequestFailed("conflict", "Commands that were started since still run", {
      reason: "background_processes_running",
      commands: running.map(({ command }) => command)
    })
  }
  await Promise.all(running.map((process) => process.stop()))
}
