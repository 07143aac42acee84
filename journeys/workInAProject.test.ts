import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

async function openProjects(app: OskaApp) {
  const page = await app.window.page()
  // A narrow window hides the sidebar.
  await page.setViewportSize({ width: 1280, height: 1000 })
  const section = page
    .getByRole("navigation", { name: "Chats" })
    .getByRole("region", { name: "Projects" })
  await section.getByRole("link", { name: "The new shop" }).waitFor()
  return {
    page,
    project: (name: string) => section.getByRole("link", { name }).first(),
    names: () => section.getByRole("link").allInnerTexts()
  }
}

journey(
  "open a project, write in it, archive a chat, put the projects in order, delete one",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const { page, project, names } = await openProjects(app)
    await project("Spring catalogue").click()
    const chats = page.getByRole("main").getByRole("group", { name: "Chats" })
    await chats.getByRole("button", { name: "More about “Print run and paper”" }).click()
    await page.getByRole("menuitem", { name: "Archive" }).click()
    const archived = page.getByRole("main").getByRole("group", { name: "Archived" })
    await archived.getByRole("link", { name: "Print run and paper" }).waitFor()
    expect(await chats.getByRole("link").count()).toBe(2)

    await page.getByRole("textbox", { name: "Message" }).fill("Which paper is the best?")
    await page.keyboard.press("Enter")
    await expect.poll(() => app.window.path()).toMatch(/^\/work\/[0-9a-f-]{36}$/)
    await project("Which paper is the best?").waitFor()
    expect(await names()).toEqual([
      "Spring catalogue",
      "Which paper is the best?",
      "Spring catalogue copy",
      "Pictures for the catalogue",
      "The new shop"
    ])

    await project("The new shop").dragTo(project("Spring catalogue"), {
      targetPosition: { x: 60, y: 4 }
    })
    await expect.poll(async () => (await names())[0]).toBe("The new shop")

    await app.end()
    await app.startSignedIn("--headless")
    const later = await openProjects(app)
    await expect.poll(async () => (await later.names())[0]).toBe("The new shop")
    await later.project("Spring catalogue").click({ button: "right" })
    await later.page.getByRole("menuitem", { name: "Delete project" }).click()
    await later.page.getByRole("button", { name: "Delete", exact: true }).click()
    await expect.poll(later.names).toEqual(["The new shop"])
    // Its chats are still there.
    await later.page.getByRole("link", { name: "Which paper is the best?" }).waitFor()
  }
)
