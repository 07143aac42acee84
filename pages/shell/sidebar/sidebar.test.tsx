import { beforeAll, beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerChatService, chatsCalled } from "./examples/aChatService.ts"
import { ExampleSidebar, place } from "./examples/ExampleSidebar.tsx"

// It loads on demand, which takes longer than one may wait for a row.
beforeAll(() => import("./chats/ProductSidebarContent.tsx"), 60_000)

beforeEach(async () => {
  place.setState({ pathname: "/work", queryString: "" })
  await page.viewport(1200, 800)
})

const list = page.getByRole("navigation", { name: "Chats" })
const focused = () => document.activeElement?.textContent
const chatsIn = (section: string) =>
  list
    .getByRole("region", { name: section, exact: true })
    .getByRole("link")
    .elements()
    .map((link) => link.textContent)

/** The focus follows a little after the key. */
async function press(keys: string, next: string): Promise<void> {
  await userEvent.keyboard(keys)
  await expect.poll(focused).toBe(next)
}

/** Opens the menu of the row that has the focus, and picks from it. */
async function choose(...items: readonly string[]): Promise<void> {
  await userEvent.keyboard("{Tab}{Enter}")
  await expect.poll(focused).toBe(items[0])
  for (const item of items.slice(1)) await press("{ArrowDown}", item)
  await userEvent.keyboard("{Enter}")
}

it("pins, reorders, renames, archives and deletes by keys alone", async () => {
  answerChatService(chatsCalled(["Milk", "Rind", "Bank", "Keys"]), ["chat-3"])
  await mount(<ExampleSidebar />)
  await expect.poll(() => chatsIn("Pinned")).toEqual(["Keys"])

  await press("{Tab}{Tab}{Tab}", "Pinned")
  await press("{ArrowDown}", "Keys")
  await press("{ArrowDown}", "Projects")
  await press("{ArrowDown}", "New project")
  await press("{ArrowDown}", "Milk")
  await choose("Pin")
  await expect.poll(() => chatsIn("Pinned")).toEqual(["Milk", "Keys"])

  // The focus goes to the next chat when one goes.
  await press("{ArrowUp}", "New project")
  await press("{ArrowUp}", "Projects")
  await press("{ArrowUp}", "Keys")
  await press("{ArrowUp}", "Milk")
  await choose("Unpin", "Move down")
  await expect.poll(() => chatsIn("Pinned")).toEqual(["Keys", "Milk"])

  await choose("Unpin", "Move up", "Rename")
  await expect.element(page.getByRole("textbox")).toHaveFocus()
  await press("Milk prices{Enter}", "Milk prices")
  await choose("Unpin", "Move up", "Rename", "Archive")
  await expect.poll(() => chatsIn("Pinned")).toEqual(["Keys"])

  const archive = list.getByRole("region", { name: "Archived" })
  await expect.element(archive).toBeInTheDocument()
  await press("{End}", "Archived")
  await userEvent.keyboard("{Enter}")
  await press("{ArrowDown}", "Milk prices")
  await choose("Rename", "Restore", "Delete")
  await page.getByRole("button", { name: "Delete chat" }).click()
  await expect.element(archive).not.toBeInTheDocument()
}, 60_000)

it("draws only what is near of many chats, and reads on while somebody scrolls", async () => {
  const titles = Array.from({ length: 700 }, (_, index) => `Chat ${index}`)
  const asked = answerChatService(chatsCalled(titles))
  await mount(<ExampleSidebar />)
  await list.getByRole("button", { name: "Show all chats" }).click()
  const viewport = document.querySelector("[data-sidebar=content]")!
  const isAtEnd = () => list.getByRole("link", { name: "Chat 699" }).elements().length === 1
  await expect
    .poll(
      () => {
        viewport.scrollTo({ top: viewport.scrollHeight })
        return isAtEnd()
      },
      { timeout: 10_000 }
    )
    .toBe(true)
  expect(list.getByRole("link").elements().length).toBeLessThan(200)
  expect(asked.filter((call) => call.startsWith("chat.last")).length).toBeLessThan(12)
})

it("shows all chats of who has few, also when they come in several answers", async () => {
  const titles = Array.from({ length: 25 }, (_, index) => `Chat ${index}`)
  answerChatService(chatsCalled(titles), [], [], [], 10)
  await mount(<ExampleSidebar />)
  await expect.element(list.getByRole("link", { name: "Chat 24" })).toBeInTheDocument()
})
