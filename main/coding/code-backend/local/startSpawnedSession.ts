/*
 * Starts a session at the request of another one and links the two. The asking session is read
 * first, and the chain of sessions behind it is searched for a bot. If there is one, confine
 * narrows the order before anything is created, and the new session is registered with the host
 * under the same bot, so that sessions it starts in turn are confined as well. Without a bot the
 * order is used as it was asked.
 */
import type { z } from "zod"
import type { appRequests } from "#shared/desktop/agent-runtime/appRequests.ts"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { AppServerCodeInputError } from "../../agent-runtime/index.ts"
import type { BotSession } from "./bots/BotSessions.ts"
import { chooseStricterPolicy } from "./bots/chooseStricterPolicy.ts"
import { readAppServerConfig } from "./creation/SessionSettings.ts"
import { findSession } from "./findSession.ts"
import type { LocalBackend } from "./LocalBackend.ts"

type Spawn = (typeof appRequests)["sessionSpawn/start"]
type Order = z.infer<Spawn["params"]>
type Backend = Pick<
  LocalBackend,
  "attachedSessions" | "catalogue" | "catalogueConnection" | "codeSessionId" | "creation" | "host"
> & { readonly projects: Pick<LocalBackend["projects"], "canonicalCwd"> }

/** An agent starts a session for its user: it stands in the list under the one that wanted it. */
export async function startSpawnedSession(
  backend: Backend,
  asked: Order
): Promise<z.infer<Spawn["result"]>> {
  const { catalogue, codeSessionId, creation, host } = backend
  const parent = await catalogue.readLocalSession(codeSessionId(asked.parentSessionId))
  const bot = await findBotSession(backend, parent.codeSessionId)
  const order = bot ? await confine(backend, bot, asked) : asked
  const { idempotencyKey, prompt, title, worktree, model, approvalPolicy } = order
  // Values that are null or undefined leave no key, and an empty config is left out of the request
  // altogether. A model "m" with no policy gives { model: "m" }.
  const config = {
    ...(model != null && { model }),
    ...(approvalPolicy != null && { approvalPolicy })
  }
  const session = await creation.create(
    {
      hostKind: "local",
      projectId: parent.projectId,
      idempotencyKey,
      content: [{ type: "text", text: prompt }],
      ...(title != null && { title }),
      ...(worktree && { worktree: { kind: "auto" as const, prompt } }),
      ...(Object.keys(config).length > 0 && { config }),
      startedBySessionId: parent.codeSessionId,
      ...(bot && { spawned: true })
    },
    order.cwd ?? undefined
  )
  // Added only if the host does not know the session yet, so an existing entry stays as it is.
  if (bot && !host.botSessions.get(session.id)) {
    const { botWorkflowId, threadId, folder } = bot
    host.botSessions.add({ sessionId: session.id, botWorkflowId, cardId: null, threadId, folder })
  }
  return { sessionId: session.id, ...(session.title !== undefined && { title: session.title }) }
}

/** The session of a bot for which this one works: itself, or one that has led to it. */
async function findBotSession(
  { catalogue, codeSessionId, host }: Backend,
  sessionId: string
): Promise<BotSession | undefined> {
  // Ends the walk if the links form a circle: a, b, then a again gives undefined.
  const seen = new Set<string>()
  for (let id = sessionId; !seen.has(id);) {
    const found = host.botSessions.get(id)
    if (found) return found
    seen.add(id)
    const { state } = await catalogue.readLocalSession(id)
    // The parent link goes before the one to the starter. If c was started by b, and b by the
    // bot's session a, the walk looks up c, b and a, and returns the entry of a.
    const before = state.session.parentSessionId ?? state.session.startedBySessionId
    if (before === undefined) return undefined
    id = codeSessionId(before)
  }
  return undefined
}

/** The user has allowed one folder, and nothing that asks less than the bot's own session. */
async function confine(backend: Backend, bot: BotSession, order: Order): Promise<Order> {
  // Without a cwd the session works in the bot's own folder. A given one is made canonical before
  // it is compared with that folder.
  const cwd = order.cwd == null ? bot.folder : await backend.projects.canonicalCwd(order.cwd)
  // A worktree is refused even when the cwd lies inside the folder.
  if (order.worktree || !isInsideFolder(bot.folder, cwd)) {
    throw new AppServerCodeInputError(`Sessions of this bot work in ${bot.folder} alone`)
  }
  const { connection, appServerSessionId } = await findSession(backend, bot.sessionId)
  // Read from the bot's session at this moment, so a policy changed since the bot began counts.
  const { activeApprovalPolicy } = await readAppServerConfig(connection, appServerSessionId)
  const approvalPolicy = chooseStricterPolicy(activeApprovalPolicy, order.approvalPolicy)
  // Both values come after the spread and so replace what was asked for.
  return { ...order, cwd, approvalPolicy }
}
