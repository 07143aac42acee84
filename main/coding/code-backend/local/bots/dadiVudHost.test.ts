/*
 * Runs the host for bots against a backend on a made-up computer, with cards that the tests write
 * themselves. The first tests change one thing at a time in a card or an order and expect a
 * refusal. The later ones follow real sessions: begun once for a card, reported until the service
 * has heard, then ended with the bot or left to the user. Several steps depend on earlier ones
 * having been noted, as `readNews` and `noteHeard` change what the host says next.
 */
import { mkdirSync } from "node:fs"
import { join } from "node:path"
import { expect, it, vi } from "vitest"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { aBackend, aRequest } from "../fixtures/aBackend.ts"
import type { RunningAppServerCodeBackend } from "../RunningAppServerCodeBackend.ts"
import { startSpawnedSession } from "../startSpawnedSession.ts"
import { BotWorkDeclined, BotWorkWaits, readAllowedFolder, type BotCards } from "./BotCards.ts"

const LONG = { timeout: 20_000 }
const ada: AccountIdentity = { organizationId: "tidewater", userId: "ada", workspaceId: "home" }
const botWorkflowId = "dadivud--ada--home--oska"
const prompt = "Look around"

/**
 * A card that allows the work in `folder`. Together with `anOrder` for the same folder it passes
 * every check, so a test needs to name only what it changes.
 */
const aCard = (folder: string, change: object = {}): InboxItem => {
  const card: InboxItem = {
    inboxItemId: "card",
    createdAt: 0,
    kind: "approval",
    source: "code_local",
    status: "answered",
    decision: "allow",
    choices: [],
    clientId: "here",
    folder,
    prompt
  }
  return { ...card, ...change }
}

const anOrder = (path: string, change: object = {}) => ({
  botWorkflowId,
  idempotencyKey: "card",
  threadId: "thread",
  prompt,
  checkout: { kind: "directory", path },
  ...change
})

/** The chief has one card, and the service says what stands on it. */
const cardsOf = (card: InboxItem | null): BotCards => ({
  user: ada,
  clientId: "here",
  readCard: async ({ botId, inboxItemId }) =>
    botId === "oska" && inboxItemId === "card" ? card : null
})

async function aHost(card: object = {}) {
  const computer = aBackend()
  // Each call starts a backend on the same computer, so what was stored there is found again. The
  // cards are handed over anew each time, because the host holds them only in memory.
  const open = async () => {
    const backend = await computer.start()
    backend.dadiVudHost.readCardsFrom(cardsOf(aCard(computer.folder, card)))
    return backend
  }
  return { folder: computer.folder, open, backend: await open() }
}

const fail = () => Promise.reject(new Error("503"))

const countSessions = async (backend: RunningAppServerCodeBackend): Promise<number> => {
  const { items } = await backend.catalogue.storedSessions({ includeArchived: true, limit: 10 })
  return items.length
}

it.each([
  { when: "there is no card", card: null },
  { when: "nobody has answered", card: { status: "open", decision: null } },
  { when: "the user has declined", card: { decision: "deny" } },
  { when: "it allows something else", card: { source: "connector" } },
  { when: "it is for another machine", card: { clientId: "there" } },
  { when: "it names another folder", card: { folder: "/" } },
  { when: "it has another prompt", card: { prompt: `${prompt} and send it away` } },
  { when: "the order has another card", order: { idempotencyKey: "other" } },
  { when: "the order is another bot's", order: { botWorkflowId: "dadivud--ada--home--ledger" } },
  { when: "the bot is another person's", order: { botWorkflowId: "dadivud--bo--home--oska" } },
  { when: "it is another workspace's", order: { botWorkflowId: "dadivud--ada--shop--oska" } },
  { when: "it wants a copy elsewhere", order: { checkout: { kind: "new_worktree", path: "/" } } },
  { when: "it wants no folder", order: { checkout: null } }
])("allows nothing when $when", async ({ card, order }) => {
  // Rows that change only the order have no `card`, and get the valid one. Null stands for no card
  // at all.
  const cards = cardsOf(card === null ? null : aCard("/work", card))
  // The unchanged pair must pass first. Otherwise a row could be refused for some other reason
  // than the one it names.
  expect(await readAllowedFolder(cardsOf(aCard("/work")), anOrder("/work"))).toBe("/work")
  await expect(readAllowedFolder(cards, anOrder("/work", order))).rejects.toThrow(BotWorkDeclined)
})

