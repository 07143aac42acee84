/*
 * Drives the palette with real keys in a browser and reads back rows, headings, focus and the path
 * in `place`. The palette is mounted in an example shell beside a message field, with two handled
 * keybindings that give it commands to offer. The service's answers are functions that read
 * `listed`, `isAway` and `answering` when they are called, so a test steers the service by
 * assigning these, even while the palette is open. `beforeEach` puts them back, so what one test
 * assigns does not reach the next.
 */
import { flushSync } from "react-dom"
import { beforeAll, beforeEach, expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import type { ChatSearchRequest } from "#shared/service/chat.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { useSivoHandleKeybinding } from "../../base/keybindings/index.ts"
import { installTelemetrySink } from "../../base/telemetry/index.ts"
import { RecentVisitsProvider, useListSessions } from "../../coding/session-lists/index.ts"
import { aListChat } from "../../parts/chat-lists/examples/aListChat.ts"
import { anAgent } from "../../places/agents/examples/anAgent.ts"
import { aClientEnv } from "../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../service/account/examples/answerService.ts"
import { aSession } from "../../service/account/examples/aSession.ts"
import { ExampleCodeAccess } from "../../service/code-procedures/examples/ExampleCodeService.tsx"
import { ExampleSessions, sessionsCalled } from "../sidebar/examples/aSessionService.ts"
import { ExampleShell, place } from "../sidebar/examples/ExampleSidebar.tsx"
import { CommandPalette } from "./CommandPalette.tsx"
import { commandPaletteState } from "./paletteState.ts"

// It loads on demand, which takes longer than one may wait for a row.
beforeAll(() => import("./Cmdk.tsx"), 60_000)

/**
 * The ids follow the order: chat-0, chat-1, chat-2. "cold" stands in the first and third title,
 * while "Rind" can be found by that word through its message alone.
 */
const chats = ["Cold brew prices", "Rind", "Cold room"].map((title, index) =>
  aListChat({ id: `chat-${index}`, title })
)
const switches = ["chatTabEnabled", "codeTabEnabled", "workTabEnabled", "workAccessEnabled"]
const organization = { ...aSession().organization, featureFlags: { cmdk_omnibar: true } }
let listed = chats
let isAway = false
let answering: Promise<void> | undefined
/**
 * Requests in the order they were asked, those that fail or still wait included. Tests read the
 * last one to know how far the service has got.
 */
const searched: ChatSearchRequest[] = []

// The palette's state and the place live outside the mounted tree and would carry over from the
// test before, so both are set back before anything is drawn.
beforeEach(async () => {
  listed = chats
  isAway = false
  answering = undefined
  searched.length = 0
  commandPaletteState.setOpen(false)
  place.setState({ pathname: "/work", queryString: "" })
  await page.viewport(1200, 800)
  answerService({
    "user.session": () => aSession({ organization }),
    "client.env": () => aClientEnv(),
    "chatWork.isMigrated": () => false,
    "settings.get": () => ({
      ...Object.fromEntries(switches.map((name) => [name, { value: true }])),
      appName: { value: null },
      customLogo: { value: null }
    }),
    "customEmoji.list": () => [],
    "agent.list": () => [
      anAgent({ id: "skipper", name: "Harbour skipper" }),
      anAgent({ id: "mate", name: "Harbour mate", role: "viewer" })
    ],
    "chat.last": () => ({ items: listed }),
    "chat.search": async (request: ChatSearchRequest) => {
      // The request is noted before the wait, so a test can see that the service was asked while
      // its answer is still held back. Whether it fails is decided after the wait.
      const { search } = request
      searched.push(request)
      await answering
      if (isAway) throw new Error("away")
      // The one message that exists reads "it was cold there" and belongs to the second listed
      // chat. The preview puts the search itself in the middle, so "cold" gives back the message,
      // while other searches that match give an odd but predictable text.
      const preview = `it was <b>${search}</b> there`
      return "it was cold there".includes(search) ? [{ chat: listed[1]!, preview }] : []
    }
  })
})

/**
 * "Log the cold room" holds the word that several tests type. "Run in docks" holds the letters of
 * "rind" just scattered, for the test of loose matches.
 */
const sessions = new ExampleSessions(
  [],
  sessionsCalled("brine", ["Log the cold room", "Run in docks"])
)
const toggled = vi.fn<() => void>()

/**
 * Stands for the page behind the palette: a field that can have the focus, and handlers for two
 * commands. Tests that list commands expect exactly these two, so another handler here changes
 * their rows.
 */
function Surroundings() {
  useListSessions("brine")
  useSivoHandleKeybinding({
    keybinding: appCommands.toggleSidebar,
    enabled: true,
    handler: toggled
  })
  useSivoHandleKeybinding({ keybinding: appCommands.newChat, enabled: true, handler: () => {} })
  return <input aria-label="message" />
}

const open = () =>
  mount(
    <ExampleShell>
      <ExampleCodeAccess service={sessions.service}>
        <RecentVisitsProvider>
          <Surroundings />
          <CommandPalette />
        </RecentVisitsProvider>
      </ExampleCodeAccess>
    </ExampleShell>
  )

const field = page.getByRole("combobox", { name: "Search and commands" })
/**
 * The key toggles, so this may be called only while the palette is closed. It waits for the focus,
 * as keys typed earlier would go to the field behind.
 */
async function press(): Promise<void> {
  await userEvent.keyboard("{Control>}k{/Control}")
  await expect.element(field).toHaveFocus()
}
/**
 * The texts inside a row run together without a space: the title "Rind" and its preview "it was
 * cold there" read "Rindit was cold there".
 */
const rows = () =>
  page
    .getByRole("dialog")
    .getByRole("option")
    .elements()
    .map((row) => row.textContent)
/**
 * A group without matching rows can keep its heading in the document, so headings that are not
 * visible are left out.
 */
const headings = () =>
  Array.from(document.querySelectorAll("[cmdk-group-heading]"))
    .filter((heading) => heading.checkVisibility())
    .map(({ textContent }) => textContent)

it("runs commands where the focus was, and lists them first the next time", async () => {
  const tracked: unknown[] = []
  installTelemetrySink({ report: () => {}, track: (_, properties) => tracked.push(properties) })
  await open()
  const message = page.getByRole("textbox", { name: "message" })
  await message.click()
  await press()
  await userEvent.keyboard("sidebar{Enter}")
  await expect.element(message).toHaveFocus()
  expect(toggled).toHaveBeenCalledOnce()
  expect(tracked).toContainEqual(
    expect.objectContaining({ command_id: "toggleSidebar", source: "palette" })
  )

  await press()
  // This opening has a field of its own, so the "sidebar" typed before is gone, while the command
  // it led to is now among the recent ones.
  await expect.element(field).toHaveValue("")
  await expect.poll(headings).toContain("Recent")
  // Proves two things at once: the row is the first, and it is there a single time, so the command
  // is not listed again below the recent ones.
  expect(rows().filter((row) => row?.includes("sidebar"))).toEqual([rows()[0]])
  await userEvent.keyboard("{Escape}")
  await expect.element(message).toHaveFocus()
})

it("takes the focus again when it opens while it still fades out", async () => {
  await open()
  const message = page.getByRole("textbox", { name: "message" })
  await message.click()
  await press()
  // Both changes are flushed so that closing is really drawn before the focus moves, and opening
  // follows with no time for the fade to end. The state is set directly, so the focus has to be
  // moved to the message by hand.
  flushSync(() => commandPaletteState.setOpen(false))
  message.element().focus()
  flushSync(() => commandPaletteState.setOpen(true))
  await expect.element(field).toHaveFocus()
})

it("finds chats and sessions by title and by what was written, and opens them", async () => {
  await open()
  await press()
  await userEvent.keyboard("cold")
  await expect.poll(headings).toEqual(["Sessions", "Chats"])
  await expect
    .poll(rows)
    .toEqual([
      "Log the cold room",
      expect.stringContaining("Cold brew prices"),
      expect.stringContaining("Cold room"),
      "Rindit was cold there"
    ])
  // The session on top is chosen at first, so one step down reaches "Cold brew prices", which is
  // chat-0.
  await userEvent.keyboard("{ArrowDown}{Enter}")
  await vi.waitFor(() => expect(place.getState().pathname).toBe("/work/chat-0"))
  await expect.element(field).not.toBeInTheDocument()
})

it("shows rows that only have the letters where nothing holds the word", async () => {
  await open()
  await press()
  // "Run in docks" has r, i, n, d in this order as well, yet it stays hidden while a chat is
  // called "Rind". With "o" added no title holds the word, and the scattered r-i-n-d-o of the
  // session is enough.
  await userEvent.keyboard("rind")
  await expect.poll(rows).toEqual([expect.stringContaining("Rind")])
  await userEvent.keyboard("o")
  await expect.poll(rows).toEqual(["Run in docks"])
})

it.each([
  { pathname: "/work", product: "work" },
  { pathname: "/code", product: undefined }
])("searches the chats of $product from $pathname", async ({ pathname, product }) => {
  place.setState({ pathname, queryString: "" })
  await open()
  await press()
  // The leading "#" turns to the chats and is not part of the search, so the service is asked for
  // "brew".
  await userEvent.keyboard("#brew")
  await expect.poll(() => searched.at(-1)).toMatchObject({ search: "brew" })
  expect(searched.at(-1)?.productType).toBe(product)
})

it("chooses the first row that comes late", async () => {
  await open()
  await press()
  // Only a message holds it, and only the service knows.
  await userEvent.keyboard("was cold")
  // The preview wraps the whole search, "was cold", between "it was " and " there", hence the
  // doubled "was".
  await expect.poll(rows).toEqual(["Rindit was was cold there"])
  await expect.element(page.getByRole("option")).toHaveAttribute("aria-selected", "true")
  await userEvent.keyboard("{Enter}")
  await vi.waitFor(() => expect(place.getState().pathname).toBe("/work/chat-1"))
})

it("has the best command on top, also when the search goes on among commands alone", async () => {
  await open()
  await press()
  // Control P is pressed with "h" already typed, and the letter goes along: both commands hold an
  // "h", and both are still listed.
  await userEvent.keyboard("h{Control>}p{/Control}")
  await expect.element(field).toHaveAttribute("placeholder", "Search commands")
  await expect
    .poll(rows)
    .toEqual([
      expect.stringContaining("Show or hide the sidebar"),
      expect.stringContaining("New chat")
    ])
})

it("opens nothing that only answers what was typed before", async () => {
  await open()
  await press()
  await userEvent.keyboard("was cold")
  await expect.element(page.getByRole("option")).toHaveAttribute("aria-selected", "true")
  // The row for "was cold" is still there when Enter follows at once. The message does not hold
  // "was colder", so the answer is empty and the path has to stay.
  await userEvent.keyboard("er{Enter}")
  await expect.poll(() => page.getByText("Nothing found for “was colder”").query()).toBeTruthy()
  expect(place.getState().pathname).toBe("/work")
})

it("leaves the choice where it is while more is found", async () => {
  const answer = Promise.withResolvers<void>()
  answering = answer.promise
  await open()
  await press()
  // The held answer leaves the rows found by title: the session, then chat-0, which one step down
  // chooses. When the message's row joins them, Enter still has to open chat-0.
  await userEvent.keyboard("cold{ArrowDown}")
  answer.resolve()
  await expect.poll(rows).toContain("Rindit was cold there")
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => place.getState().pathname).toBe("/work/chat-0")
})

