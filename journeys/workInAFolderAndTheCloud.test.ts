import { execFileSync } from "node:child_process"
import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"

journey(
  "begin sessions of one project here, in a worktree and in the cloud",
  async ({ app }) => {
    const folder = makeRepository(app)
    const author = ["-c", "user.name=Nora", "-c", "user.email=nora@example.com"]
    execFileSync("git", ["add", "."], { cwd: folder })
    execFileSync("git", [...author, "commit", "--quiet", "-m", "Notes"], { cwd: folder })
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 860 })
    const code = codeClient(page)
    const { id } = await code.projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
    await page.getByRole("tab", { name: "Code" }).click()
    await page
      .getByRole("navigation", { name: "Sessions" })
      .getByRole("link", { name: "Notes" })
      .click()
    const heading = page.getByRole("heading", { name: "Notes", exact: true })
    await heading.waitFor()

    const place = page.getByRole("button", { name: /^Where it works: / })
    const begin = async (message: string): Promise<void> => {
      await page.getByRole("textbox", { name: "Message" }).fill(message)
      await page.keyboard.press("Enter")
      await heading.waitFor({ state: "hidden" })
      await page
        .getByRole("navigation", { name: "Where this session is" })
        .getByRole("button")
        .click()
      await heading.waitFor()
    }
    await begin("What is in here?")
    await place.click()
    await page.getByRole("menuitemradio", { name: "In a copy of its own" }).click()
    await begin("Add a second line")

    await place.click()
    await page.getByRole("menuitemradio", { name: "In the cloud" }).click()
    await page.getByRole("dialog").getByRole("button", { name: "New project in the cloud" }).click()
    await page
      .locator("button[aria-label='Where it works: In the cloud']:not([aria-busy])")
      .waitFor()
    await begin("Look around")

    const placesOf = async () =>
      (await code.sessions.list.query({ projectId: id })).items
        .toSorted((one, other) => one.createdAt.localeCompare(other.createdAt))
        .map(({ currentHostKind, worktree = false }) => [currentHostKind, worktree])
    await expect.poll(placesOf).toEqual([
      ["local", false],
      ["local", true],
      ["cloud-sandbox", false]
    ])
    const rows = page.getByRole("region", { name: "Latest first" }).getByRole("link")
    await expect.poll(() => rows.count()).toBe(3)
  },
  240_000
)