it("begins nothing that wasn't allowed, and waits while nobody can tell", async () => {
  const { backend, folder } = await aHost({ decision: "deny" })
  const { dadiVudHost } = backend
  await expect(dadiVudHost.start(anOrder(folder))).rejects.toThrow(BotWorkDeclined)
  // A card that can't be read is no refusal: the order may come again later, hence the other
  // error.
  const stop = dadiVudHost.readCardsFrom({ ...cardsOf(null), readCard: fail })
  await expect(dadiVudHost.start(anOrder(folder))).rejects.toThrow(BotWorkWaits)
  // Taking these cards back leaves none. The denying ones from `aHost` were replaced and don't
  // return, so the host waits instead of declining.
  stop()
  await expect(dadiVudHost.start(anOrder(folder))).rejects.toThrow(BotWorkWaits)
  expect(await countSessions(backend)).toBe(0)
})

it("begins one session for a card, in its folder, and none anew after its user has deleted it", async () => {
  const { backend, folder, open } = await aHost()
  const { dadiVudHost } = backend
  // Neither call finds a recorded session yet. The second one gets the promise that the first has
  // put in `#starting`, so only one session is created.
  const [one, other] = await Promise.all([
    dadiVudHost.start(anOrder(folder)),
    dadiVudHost.start(anOrder(folder))
  ])
  const id = one.localSessionId
  expect(other.localSessionId).toBe(id)
  expect((await backend.sessionRoutes.byId({ id })).cwd).toBe(folder)
  // Nothing has been noted as heard so far, so each try gets the session's news again until its
  // turn is over.
  await vi.waitFor(async () => {
    const [news] = await dadiVudHost.readNews(botWorkflowId)
    expect(news).toMatchObject({ localSessionId: id, threadId: "thread", status: "idle" })
    expect(news?.lastWords).toMatch(/folder/)
  }, LONG)
  dadiVudHost.noteHeard(await dadiVudHost.readNews(botWorkflowId))
  expect(await dadiVudHost.readNews(botWorkflowId)).toEqual([])

  // The record of the card outlives both the session and the backend. The next `start` answers
  // with the old id from it and creates nothing, which the count of 0 confirms.
  await backend.sessionRoutes.delete(await backend.sessionRoutes.byId({ id }))
  await backend.close()
  const next = await open()
  expect((await next.dadiVudHost.start(anOrder(folder))).localSessionId).toBe(id)
  expect(await countSessions(next)).toBe(0)
})

it("reaches no session but the bot's own, and ends what it does", async () => {
  // Card and order need the same prompt, or the start is declined. This one keeps both turns
  // running through the checks below.
  const { backend, folder } = await aHost({ prompt: "A long day" })
  const { dadiVudHost } = backend
  const { id: projectId } = await backend.localProjects.create(folder, "Notes")
  const { id: users } = await backend.sessionRoutes.create(aRequest(projectId, "A long day"))
  const own = await dadiVudHost.start(anOrder(folder, { prompt: "A long day" }))
  const isWorking = (id: string) => backend.attachedSessions.get(id)?.hasActiveTurn()

  const text = { idempotencyKey: "k", text: "Stop", senderSessionId: "s" }
  await expect(dadiVudHost.send({ botWorkflowId, localSessionId: users, ...text })).rejects.toThrow(
    BotWorkDeclined
  )
  await expect(dadiVudHost.stop({ botWorkflowId, localSessionId: users })).rejects.toThrow(
    BotWorkDeclined
  )
  // The refused calls must not have touched the user's session either.
  expect([isWorking(users), isWorking(own.localSessionId)]).toEqual([true, true])
  await dadiVudHost.endWork(botWorkflowId)
  expect([isWorking(users), isWorking(own.localSessionId)]).toEqual([true, false])
  expect([...dadiVudHost.activeBots]).toEqual([])
})

