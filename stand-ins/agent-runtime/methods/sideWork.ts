/*
 * Answers requests about what goes on beside a session's turns: loops, goals, background
 * processes, MCP servers, artifacts and subscriptions. Loops, goals and processes are reached
 * through the live sessions, while artifacts and subscriptions are read from the database by way
 * of the session's conversation. An artifact and its subscription lie in one stored record, so a
 * handler that changes one half spreads the record and writes it back with the other half as it
 * was. Changes to artifacts by an action and to subscriptions are written first and then told to
 * the session's followers.
 */
import { createHash } from "node:crypto"
import { existsSync } from "node:fs"
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import type {
  AppServerSubscription,
  sideWorkMethods
} from "#shared/desktop/agent-runtime/sideWork.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import { listWorktrees } from "../machine/worktrees.ts"
import { readArtifacts, requireArtifact, writeArtifact } from "../sessions/artifacts.ts"
import { setGoal } from "../sessions/goals.ts"
import type { Runtime } from "../sessions/Runtime.ts"
import type { HandlersOf } from "./Handlers.ts"
import { pluginsOf } from "./skills.ts"

/**
 * For `loops/update`, a field the request leaves out is also left out of the change, rather than
 * handed on as undefined. A request with only `cron` therefore gives `change` an object with that
 * one key.
 */
