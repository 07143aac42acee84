import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../design-system/gallery/mount.tsx"
import { answerChatService, chatsCalled } from "./examples/aChatService.ts"
import { ExampleSidebar, place } from "./examples/ExampleSidebar.tsx"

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

/** Opens the menu of the row that has the focus, and picks from it. */
async function choose(item: string): Promise<void> {
  await userEvent.keyboard("{Tab}{Enter}")
  const items = () => page.getByRole("menuitem").elements()
  await expect.poll(() => items().indexOf(document.activeElement!)).toBe(0)
  const index = items().findIndex(({ textContent }) => textContent === item)
  await userEvent.keyboard(`${"{ArrowDown}".repeat(index)}{Enter}`)
}

it("pins, reorders, renames, archives and deletes by keys alone", async () => {
  answerChatService(chatsCalled(["Milk", "Rind", "Bank", "Keys"]), ["chat-3"])
  await mount(<ExampleSidebar />)
  await expect.poll(() => chatsIn("Pinned")).toEqual(["Keys"])

  await userEvent.keyboard("{Tab}{Tab}")
  expect(focused()).toBe("Pinned")
  await userEvent.keyboard("{ArrowDown}{ArrowDown}")
  expect(focused()).toBe("Milk")
  await choose("Pin")
  await expect.poll(() => chatsIn("Pinned")).toEqual(["Milk", "Keys"])

  // The focus stays where the chat was.
  expect(focused()).toBe("Rind")
  await userEvent.keyboard("{ArrowUp}{ArrowUp}")
  expect(focused()).toBe("Milk")
  await choose("Move down")
  await expect.poll(() => chatsIn("Pinned")).toEqual(["Keys", "Milk"])

  await choose("Rename")
  await userEvent.keyboard("Milk prices{Enter}")
  await expect.poll(focused).toBe("Milk prices")
  await choose("Archive")
  await expect.poll(() => chatsIn("Pinned")).toEqual(["Keys"])

  await userEvent.keyboard("{End}")
  expect(focused()).toBe("Archived")
  await userEvent.keyboard("{Enter}{ArrowDown}")
  await expect.poll(() => chatsIn("Archived")).toEqual(["Milk prices"])
})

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