it("leaves the chosen chat among the first few when the service finds it, too", async () => {
  listed = Array.from({ length: 6 }, (_, id) =>
    aListChat({ id: `chat-${id}`, title: `Cold ${id}` })
  )
  const answer = Promise.withResolvers<void>()
  answering = answer.promise
  await open()
  await press()
  // Two steps down from the session pass "Cold 0" and reach "Cold 1". That is also the second
  // listed chat, the one the service finds, so its row gains a preview while it is chosen.
  await userEvent.keyboard("cold{ArrowDown}{ArrowDown}")
  answer.resolve()
  await expect.poll(rows).toContain("Cold 1it was cold there")
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => place.getState().pathname).toBe("/work/chat-1")
})

it.each([
  { next: "nothing else", act: async () => {}, pathname: "/work/chat-1" },
  { next: "another key", act: () => userEvent.keyboard("{ArrowDown}"), pathname: "/work" },
  { next: "closing", act: async () => commandPaletteState.setOpen(false), pathname: "/work" }
])(
  "is at $pathname after Enter on an old row, $next, and an answer that still holds it",
  async ({ act, pathname }) => {
    await open()
    await press()
    await userEvent.keyboard("was col")
    await expect.element(page.getByRole("option")).toHaveAttribute("aria-selected", "true")
    const row = page.getByRole("option").element()
    // A row left from an earlier search is drawn paler. One that has left the document does not
    // count as old, which lets the last wait end when the palette closes.
    const isOld = () => row.isConnected && getComputedStyle(row).opacity !== "1"
    await expect.poll(isOld).toBe(false)
    const answer = Promise.withResolvers<void>()
    // Set after the row for "was col" has settled, so the search for "was cold" is the one held
    // back. The message holds both, so the same row is old for a while and then valid again.
    answering = answer.promise
    await userEvent.keyboard("d{Enter}")
    await expect.poll(() => searched.at(-1)?.search).toBe("was cold")
    expect(isOld()).toBe(true)
    // Enter on the old row is kept until the answer comes. Another key or closing gives it up, so
    // the path stays at /work in those cases.
    await act()
    answer.resolve()
    await expect.poll(isOld).toBe(false)
    await expect.poll(() => place.getState().pathname).toBe(pathname)
  }
)