export const sideWorkHandlers: HandlersOf<typeof sideWorkMethods> = {
  "loops/create": ({ sessionId, prompt, intervalSeconds, cron }, { sessions }) => ({
    loop: sessions.require(sessionId).loops.add({ prompt, intervalSeconds, cron })
  }),
  "loops/update": ({ sessionId, loopId, prompt, intervalSeconds, cron }, { sessions }) => ({
    loop: sessions.require(sessionId).loops.change(loopId, {
      ...(prompt !== undefined && { prompt }),
      ...(intervalSeconds !== undefined && { intervalSeconds }),
      ...(cron !== undefined && { cron })
    })
  }),
  "loops/delete": ({ sessionId, loopId }, { sessions }) => ({
    loop: sessions.require(sessionId).loops.remove(loopId)
  }),

  "goals/set": (params, { sessions, answers }) => {
    const session = sessions.require(params.sessionId)
    return answers.once(`goals/set ${params.idempotencyKey}`, () => {
      const { goal } = session.record
      const { expectedGoalId, expectedRevision, replace = false } = params
      // An expectation the caller leaves out isn't checked. Without a goal, `goal?.revision` is
      // undefined, so a caller that expects revision 3 is refused both when the goal is at 4 and
      // when there is none.
      const isChanged =
        (expectedGoalId !== undefined && expectedGoalId !== goal?.goalId) ||
        (expectedRevision !== undefined && expectedRevision !== goal?.revision)
      // An unfinished goal may only be changed by a caller that names its id. `replace` doesn't
      // lift this, and neither does `expectedRevision` alone.
      const isInTheWay = goal && goal.status !== "complete" && expectedGoalId === undefined
      if (isChanged || isInTheWay) throw new RequestFailed("conflict", "The goal has changed")
      // With no goal yet, the last argument is true whatever the request says. Otherwise it is the
      // caller's `replace`, which is false when left out.
      const set = setGoal(session, params, replace || !goal)
      // Reset before `goOn`, so that call already finds the count at zero.
      session.turnsAlone = 0
      session.goOn()
      return { goal: set }
    })
  },
  "goals/clear": ({ sessionId, idempotencyKey, expectedGoalId }, { sessions, answers }) => {
    const session = sessions.require(sessionId)
    answers.once(`goals/clear ${idempotencyKey}`, () => {
      // The comparison is strict both ways: an id is refused when there is no goal, and a request
      // without an id passes only when there is none.
      if (session.record.goal?.goalId !== expectedGoalId) {
        throw new RequestFailed("conflict", "The goal has changed")
      }
      session.change({ goal: undefined })
      return {}
    })
  },

  "session/backgroundProcess/readOutput": async (params, { sessions }) => {
    const { sessionId, processId, ...page } = params
    // A session that isn't found and a process that isn't found get the same answer,
    // "unavailable", instead of an error.
    const process = sessions.find(sessionId)?.backgroundProcesses.get(processId)
    return process ? process.readOutput(page) : { availability: "unavailable", processId }
  },
  "session/backgroundProcess/stop": async ({ sessionId, processId }, { sessions }) => {
    // A process that is no longer in the map is passed over, and the request still succeeds.
    // Otherwise the answer waits until `stop` has settled.
    await sessions.require(sessionId).backgroundProcesses.get(processId)?.stop()
  },

  "session/mcpApp/callTool": async (params, { sessions, mcpServers }) => {
    // Called for its check alone: the tool call itself doesn't use the session.
    sessions.require(params.sessionId)
    const input = (params.arguments ?? {}) as Readonly<Record<string, unknown>>
    return { result: await mcpServers.callTool(params.server, params.toolName, input) }
  },
  "session/mcpApp/readResource": async ({ sessionId, server, uri }, runtime) => {
    runtime.sessions.require(sessionId)
    const contents = await runtime.mcpServers.readResource(server, uri)
    // With no project folder given, only plugins from the home folder can be named as the source.
    const { plugins } = pluginsOf(runtime, undefined)
    // `Object.hasOwn` keeps a server called "toString" from matching what each object inherits.
    const plugin = plugins.find(({ mcpServers }) => Object.hasOwn(mcpServers, server))
    // Without `?? null`, a server missing from the settings would make `JSON.stringify` return
    // undefined, which `update` rejects. With it, the text "null" is hashed. Equal settings give
    // equal fingerprints as long as their keys come in the same order.
    const settings = JSON.stringify(runtime.settings.readHome().mcp_servers[server] ?? null)
    return {
      contents: [...contents],
      source: plugin
        ? { kind: "plugin", pluginName: plugin.name, pluginRoot: plugin.root }
        : {
            kind: "server",
            // The settings may hold a key: only their trace goes out.
            fingerprint: createHash("sha256").update(settings).digest("hex")
          }
    }
  },

  "artifacts/list": async ({ sessionId }, { store, database }) => {
    const { conversation, record } = store.require(sessionId)
    const { cwd } = record
    // Worktrees are an extra here: a missing folder or a failed listing gives an empty list, and
    // the artifacts still go out.
    const worktrees =
      cwd !== undefined && existsSync(cwd) ? await listWorktrees(cwd).catch(() => []) : []
    return {
      artifacts: readArtifacts(database, conversation)
        .filter(({ isDismissed }) => !isDismissed)
        .map(({ artifact }) => Object.assign(artifact, { sessionId })),
      worktrees: worktrees.map(({ path, branch }) => ({ cwd: path, branch }))
    }
  },
  "artifacts/markViewed": ({ sessionId, artifactIds }, { store, database }) => {
    const { conversation } = store.require(sessionId)
    for (const stored of readArtifacts(database, conversation)) {
      const { artifact } = stored
      // The first viewing counts: an artifact that has its time keeps it. Ids that match nothing
      // are ignored.
      if (!artifactIds.includes(artifact.id) || artifact.viewedAt) continue
      const viewed = { ...artifact, viewedAt: Date.now() }
      writeArtifact(database, conversation, { ...stored, artifact: viewed })
    }
  },
  "artifacts/runAction": ({ sessionId, artifactId, action }, runtime) => {
    const { store, database, sessions } = runtime
    const { conversation, record } = store.require(sessionId)
    const stored = requireArtifact(
      readArtifacts(database, conversation),
      ({ id }) => id === artifactId
    )
    const { details } = stored.artifact
    // Only an undefined flag is refused. A flag that is false passes, since it shows that the
    // setting exists and can be turned on.
    if (action.type === "setAutoMerge" && details?.["isAutoMergeEnabled"] === undefined) {
      throw new RequestFailed("invalid_request", "This repository doesn't merge by itself")
    }
    const isDismissed = action.type === "dismiss"
    const artifact = isDismissed
      ? stored.artifact
      : { ...stored.artifact, details: { ...details, isAutoMergeEnabled: action.enabled } }
    // A dismissed artifact stays in the database with its mark, and `artifacts/list` leaves it
    // out. The mark is written for both actions, so `setAutoMerge` stores false.
    writeArtifact(database, conversation, { ...stored, artifact, isDismissed })
    const kind = isDismissed ? ("deleted" as const) : ("updated" as const)
    const news = { sessionId: record.id, kind, artifact }
    const followers = sessions.find(sessionId)?.followers()
    runtime.announce("catalogue", "artifacts/updated", news, followers)
    return { artifact: { ...artifact, sessionId } }
  },
  // Nobody but the provider knows more, and the stand-in asks none.
  "artifacts/sync": ({ sessionId }, { store }) => void store.require(sessionId),

  "subscriptions/list": ({ sessionId }, runtime) => listSubscriptions(runtime, sessionId),
  "subscriptions/set": (params, runtime) => {
    const { store, database, sessions } = runtime
    const { conversation, record } = store.require(params.sessionId)
    const isWanted = ({ externalKey }: { readonly externalKey: string }) =>
      externalKey === params.externalKey
    const stored = requireArtifact(readArtifacts(database, conversation), isWanted)
    const subscription = changeSubscription(stored.subscription, params)
    writeArtifact(database, conversation, { ...stored, subscription })
    // Must come after the write, because `listSubscriptions` reads the database again and would
    // otherwise send the old state.
    const news = { sessionId: record.id, ...listSubscriptions(runtime, params.sessionId) }
    // When the session isn't live there are no followers, and the change is only stored.
    for (const channel of sessions.find(params.sessionId)?.followers() ?? []) {
      channel.notify("subscriptions/updated", news)
    }
    return { subscription }
  }
}

/**
 * Subscriptions of dismissed artifacts are listed too, as nothing is filtered here.
 */
function listSubscriptions({ store, database }: Runtime, sessionId: string) {
  const stored = readArtifacts(database, store.require(sessionId).conversation)
  return { available: true, subscriptions: stored.map(({ subscription }) => subscription) }
}

/**
 * Fields left out of the request stay as they were, since spreading false adds nothing. Turning a
 * paused subscription on makes it active and clears the reason for the pause. Turning it off
 * leaves `state` and `pauseReason` alone. A choice about archiving also records that it no longer
 * comes from the default.
 */
const changeSubscription = (
  subscription: AppServerSubscription,
  { enabled, archiveOnMerge }: ParamsOf<"subscriptions/set">
): AppServerSubscription => ({
  ...subscription,
  ...(enabled !== undefined && { enabled, enabledBy: "user" }),
  ...(enabled === true && { state: "active", pauseReason: null }),
  ...(archiveOnMerge !== undefined && { archiveOnMerge, archiveOnMergeByDefault: false })
})
