/*
 * Switches between two organizations at awkward moments: during page loads, while a question is
 * being sent, and through a link from outside. The journeys check that the address, the drafts and
 * the projects stay with the organization they belong to. Which one is active is read from the
 * account menu, which is opened and closed again for this.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("change the organization while a page loads; then go back ten times", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 800 })
  // Leaves several entries in the history to go back to. Each path is awaited, so that no click
  // overtakes the one before.
  for (const surface of ["Chat", "Work", "Chat"]) {
    await page.getByRole("tab", { name: surface }).click()
    await expect.poll(() => app.window.path()).toBe(`/${surface.toLowerCase()}`)
  }

  await openAccountMenu(page)
  await page.getByRole("button", { name: "Tidewater Studio" }).click()
  // Slows the answers by 300 ms, so that going back falls into the middle of the change.
  await (await app.cloud()).disturb({ delayMs: 300 })
  await page.getByText("Halden Stadtwerke").click()
  await page.evaluate("history.back()")
  await page.getByRole("dialog").waitFor({ state: "detached" })
  await isAt(page, "Halden Stadtwerke")

  // Home leads on to a surface.
  await expect.poll(() => app.window.path()).not.toBe("/")
  const address = page.url()
  // What the page knows by heart is gone then.
  await page.reload()
  // Ten steps are more than the three surfaces visited above. None of them may lead back into the
  // former organization, so the address must stay the same.
  for (let step = 0; step < 10; step++) await page.evaluate("history.back()")
  await isAt(page, "Halden Stadtwerke")
  expect(page.url()).toBe(address)
})

journey("ask while the organization changes: the question waits for its own", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 800 })
  // Collects the requests that send a question; it has to stay empty through the change.
  const asked: string[] = []
  page.on("request", (request) => {
    if (request.url().endsWith("/chat/send")) asked.push(request.url())
  })
  await openAccountMenu(page)
  await page.getByRole("button", { name: "Tidewater Studio" }).click()
  await page.getByText("Halden Stadtwerke").waitFor()
  const cloud = await app.cloud()
  // Three seconds leave time to write and send the question while the change is still under way.
  await cloud.disturb({ path: "setActiveOrganization", delayMs: 3000 })
  await page.getByText("Halden Stadtwerke").click()
  await page.keyboard.press("Escape")
  await page.getByRole("textbox", { name: "Message" }).fill("For the studio only")
  await page.keyboard.press("Enter")
  const question = page.getByRole("article", { name: "You" })
  await question.waitFor()
  // The question first shows up and then goes away with the old organization. Without the wait for
  // its appearance, its absence would prove nothing.
  await question.waitFor({ state: "detached" })
  await isAt(page, "Halden Stadtwerke")
  expect(asked).toEqual([])

  await cloud.disturb({})
  await openAccountMenu(page)
  await page.getByRole("button", { name: "Halden Stadtwerke" }).click()
  await page.getByText("Tidewater Studio").click()
  // Back in its own organization the unsent question is there again, now as a quotation.
  await page.getByRole("blockquote").getByText("For the studio only").waitFor()
})

/** Halden Stadtwerke, and its first workspace. */
const elsewhere = {
  organizationId: "0b7c7a52-3f0e-4c0d-9a3e-5d1f6c2e8a02",
  workspaceId: "6f1f4a0e-8f0b-4a53-8f43-0f4f0a6b2c01"
}

journey(
  "follow a link to another organization, and go back: each keeps its own",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 800 })
    const field = page.getByRole("textbox", { name: "Message" })
    await field.click()
    await page.keyboard.type("For the studio only")

    // The JSON holds quotes and braces, so it is encoded to fit into one parameter of the link.
    const context = encodeURIComponent(JSON.stringify(elsewhere))
    // The app is already running; the link arrives through a further start, and the open page must
    // follow it.
    await app.startAndEnd("--headless", `wendle://work?share_context=${context}&draft=Moin`)
    await isAt(page, "Halden Stadtwerke")
    await expect.poll(async () => (await field.innerText()).trim()).toBe("Moin")

    await openAccountMenu(page)
    await page.getByRole("button", { name: "Halden Stadtwerke" }).click()
    await page.getByText("Tidewater Studio").click()
    await page.getByRole("dialog").waitFor({ state: "detached" })
    // The draft “Moin” from the link stays behind, and the words typed before the link came are
    // back.
    await expect.poll(async () => (await field.innerText()).trim()).toBe("For the studio only")
    await isAt(page, "Tidewater Studio")

    await page.getByRole("tab", { name: "Code" }).click()
    const sessions = page.getByRole("navigation", { name: "Sessions" })
    const project = sessions.getByRole("link", { name: "Web shop" })
    await project.waitFor()
    await openAccountMenu(page)
    await page.getByRole("button", { name: "Tidewater Studio" }).click()
    await page.getByText("Halden Stadtwerke").click()
    await page.getByRole("dialog").waitFor({ state: "detached" })
    await page.getByRole("tab", { name: "Code" }).click()
    // Shows that the list of the new organization has loaded. A count taken sooner could be zero
    // just because nothing was there yet.
    await page.getByText("Without a project").waitFor()
    expect(await project.count()).toBe(0)
  }
)

const openAccountMenu = (page: Page) => page.getByRole("button", { name: "Nora Lindqvist" }).click()

/**
 * Leaves the menu closed and waits until it is gone, so that the next step can open it again.
 */
async function isAt(page: Page, organization: string): Promise<void> {
  await openAccountMenu(page)
  await page.getByRole("button", { name: organization }).waitFor()
  await page.keyboard.press("Escape")
  await page.getByRole("dialog").waitFor({ state: "detached" })
}
