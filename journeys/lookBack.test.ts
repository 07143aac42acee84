import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"

journey("look back at one's sessions, and let an agent check what was found", async ({ app }) => {
  const folder = makeRepository(app)
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  const { projects, sessions } = codeClient(page)
  const { id: projectId } = await projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
  const content = [{ type: "text" as const, text: "Look at the notes" }]
  for (const idempotencyKey of ["first", "second"]) {
    const request = { projectId, hostKind: "local", idempotencyKey, content }
    const { id } = await sessions.create.mutate(request)
    await expect.poll(async () => (await sessions.byId.query({ id })).waitKind).toBe("idle")
  }

  await page.getByRole("tab", { name: "Code" }).click()
  await page.getByRole("button", { name: /Nora Lindqvist/ }).click()
  await page.getByText("Self-review").click()
  await page.getByRole("button", { name: "Look back now" }).click()
  const card = page.getByRole("listitem").filter({ hasText: "Start here" })
  await card.getByRole("button", { name: "Take it on" }).click()

  // The whole prompt stands in the composer of a new session, and nobody sends it but the user.
  const composer = page.getByRole("textbox", { name: "Message" })
  await composer.getByText("Check the claim against the code first").waitFor()
  expect(await page.getByText(/^Worked for/).count()).toBe(0)
  await composer.press("Enter")
  await page.getByText(/^Worked for/).waitFor()
  expect(await composer.getByText("Check the claim").count()).toBe(0)
})
