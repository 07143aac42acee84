import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"

journey(
  "let an answer write down knowledge, mend it, go back to last week, and ask about it",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    await (await app.cloud()).answerAtOnce()
    const page = await app.window.page()
    await page
      .getByRole("textbox", { name: "Message" })
      .fill("Write into my knowledge what the power failure taught us")
    await page.keyboard.press("Enter")
    await page
      .getByRole("article", { name: "Assistant" })
      .getByRole("link", { name: "Cold room" })
      .click()

    const panel = page.getByRole("complementary", { name: "Cold room" })
    // What the answer has just written.
    await panel.getByText("you then have 4 hours and 40 minutes").waitFor()
    await panel.getByText("Soft cheese stays below 7 °C").click({ clickCount: 3 })
    await page.getByRole("button", { name: "Comment", exact: true }).click()
    await page.getByRole("textbox", { name: "Comment" }).fill("6 °C instead of 7 °C")
    await page.keyboard.press("Control+Enter")
    await panel.getByText("Soft cheese stays below 6 °C").waitFor()

    await openAccountPage(app, "Knowledge")
    const document = page.getByTestId("knowledge-document")
    await document.getByRole("link", { name: /^Cold room/ }).click()
    await page.getByRole("button", { name: "Earlier versions" }).click()
    await page.getByRole("menuitem", { name: /Nora Lindqvist/ }).click()
    await document.getByRole("deletion").getByText("8").first().waitFor()
    await page.getByRole("button", { name: "Go back to this version" }).click()
    await document.getByText("Soft cheese stays below 8 °C").waitFor()
    expect(await document.getByText("4 hours and 40 minutes").count()).toBe(0)

    await document.getByText("Soft cheese stays below 8 °C").click({ clickCount: 3 })
    await page.getByRole("button", { name: "Comment", exact: true }).click()
    await page.getByRole("textbox", { name: "Comment" }).fill("5 °C instead of 8 °C")
    await page.keyboard.press("Enter")
    await page.getByText("Your comment stands in your next chat").waitFor()
    await page.getByRole("button", { name: "More actions" }).click()
    await page.getByRole("menuitem", { name: "New chat about this topic" }).click()
    await page.getByRole("textbox", { name: "Message" }).getByText("Dairy").waitFor()
    await page.getByText("5 °C instead of 8 °C").waitFor()
  }
)

journey(
  "type in a document while the service fails, and find every word after a restart",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    const page = await openAccountPage(app, "Knowledge")
    await page
      .getByTestId("knowledge-document")
      .getByRole("link", { name: /^Cold room/ })
      .click()
    await page.getByRole("button", { name: "Edit" }).click()
    const editor = page.getByRole("textbox", { name: "Cold room" })
    await cloud.disturb({ path: "knowledgeBase.save", status: 503 })
    await editor.getByText("The room is 14 m²").click()
    await page.keyboard.press("Home")
    await page.keyboard.insertText("Careful! ")
    await page.getByText("Not saved yet").waitFor()
    await page.reload()
    await page.getByText("Careful! The room is 14 m²").waitFor()
    await cloud.disturb({})
    await page.getByText("Saved", { exact: true }).waitFor()
    const stored = await page.evaluate(async () =>
      (await fetch("/api/knowledge-files/dairy/cold-room.md")).text()
    )
    expect(stored).toContain("Careful! The room is 14 m²")
    // What nobody is shown in the text is still there.
    expect(stored).toContain("[Owner](knowledge-metadata:owner=nora)")
    expect(stored).toContain("<!-- Written from the log")

    // Somebody else has written there when the next word is saved.
    await page.getByRole("button", { name: "Edit" }).click()
    await page.evaluate(writeElsewhere)
    await editor.getByText("Careful!").click()
    await page.keyboard.press("End")
    await page.keyboard.insertText(" Cold!")
    await page.getByRole("button", { name: "Compare" }).click()
    const document = page.getByTestId("knowledge-document")
    await document.getByRole("deletion").filter({ hasText: "16" }).waitFor()
    await page.getByRole("button", { name: "Keep mine" }).click()
    await document.getByText("14 m² and stands on the north side. Cold!").waitFor()
    await page.getByText("Saved", { exact: true }).waitFor()
  }
)

