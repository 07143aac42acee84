/*
 * Asks an agent what is open while the window is elsewhere, and expects the tool's reply to say
 * just that. Project and session are made through the service's client instead of the window,
 * which therefore stays where it was.
 */
import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"

journey("ask an agent what is open beside the conversation", async ({ app }) => {
  const rootPath = makeRepository(app)
  await app.startSignedIn("--headless")
  const code = codeClient(await app.window.page())
  const { id: projectId } = await code.projects.createLocal.mutate({ rootPath, name: "Notes" })
  const { id: sessionId } = await code.sessions.create.mutate({
    projectId,
    hostKind: "local",
    idempotencyKey: "journey-1",
    content: [{ type: "text", text: "What have I open?" }],
    config: { approvalPolicy: "full" }
  })
  const answer = async () => {
    const { messages } = await code.sessions.messages.query({ sessionId })
    // As one string, the reply is found at whatever depth of a message it stands.
    return JSON.stringify(messages)
  }
  // The window shows another page.
  await expect
    .poll(answer)
    .toContain("**desktop-panels.list_tabs**: The app does not show this conversation right now")
})
