/*
 * Pins the rules that decide which surfaces are open, which one a page is shown on, where a switch
 * leads, which product a new chat gets, where unread marks appear and which chat a path names. The
 * rules are called as plain functions with literal inputs, without rendering or stored state.
 */
import { describe, expect, it } from "vitest"
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import {
  getProductSurfaceStatus,
  getUnifiedProductSurfaceFlags,
  type SurfaceInputs
} from "./access/surfaceFlags.ts"
import { getSurfacesWithUnseenActivity, hasUnreadChatListedIn } from "./activity/unseenActivity.ts"
import { getActiveProductSurface } from "./switching/getActiveProductSurface.ts"
import { getProductSurfaceSwitchRoute } from "./switching/getProductSurfaceSwitchRoute.ts"
import { getStartChatProductType } from "./switching/getStartChatProductType.ts"
import { getUrlChatIdFromPathname } from "./switching/getUrlChatIdFromPathname.ts"

/**
 * The base that rows change by spreading over it: everything on except bots, and chats known not
 * to be merged. Null in the last field means that this is not known, which is different from
 * false.
 */
const inputs: SurfaceInputs = {
  chatTabEnabled: true,
  codeTabEnabled: true,
  workTabEnabled: true,
  workAccessEnabled: true,
  botsEnabled: false,
  chatWorkUnificationMigrated: false
}
const [yes, no, maybe] = ["available", "unavailable", "unknown"]

// A merge opens work even without its tab. So while the merge is unknown, work without a tab is
// unknown as well, but work with its tab is available either way.
it.each<{ when: string; given: Partial<SurfaceInputs>; chat: unknown; work: unknown }>([
  { when: "all is on", given: {}, chat: yes, work: yes },
  { when: "chats are merged", given: { chatWorkUnificationMigrated: true }, chat: no, work: yes },
  {
    when: "chats are merged into a work without a tab",
    given: { chatWorkUnificationMigrated: true, workTabEnabled: false },
    chat: no,
    work: yes
  },
  {
    when: "nobody knows whether they are merged",
    given: { chatWorkUnificationMigrated: null },
    chat: maybe,
    work: yes
  },
  {
    when: "nobody knows, and work has no tab",
    given: { chatWorkUnificationMigrated: null, workTabEnabled: false },
    chat: maybe,
    work: maybe
  },
  {
    when: "nobody knows, and work is closed",
    given: { chatWorkUnificationMigrated: null, workAccessEnabled: false },
    chat: no,
    work: no
  }
])("knows what is open when $when", ({ given, chat, work }) => {
  const status = getProductSurfaceStatus({ ...inputs, ...given })
  // The whole object is compared, so no row may disturb code or bots.
  expect(status).toEqual({ chat, work, code: yes, bots: no })
})

describe("the active surface", () => {
  // Bots are on here, unlike in the base, so that they can count as the surface somebody came
  // from.
  const all = getUnifiedProductSurfaceFlags({ ...inputs, botsEnabled: true })
  const none = { canUseChat: false, canUseCode: false, canUseWork: false, canUseBots: false }

  // A path that belongs to one surface beats where the user came from: /work/projects/a from chat
  // is work. /workshop shares only letters with /work, not a whole segment, so it follows the
  // previous surface or falls back to chat. /code/inbox stays with bots only for those who come
  // from there. With nothing usable the answer is still chat.
  it.each<{
    pathname: string
    from?: ProductSurface
    flags?: Partial<typeof all>
    surface: ProductSurface
  }>([
    { pathname: "/work/projects/a", from: "chat", surface: "work" },
    { pathname: "/workshop", from: "work", surface: "work" },
    { pathname: "/workshop", surface: "chat" },
    { pathname: "/incognito", from: "work", surface: "chat" },
    { pathname: "/agents/lena/project/session", surface: "code" },
    { pathname: "/agents/lena", flags: { canUseCode: false }, surface: "chat" },
    { pathname: "/connections", from: "work", surface: "work" },
    { pathname: "/connections", from: "code", surface: "code" },
    { pathname: "/libraries/a", from: "bots", surface: "bots" },
    { pathname: "/connections", from: "code", flags: { canUseCode: false }, surface: "chat" },
    { pathname: "/", from: "bots", surface: "bots" },
    { pathname: "/code/inbox", from: "bots", surface: "bots" },
    { pathname: "/code/inbox", from: "work", surface: "code" },
    { pathname: "/work", from: "work", flags: none, surface: "chat" }
  ])("$pathname from $from is $surface", ({ pathname, from, flags, surface }) => {
    const active = getActiveProductSurface({ ...all, ...flags, pathname, previousSurface: from })
    expect(active).toBe(surface)
  })
})

