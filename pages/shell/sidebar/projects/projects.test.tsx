import { beforeAll, beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerChatService, chatsCalled } from "../examples/aChatService.ts"
import { ExampleSidebar, place } from "../examples/ExampleSidebar.tsx"

// It loads on demand, which takes longer than one may wait for a row.
beforeAll(() => import("../chats/ProductSidebarContent.tsx"), 60_000)

// The tests share `place` and move it as they open projects, so each has to start from /work
// again.
beforeEach(async () => {
  place.setState({ pathname: "/work", queryString: "" })
  await page.viewport(1200, 800)
})

const list = page.getByRole("navigation", { name: "Chats" })
const section = list.getByRole("region", { name: "Projects" })
/**
 * Without `exact`, "Shop" would also match "Harbour shop".
 */
const row = (name: string) => list.getByRole("link", { name, exact: true })
/**
 * Reads the links in page order, so the chats of an open project stand right after it, as in
 * Stall, Shop, Milk.
 */
const rows = () =>
  section
    .getByRole("link")
    .elements()
    .map((link) => link.textContent)

async function choose(name: string, item: string): Promise<void> {
  await row(name).click({ button: "right" })
  await page.getByRole("menuitem", { name: item, exact: true }).click()
}

it("makes projects, takes chats in, reorders and deletes", async () => {
  answerChatService(chatsCalled(["Milk", "Rind"]), [], [], ["Shop"])
  await mount(<ExampleSidebar />)
  await expect.poll(rows).toEqual(["Shop"])

  // Leads to the new project's page.
  const header = section.getByRole("button", { name: "Projects", exact: true })
  ;(header.element() as HTMLElement).focus()
  await section.getByRole("button", { name: "New project" }).click()
  await userEvent.keyboard("Stall{Enter}")
  await expect.poll(rows).toEqual(["Stall", "Shop"])
  await expect.poll(() => place.getState().pathname).toBe("/work/projects/Stall")

  // The project takes the chat in but stays closed, so Milk shows only after the click that
  // follows.
  await row("Milk").dropTo(row("Shop"))
  await row("Shop").click()
  await expect.poll(rows).toEqual(["Stall", "Shop", "Milk"])
  // The active row opens and closes without leaving.
  await row("Shop").click()
  await expect.poll(rows).toEqual(["Stall", "Shop"])

  // Four pixels below the upper edge of Stall counts as before it, so Shop comes first.
  await row("Shop").dropTo(row("Stall"), { targetPosition: { x: 60, y: 4 } })
  await expect.poll(rows).toEqual(["Shop", "Stall"])
  await choose("Shop", "Move down")
  await expect.poll(rows).toEqual(["Stall", "Shop"])

  await choose("Shop", "Rename")
  await userEvent.keyboard("Harbour shop{Enter}")
  await expect.poll(rows).toEqual(["Stall", "Harbour shop"])
  await choose("Harbour shop", "Delete project")
  await page.getByRole("button", { name: "Delete", exact: true }).click()
  await expect.poll(rows).toEqual(["Stall"])
  // The chat outlives the project that held it.
  await expect.element(row("Milk")).toBeVisible()
  // The deleted project was the open one, so its page has to be left.
  expect(place.getState().pathname).toBe("/work")
}, 60_000)

it("offers the first of many projects for a chat, and the others when they are asked for", async () => {
  // The menu offers ten at first, so of 14 projects 4 remain behind the item that shows more.
  const names = Array.from({ length: 14 }, (_, index) => `Project ${index + 1}`)
  answerChatService(chatsCalled(["Milk"]), [], [], names)
  await mount(<ExampleSidebar />)
  await choose("Milk", "Move to project")
  const last = page.getByRole("menuitem", { name: "Project 14", exact: true })
  await expect
    .element(page.getByRole("menuitem", { name: "Project 10", exact: true }))
    .toBeVisible()
  // Project 10 is visible by now, so the menu has been drawn and the absence of the last one means
  // something.
  await expect.element(last).not.toBeInTheDocument()
  await page.getByRole("menuitem", { name: "Show 4 more projects" }).click()
  await expect.element(last).toBeVisible()
  // The focus goes to the first project that was added, so the keys go on from there.
  await expect
    .element(page.getByRole("menuitem", { name: "Project 11", exact: true }))
    .toHaveFocus()
})

it("shows in the archive the projects that have archived chats", async () => {
  const [milk, rind, bank] = chatsCalled(["Milk", "Rind", "Bank"])
  // Milk belongs to Shop, Bank to Stall, and Rind to no project.
  answerChatService(
    [{ ...milk!, projectId: "Shop" }, rind!, { ...bank!, projectId: "Stall" }],
    [],
    [],
    ["Shop", "Stall"]
  )
  await mount(<ExampleSidebar />)
  await row("Shop").click()
  await choose("Milk", "Archive")
  await expect.element(row("Milk")).not.toBeInTheDocument()

  const archive = list.getByRole("region", { name: "Archived" })
  await archive.getByRole("button", { name: "Archived" }).click()
  await archive.getByRole("button", { name: "Shop" }).click()
  await expect.element(archive.getByRole("link", { name: "Milk" })).toBeVisible()
  // Stall has a chat, but not an archived one. Milk is visible already, so this needs no waiting.
  expect(archive.getByRole("button", { name: "Stall" }).elements()).toEqual([])
})
