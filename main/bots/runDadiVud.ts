/*
 * Keeps one loop of passes going for each bot of a user. The bots come from a list that is read
 * again every 30 seconds, joined with those that still have work on this machine; each name starts
 * a loop unless one is running. A loop that ends takes itself out of the map, so a later list can
 * start it anew. News of sessions goes to the loops in that map, and a new host also brings the
 * next list forward. One abort signal ends the requests, the pauses and the loops.
 */
import { getRetryAfterMs } from "#shared/helpers/retry/index.ts"
import { parseWorkflowExecutionId } from "#shared/records/bots/botIds.ts"
import { kivetRoutes } from "#shared/service/bots/kivets.ts"
import { BotPasses, type BotPassesOptions } from "./passes/BotPasses.ts"
import { pause } from "./pause.ts"

const LIST_KIVETS_EVERY_MS = 30_000
const RETRY_AFTER_FAILURE_MS = 10_000

export interface DadiVudOptions extends Omit<BotPassesOptions, "botId" | "nameOf"> {
  readonly onError: (what: string, error: unknown) => void
}

/** Follows a user's bots, and does their work on this machine, until the returned function is called. */
export function runDadiVud({ onError, ...work }: DadiVudOptions): () => void {
  const { client, computer, user } = work
  const end = new AbortController()
  const { signal } = end
  let listSoon = new AbortController()
  const following = new Map<string, BotPasses>()
  const names = new Map<string, string>()
  // Looked up at each call, so a changed name shows without a new BotPasses. Names are not
  // removed, so an archived bot keeps the last one listed.
  const nameOf = (botId: string): string => names.get(botId) ?? ""

  /** Never sooner than the service has said. */
  const waitAfter = (error: unknown, ms: number): Promise<void> =>
    pause(Math.max(ms, getRetryAfterMs(error) ?? 0), signal)

  async function follow(botId: string): Promise<void> {
    // Every list names the same bots again, and one with work here can stand in it twice. No await
    // lies between this check and the set below, so a bot can't get two loops.
    if (following.has(botId)) return
    const passes = new BotPasses({ ...work, botId, nameOf })
    following.set(botId, passes)
    while (!signal.aborted) {
      try {
        // Anything but "continue" ends the loop, though not for good: the next list that has the
        // bot starts it with fresh BotPasses.
        if ((await passes.run(signal)) !== "continue") break
      } catch (error) {
        // Stopping makes an open request fail, which is not worth a report.
        if (signal.aborted) break
        onError(`Dadivud pass failed for the kivet ${botId}`, error)
        await waitAfter(error, RETRY_AFTER_FAILURE_MS)
      }
    }
    following.delete(botId)
  }

  /** An archived bot stands in no list, but its sessions may still be at work. */
  async function listWorkingHere(): Promise<readonly string[]> {
    const host = await computer.findHost()
    // Without a host there is nothing at work. Ids that can't be parsed, or that belong to another
    // user or workspace, drop out through the empty array.
    return [...(host?.activeBots ?? [])].flatMap((id) => {
      const bot = parseWorkflowExecutionId(id)
      const isOwn = bot?.userId === user.userId && bot.workspaceId === user.workspaceId
      return isOwn ? bot.botId : []
    })
  }

  async function followAll(): Promise<void> {
    while (!signal.aborted) {
      // An aborted controller stays aborted, so each round needs its own. It is made before the
      // request, so a host that turns up while the list is read still shortens the pause below.
      listSoon = new AbortController()
      try {
        const answer = await client.kivets.list.query(undefined, { signal })
        const { kivets } = kivetRoutes.list.output.parse(answer)
        for (const { botId, name } of kivets) names.set(botId, name)
        const listed = kivets.map(({ botId }) => botId)
        for (const botId of [...listed, ...(await listWorkingHere())]) void follow(botId)
        await pause(LIST_KIVETS_EVERY_MS, AbortSignal.any([signal, listSoon.signal]))
      } catch (error) {
        if (!signal.aborted) onError("The kivets could not be listed", error)
        // Listens to the stop alone: a new host does not cut short the time that the service has
        // asked for.
        await waitAfter(error, LIST_KIVETS_EVERY_MS)
      }
    }
  }

  const lookForNews = (sessionId?: string): void => {
    for (const passes of following.values()) {
      // Each bot has its own catch, so one whose sessions can't be read does not keep the others
      // from their news.
      passes.lookForNews(sessionId).catch((error: unknown) => {
        onError("The sessions of a kivet could not be read", error)
      })
    }
  }
  computer.follow(
    {
      onSession: lookForNews,
      onHost() {
        // Turns that were cut off go on with it, also those of bots that have gone meanwhile.
        listSoon.abort()
        lookForNews()
      }
    },
    signal
  )
  void followAll()
  return () => end.abort()
}