/** A session that has done what its bot wanted, and of which the service has heard. */
async function aRestingSession() {
  const { backend, folder } = await aHost()
  const { dadiVudHost } = backend
  const { localSessionId } = await dadiVudHost.start(anOrder(folder))
  // Plays the service: what it reads, it notes as heard. The same resting state is not reported
  // twice, so the wait below has to succeed on the very read that brings `idle`.
  const hear = async () => {
    const news = await dadiVudHost.readNews(botWorkflowId)
    dadiVudHost.noteHeard(news)
    return news[0]?.status
  }
  await vi.waitFor(async () => expect(await hear()).toBe("idle"), LONG)
  // Keeps the session open. One that rests and isn't open is passed over by `readNews`, and the
  // tests would hear nothing more of it.
  const session = await backend.attachedSessions.require(localSessionId, "sendMessage")
  return { backend, dadiVudHost, session, hear }
}

it("leaves to the user what they go on with after their bot", async () => {
  const { backend, dadiVudHost, session, hear } = await aRestingSession()
  const content = [{ type: "text" as const, text: "A long day" }]
  const { codeSessionId: id } = session
  const skills = backend.creation.importSkills(id)
  const input = await backend.creation.turnInput(content, id, "more", skills)
  await session.sendMessage(input, "more")
  // More than a wait: reading `working` after a noted rest, for a turn that the user began, is
  // what marks the session as the user's. The next two expectations rest on that mark.
  await vi.waitFor(async () => expect(await hear()).toBe("working"), LONG)
  expect([...dadiVudHost.workingThreads(botWorkflowId)]).toEqual([])
  await dadiVudHost.endWork(botWorkflowId)
  expect(session.hasActiveTurn()).toBe(true)
})

it("ends with its bot what would begin again by itself", async () => {
  const { dadiVudHost, session } = await aRestingSession()
  // The session itself rests and was heard as `idle`, so the loop alone makes its thread count as
  // working.
  const loop = { prompt: "Anything new?", intervalSeconds: null, cron: "0 9 * * *" }
  await session.createLoop(loop)
  expect([...dadiVudHost.workingThreads(botWorkflowId)]).toEqual(["thread"])
  await dadiVudHost.endWork(botWorkflowId, "thread")
  expect(session.state.session.loops).toEqual([])
})

it("keeps what its session starts in the folder, under no looser policy", async () => {
  const { backend, folder } = await aHost()
  const inside = join(folder, "docs")
  mkdirSync(inside)
  const { localSessionId } = await backend.dadiVudHost.start(anOrder(folder))
  // Asks for the loosest policy by default, so that a child with a stricter one shows that the
  // request was not simply followed.
  const spawn = (idempotencyKey: string, change: object, parent = localSessionId) =>
    startSpawnedSession(backend, {
      idempotencyKey,
      parentSessionId: backend.appServerSessionId(parent),
      prompt: "Look around",
      approvalPolicy: "full",
      ...change
    })
  const policyOf = async (sessionId: string) =>
    (await backend.config.listApprovalPolicies({ hostKind: "local", sessionId }))
      .activeApprovalPolicy

  // Both would leave the folder: `..` leads to its parent, and a worktree is a copy elsewhere.
  await expect(spawn("1", { cwd: join(folder, "..") })).rejects.toThrow("alone")
  await expect(spawn("2", { worktree: true })).rejects.toThrow("alone")
  const child = await spawn("3", { cwd: inside })
  expect((await backend.sessionRoutes.byId({ id: child.sessionId })).cwd).toBe(inside)
  expect(await policyOf(child.sessionId)).toBe("ask")
  // The child is now the parent, so the limit also holds for what a started session starts in
  // turn.
  await expect(spawn("4", { cwd: "/" }, child.sessionId)).rejects.toThrow("alone")
})
