import { expect, it } from "vitest"
import type { MenuEntry } from "#desktop-shell"
import type { UnreadChat } from "#shared/desktop/notifications/rpc.ts"
import type { UnseenCodeSession } from "../../notifications/index.ts"
import { outlineOf } from "../fixtures/outlineOf.ts"
import { buildTrayMenu } from "./buildTrayMenu.ts"
import { createTrayMeetingItems } from "./createTrayMeetingItems.ts"
import { truncatePlainCustomEmojiText } from "./truncatePlainCustomEmojiText.ts"

const outlineWith = (
  unreadChats: readonly UnreadChat[],
  {
    isSignedIn = true,
    unseenCodeSessions = [] as readonly UnseenCodeSession[],
    meetingItems = [] as readonly MenuEntry[]
  } = {}
) =>
  outlineOf(
    buildTrayMenu(
      {
        appName: "Oska",
        isSignedIn,
        unreadChats,
        unseenCodeSessions,
        dictationItems: [],
        meetingItems,
        updateItems: [],
        troubleshootMenu: { type: "submenu", label: "Troubleshooting", entries: [] }
      },
      {
        openMainWindow: () => {},
        triggerNewChat: () => {},
        navigateToPath: () => {},
        markAllChatsRead: () => {},
        openDesktopSettings: () => {},
        quit: () => {}
      }
    )
  )
const unread = (title: string | null, updatedAt: number): UnreadChat => ({
  id: `${updatedAt}`,
  title,
  route: `/chat/${updatedAt}`,
  updatedAt
})

it("names the newest unread chats", () => {
  const others = Array.from({ length: 9 }, (_, place) => unread(`Chat ${place}`, 10 - place))
  expect(outlineWith([unread("Oldest", 1), unread(" ", 30), ...others])).toEqual([
    "Open Oska",
    "New chat",
    "11 unread chats",
    "  Chat without a title",
    ...others.map(({ title }) => `  ${title}`),
    "Mark all as read",
    "-",
    "Settings",
    "Troubleshooting",
    "-",
    "Quit"
  ])
})

it("names coding sessions among them", () => {
  const session = { id: "s", title: undefined, route: "/code/p/s", updatedAt: 20 }
  const menu = outlineWith([unread("New", 30), unread("Old", 10)], {
    unseenCodeSessions: [session]
  })
  expect(menu.slice(2, 6)).toEqual([
    "3 unread chats",
    "  New",
    "  Coding session without a title",
    "  Old"
  ])
})

const nothing = () => {}

it.each([
  { activity: "none", offers: ["Record a meeting"] },
  { activity: "starting", offers: ["(Record a meeting)"] },
  { activity: "recording", offers: ["Pause the recording", "End recording"] },
  { activity: "paused", offers: ["Go on recording", "End recording"] }
] as const)("offers what a recorder can do: $activity", ({ activity, offers }) => {
  const controls = { activity, start: nothing, pause: nothing, resume: nothing, stop: nothing }
  const switches = { autoDetect: true, preMeetingPrompt: false }
  const meetingItems = createTrayMeetingItems(controls, switches, nothing)
  expect(outlineWith([], { meetingItems }).slice(2, -5)).toEqual([
    "-",
    ...offers,
    "Offer to record calls",
    "Offer to record meetings of my calendar"
  ])
})

it("leads whoever is not signed in to the window alone", () => {
  const menu = ["Open Oska", "(New chat)", "-", "(Settings)", "Troubleshooting", "-", "Quit"]
  expect(outlineWith([], { isSignedIn: false })).toEqual(menu)
})

it.each([
  { text: " 0123456789 ", label: "0123456789" },
  { text: "0123456789a", label: "012345678…" },
  { text: "01234567 9a", label: "01234567…" },
  { text: "0123 :our-logo: b", label: "0123…" },
  { text: ":our-logo-is-long:", label: ":our-logo…" },
  { text: "01234567👩‍🌾 in the field", label: "01234567…" }
])("$text becomes $label", ({ text, label }) => {
  expect(truncatePlainCustomEmojiText(text, 10)).toBe(label)
})