it("begins a chat with an agent, or opens it to be changed by those who may", async () => {
  await open()
  await press()
  await userEvent.keyboard("skipper")
  await expect.poll(rows).toEqual(["Harbour skipper"])
  await userEvent.keyboard("{Enter}")
  await vi.waitFor(() => expect(place.getState().pathname).toBe("/work?agent=skipper"))

  await press()
  // The star turns to the agents. The mate is listed with the role of a viewer, so the hint for
  // editing has to be missing for it and to appear for the skipper.
  await userEvent.keyboard("*harbour mate")
  await expect.poll(rows).toEqual(["Harbour mate"])
  const hint = page.getByText("Ctrl E edit")
  await expect.element(hint).not.toBeInTheDocument()
  await userEvent.keyboard("{Control>}a{/Control}skipper")
  await expect.element(hint).toBeVisible()
  await userEvent.keyboard("{Control>}e{/Control}")
  await vi.waitFor(() => expect(place.getState().pathname).toBe("/chat-agents/skipper"))
})

it("searches one kind alone, asks again after a failure, and leads back", async () => {
  isAway = true
  await open()
  await press()
  await userEvent.keyboard("?")
  await expect.poll(headings).toEqual(["Where to search"])
  // In the empty field of the help page one Backspace leads home, where "#" then turns to the
  // chats.
  await userEvent.keyboard("{Backspace}#")
  await expect.element(field).toHaveAttribute("placeholder", "Search chats")
  await userEvent.keyboard("there")
  const again = page.getByRole("option", { name: /Try again/ })
  await expect.element(again).toBeVisible()
  isAway = false
  await again.click()
  await expect.poll(rows).toEqual(["Rindit was there there"])
  // The first Backspace deletes the selected text; the second finds the field empty and leads
  // home.
  await userEvent.keyboard("{Control>}a{/Control}{Backspace}{Backspace}")
  await expect.element(field).toHaveAttribute("placeholder", "Search, or run a command")
})