journey(
  "have the next start send what the service had not taken, on whatever page that begins",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    const page = await openAccountPage(app, "Knowledge")
    await page
      .getByTestId("knowledge-document")
      .getByRole("link", { name: /^Cold room/ })
      .click()
    await page.getByRole("button", { name: "Edit" }).click()
    await cloud.disturb({ path: "knowledgeBase.save", status: 503 })
    await page.getByRole("textbox", { name: "Cold room" }).getByText("The room is 14 m²").click()
    await page.keyboard.press("Home")
    await page.keyboard.insertText("Careful! ")
    await page.getByText("Not saved yet").waitFor()

    await openAccountPage(app, "Libraries")
    await page.getByRole("link", { name: "Contracts" }).click()
    await cloud.disturb({ path: "library.updateLibrary", status: 503 })
    await page.getByRole("textbox", { name: "Name of the library" }).fill("Leases")
    await page.getByText(/couldn’t be saved yet/).waitFor()
    await app.end()

    await cloud.disturb({})
    await app.startSignedIn("--headless", "wendle://tasks")
    const later = await app.window.page()
    const read = (path: string) =>
      later.evaluate(async (address) => (await fetch(address)).text(), path)
    await expect
      .poll(() => read("/api/knowledge-files/dairy/cold-room.md"))
      .toContain("Careful! The room is 14 m²")
    await expect.poll(() => read("/api/trpc/library.all?batch=1&input=%7B%7D")).toContain("Leases")
  }
)

journey(
  "change the organization in the middle of a sentence, and lose no word",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    const page = await openAccountPage(app, "Knowledge")
    await page
      .getByTestId("knowledge-document")
      .getByRole("link", { name: /^Cold room/ })
      .click()
    await page.getByRole("button", { name: "Edit" }).click()
    await page.getByRole("textbox", { name: "Cold room" }).getByText("The room is 14 m²").click()
    await page.keyboard.press("Home")
    await cloud.disturb({ path: "knowledgeBase.save", delayMs: 1000 })
    await page.keyboard.insertText("Careful! ")
    await expect
      .poll(async () =>
        (await cloud.arrived()).some((request) => request.includes("knowledgeBase.save"))
      )
      .toBe(true)
    await page.keyboard.insertText("Cold! ")
    await page.getByRole("button", { name: "Nora Lindqvist" }).click()
    await page.getByRole("button", { name: "Tidewater Studio" }).click()
    await page.getByText("Halden Stadtwerke").click()
    await page.getByRole("dialog").waitFor({ state: "detached" })
    const stored = await page.evaluate(async () =>
      (await fetch("/api/knowledge-files/dairy/cold-room.md")).text()
    )
    expect(stored).toContain("Careful! Cold! The room is 14 m²")
  }
)

/** In the page: saves the document as another window of the same person would. */
async function writeElsewhere(): Promise<void> {
  // What a page runs can use nothing that stands outside.
  // oxlint-disable-next-line unicorn/consistent-function-scoping
  const ask = async (procedure: string, init?: RequestInit) => {
    const answer = await fetch(`/api/trpc/knowledgeBase.${procedure}`, init)
    return (await answer.json()) as { result: { data: { json: { document: SavedDocument } } } }[]
  }
  const input = encodeURIComponent('{"0":{"json":{"path":["dairy","cold-room.md"]}}}')
  const [read] = await ask(`readerNode?batch=1&input=${input}`)
  const { content, versionId, target } = read!.result.data.json.document
  const save = {
    path: target.path,
    content: content.replace("14 m²", "16 m²"),
    editSessionId: "elsewhere",
    expectedCurrentVersionId: versionId
  }
  await ask("save?batch=1", {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify({ 0: { json: save } })
  })
}

interface SavedDocument {
  readonly content: string
  readonly versionId: string
  readonly target: { readonly path: string }
}
