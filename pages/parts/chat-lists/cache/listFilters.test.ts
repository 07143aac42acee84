/*
 * Pins down how a list's key is read and where the three membership checks differ. Every row of
 * the table puts one chat and one list through all three, so a change to one check shows beside
 * the others.
 */
import { expect, it } from "vitest"
import {
  fitsList,
  getQueryInput,
  matchesFilters,
  matchesListFilters,
  type ListFilters
} from "./listFilters.ts"

it("reads only what a list's key says in the right type", () => {
  // `pinned` is dropped for being a string, and `limit` because it is no filter.
  const input = { pinned: "true", productType: "work", includeProjectChats: false, limit: 40 }
  expect(getQueryInput([["chat", "last"], { input, type: "infinite" }])).toEqual({
    productType: "work",
    includeProjectChats: false
  })
  // A key without options asks for nothing in particular.
  expect(getQueryInput([["chat", "last"]])).toEqual({})
})

const mine = { chatVisibility: "private", chatPermission: "write" } as const
/**
 * Neither private nor public: a public list takes it by `matchesFilters`, but `fitsList` compares
 * the two values exactly and refuses.
 */
const shared = { ...mine, chatVisibility: "incognito" } as const
/**
 * Without a permission in the list, `matchesFilters` takes any chat, while the other two assume
 * "write" and refuse this one.
 */
const archived = { ...mine, chatPermission: "read_only" } as const

interface Case {
  readonly when: string
  readonly access: typeof mine | typeof shared | typeof archived
  readonly list: ListFilters
  readonly isFromTask?: boolean
  readonly projectId?: string
  /** By `matchesFilters`, `matchesListFilters` and `fitsList`. */
  readonly belongs: readonly [boolean, boolean, boolean]
}

it.each<Case>([
  { when: "a list of all defaults", access: mine, list: {}, belongs: [true, true, true] },
  {
    when: "a shared list takes whatever is not private",
    access: shared,
    list: { chatVisibility: "public" },
    belongs: [true, true, false]
  },
  {
    when: "an archived chat needs a list that asks for it",
    access: archived,
    list: {},
    belongs: [true, false, false]
  },
  {
    when: "the archive",
    access: archived,
    list: { chatPermission: "read_only" },
    belongs: [true, true, true]
  },
  {
    when: "another product",
    access: mine,
    list: { productType: "chat" },
    belongs: [true, false, false]
  },
  {
    when: "a task's chat where such chats are left out",
    access: mine,
    list: { includeScheduledTaskChats: false },
    isFromTask: true,
    belongs: [true, false, false]
  },
  {
    when: "a project's chat where such chats are left out",
    access: mine,
    list: { includeProjectChats: false },
    projectId: "p",
    // The other two are asked about a chat that leaves its project.
    belongs: [true, true, false]
  },
  {
    when: "the pinned list, which a chat does not fit by being pinned",
    access: mine,
    list: { pinned: true },
    belongs: [true, false, true]
  }
])("$when", ({ access, list, isFromTask = false, projectId = null, belongs }) => {
  // The chat is of the product "work" in every row, so only a list that names another product
  // refuses it for that.
  const origin = { productType: "work", isScheduledTaskChat: isFromTask }
  const found = { chat: { projectId }, filters: { ...access, productType: "work" } }
  // The chat is passed as not pinned, so `matchesListFilters` refuses the pinned list, while
  // `fitsList` never looks at pinning.
  expect([
    matchesFilters(access, list),
    matchesListFilters({ ...access, pinned: false }, list, origin),
    fitsList(found, list, isFromTask)
  ]).toEqual(belongs)
})
