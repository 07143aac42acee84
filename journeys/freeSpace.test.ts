/*
 * Deletes a session in the settings and measures on disk whether the promised space is really
 * free. A repository with one big file is committed first, so that the session's worktree holds a
 * second copy of it. The size of the app's data is taken before and after, and both the menu and
 * the message have to name the same 40 MB.
 */
import { execFileSync } from "node:child_process"
import { writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"

/** Whole megabytes, as the disk counts them. */
const takenBy = (folder: string): number =>
  Math.round(Number.parseInt(execFileSync("du", ["-sk", folder]).toString()) * 1.024e-3)

journey("free space in the settings: the disk has what was promised", async ({ app }) => {
  const folder = makeRepository(app)
  // 40,000,000 bytes are about 39,063 blocks of 1024 bytes as du counts them; times 0.001024 that
  // makes 40.0005, rounded to 40.
  writeFileSync(join(folder, "film.raw"), Buffer.alloc(40_000_000, "frame"))
  const git = (...args: readonly string[]) => execFileSync("git", args, { cwd: folder })
  git("add", "--all")
  // Name and address are given here, so that the commit does not depend on the git settings of the
  // computer.
  git("-c", "user.name=Ada", "-c", "user.email=ada@localhost", "commit", "--quiet", "-m", "Begin")
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  // Beside the dialog there is room for what the app tells meanwhile.
  await page.setViewportSize({ width: 1280, height: 1000 })
  const code = codeClient(page)
  const project = await code.projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
  const { id } = await code.sessions.create.mutate({
    projectId: project.id,
    hostKind: "local",
    idempotencyKey: "journey-1",
    content: [{ type: "text", text: "What is in here?" }],
    worktree: { kind: "auto", prompt: "Look around" }
  })
  const isAtRest = async () => (await code.sessions.byId.query({ id })).waitKind
  // A session still at work could write files between the two measurements.
  await expect.poll(isAtRest, { timeout: 60_000 }).toBe("idle")
  const before = takenBy(app.userData)

  const search = page.getByRole("combobox", { name: "Search settings" })
  // Polled: the keys are pressed again at each try until the search field is visible.
  const openSettings = async () => {
    await page.keyboard.press("Control+Comma")
    return search.isVisible()
  }
  await expect.poll(openSettings).toBe(true)
  await search.fill("disk space")
  await page.keyboard.press("Enter")
  await page.getByRole("button", { name: /^What can be done with/ }).click()
  await page.getByRole("menuitem", { name: "Delete (frees 40 MB)" }).click()
  await page.getByRole("button", { name: "Delete session" }).click()
  await page.getByText("40 MB are free again.").waitFor()
  // One megabyte less than promised is allowed, since both sizes are rounded and the app may write
  // other files meanwhile.
  expect(before - takenBy(app.userData)).toBeGreaterThanOrEqual(39)
  expect((await code.sessions.list.query({ projectId: project.id })).items).toEqual([])
})