// The search is q=1 in each row, so it shows up only where the page itself stays: /connections to
// work ignores the remembered /work/b. A switch to code or bots leaves the shared page for the
// last route or, without one, the first page.
it.each<{ pathname: string; to: ProductSurface; lastRoute?: string; route: string }>([
  { pathname: "/chat/a", to: "work", route: "/work" },
  { pathname: "/chat/a", to: "work", lastRoute: "/work/b?c=d", route: "/work/b?c=d" },
  { pathname: "/connections", to: "work", lastRoute: "/work/b", route: "/connections?q=1" },
  { pathname: "/connections", to: "code", lastRoute: "/code/b", route: "/code/b" },
  { pathname: "/libraries/a", to: "code", route: "/code" },
  { pathname: "/connections", to: "bots", route: "/bots" }
])("a switch from $pathname to $to leads to $route", ({ pathname, to, lastRoute, route }) => {
  const found = getProductSurfaceSwitchRoute({
    pathname,
    search: "q=1",
    targetSurface: to,
    lastRoute
  })
  expect(found).toBe(route)
})

// /code belongs to a surface in which no chat can start, so the path and the last surface are both
// of no use there and chat is the fallback.
it.each<{ pathname: string; last: ProductSurface | null; type: string }>([
  { pathname: "/work/a", last: "chat", type: "work" },
  { pathname: "/code", last: "code", type: "chat" },
  { pathname: "/connections", last: "work", type: "work" }
])("a chat that begins at $pathname after $last is of $type", ({ pathname, last, type }) => {
  const usable = { canUseChat: true, canUseWork: true }
  expect(getStartChatProductType({ pathname, lastProductSurface: last, ...usable })).toBe(type)
})

it("marks the surfaces where something new waits, but never the one that is open", () => {
  const activity = { surfacesWithUnreadChats: ["work"], hasUnseenCodeSessions: true } as const
  const surfaces: readonly ProductSurface[] = ["chat", "work", "code", "bots"]
  // One text for each active surface. Work holds the unread chat, yet while chat is active only
  // code is marked; from bots both are, work before code.
  const marked = surfaces.map((activeSurface) =>
    getSurfacesWithUnseenActivity({ activeSurface, ...activity }).join()
  )
  expect(marked).toEqual(["code", "code", "work", "work,code"])
})

it.each<{ unread: Readonly<Record<string, boolean>>; inAny: boolean; inWork: boolean }>([
  { unread: { chat: true, other: false }, inAny: true, inWork: false },
  // Nobody has told its product yet.
  { unread: { chat: false, other: true }, inAny: true, inWork: true },
  { unread: { chat: false }, inAny: false, inWork: false }
])("finds the unread among $unread", ({ unread, inAny, inWork }) => {
  // Only `chat` has a known product. An unread chat without one counts for work as well, which is
  // how `other` is found there in the second row.
  const chats = { unreadChatIdsMap: unread, unreadChatProductTypes: { chat: "chat" } } as const
  expect(hasUnreadChatListedIn(chats)).toBe(inAny)
  expect(hasUnreadChatListedIn(chats, "work")).toBe(inWork)
})

const id = "0b5e1c1e-3f5e-4b1c-9a75-5a2b7f1f7c11"
// Only a path of exactly two segments under chat or work can name a chat. /work/temporary-chat has
// that shape but is a page of its own, so it must give null as well.
it.each([
  [`/chat/${id}`, id],
  [`/work/${id}`, id],
  [`/work/${id}/more`, null],
  [`/work/meetings/${id}`, null],
  [`/code/${id}`, null],
  ["/work/temporary-chat", null],
  ["/work", null]
])("%s opens the chat %s", (pathname, chatId) => {
  expect(getUrlChatIdFromPathname(pathname)).toBe(chatId)
})
