/*
 * Checks the handlers for chats, messages and projects against one prepared set of chats. Each
 * test starts its own set and builds the areas it needs on it, so changes made in one area can be
 * seen through another. Titles and positions in the expectations depend on the data that
 * startChats supplies.
 */
import { expect, it } from "vitest"
import { startChats } from "../replies/fixtures/startChats.ts"
import { chat as chatArea } from "./chat.ts"
import { message as messageArea } from "./message.ts"
import { project as projectArea } from "./project.ts"

/**
 * The base of the list requests. Tests spread it and override the limit, the cursor or pinned.
 */
const list = {
  includeProjectChats: true,
  includeScheduledTaskChats: true,
  pinned: false,
  limit: 10
}

it("lists the chats page by page, the newest first", () => {
  const { chats, clock } = startChats()
  const chat = chatArea(chats, clock.now)
  const titles: string[] = []
  let cursor: Date | undefined
  // The first round asks without a cursor, and the loop ends with the page that brings none.
  do {
    const page = chat.last({ ...list, cursor })
    titles.push(...page.items.map(({ title }) => title))
    cursor = page.nextCursor as Date | undefined
  } while (cursor)
  expect(titles.slice(0, 2)).toEqual([
    "Power failure in the cold room",
    "Names for the washed-rind cheese"
  ])
  // A chat that came on two pages would make the set smaller than the list. This needs titles that
  // are unique in the data.
  expect(titles).toHaveLength(new Set(titles).size)
  // It is pinned, so it belongs in the list below and not in this one.
  expect(titles).not.toContain("Weekly numbers")
  expect(chat.last({ ...list, pinned: true }).items.map(({ title }) => title)).toEqual([
    "Spring catalogue copy",
    "Letters to the council",
    "Weekly numbers"
  ])
})

it("reads a long chat by pages, and leaves out what is old", () => {
  const { chats, clock } = startChats()
  // A limit of 100 is meant to bring the long chat in on the first page.
  const { items } = chatArea(chats, clock.now).last({ ...list, limit: 100 })
  const chatId = items.find(({ title }) => title.startsWith("Night watch"))!.id
  const message = messageArea(chats)
  const newest = message.all({ chatId, turns: 20 })
  // Twenty turns of two messages each, a question and its answer.
  expect(newest.items).toHaveLength(40)
  // The cursor is the first turn of the page, and the next page stops before it. Turns 980 to 999
  // are here.
  expect(newest.nextCursor).toBe(980)
  // Cursor 40 therefore gives turns 20 to 39. They are old enough to come without their text,
  // which has to be fetched one by one.
  const old = message.all({ chatId, turns: 20, cursor: 40 })
  expect(old.items.at(0)).toMatchObject({ turn: 20, contentOmitted: true, contentChunks: null })
  const { id, version } = old.items[0]!
  // Turns count from 0 and nights from 1, so turn 20 is night 21.
  expect(message.get({ chatId, messageId: id, messageVersion: version }).content).toMatch(
    /^Night 21:/
  )
  // This page holds turns 0 to 19, and nothing comes before them.
  expect(message.all({ chatId, turns: 20, cursor: 20 }).nextCursor).toBeUndefined()
})

it("keeps a project's chats together", () => {
  const { account, chats, clock } = startChats()
  const project = projectArea(account, chats, clock.now)
  const [catalogue, shop] = project.list("work")
  // A function, so that each expectation reads the project anew.
  const titles = () =>
    Object.values(project.byId({ id: catalogue!.id }).chats).map(({ title }) => title)
  expect(titles()).toEqual([
    "Spring catalogue copy",
    "Pictures for the catalogue",
    "Print run and paper"
  ])
  const [moved] = Object.keys(project.byId({ id: catalogue!.id }).chats)
  project.addChat({ projectId: shop!.id, chatId: moved! })
  expect(titles()).not.toContain("Spring catalogue copy")
  expect(project.byId({ id: shop!.id }).chats).toHaveProperty(moved!)
})

it("keeps the chats of a deleted project, and those that somebody begins there too late", () => {
  const { account, chats, clock } = startChats()
  const project = projectArea(account, chats, clock.now)
  const created = project.create({ name: "Stall", icon: null, productType: "work" })
  // A new project starts at the front, so index 1 is the Spring catalogue, and the stall moves to
  // just behind it.
  project.reorder({ id: created.id, previousProjectId: project.list()[1]!.id, nextProjectId: null })
  expect(project.list().map(({ name }) => name)).toEqual([
    "Spring catalogue",
    "Stall",
    "The new shop"
  ])
  const { id } = chats.create({ productType: "work", projectId: created.id })
  project.delete(created.id)
  // The project is already gone here. The chat is still created, but without a project, like the
  // one whose project was deleted under it.
  const late = chats.create({ productType: "work", projectId: created.id })
  expect([chats.find(id).projectId, late.projectId]).toEqual([null, null])
})

it("opens no chat of another workspace, but tells where it is", () => {
  const { account, chats, clock } = startChats()
  const chat = chatArea(chats, clock.now)
  const other = account.organization.workspaces[1]!
  // The area built above follows the account, so the same chat object now lists the other
  // workspace.
  account.enterWorkspace(other.id)
  const [stored] = chat.last(list).items
  account.enterWorkspace(account.organization.workspaces[0]!.id)
  // Reading is refused from here, while privateContext still names the workspace to switch to.
  expect(() => chat.byId(stored!.id)).toThrow("no such chat")
  expect(chat.privateContext(stored!.id)).toMatchObject({ workspaceName: other.name })
})
