/*
 * Sends messages through a started chat service to check that interactions survive a failed
 * request and are gone once a retry succeeds.
 */
import { expect, it } from "vitest"
import { startChatService } from "../../conversation/fixtures/startChatService.ts"
import { chatAppInteractions } from "./chatAppInteractions.ts"

it("keeps what an app has told until a message has got through with it", async () => {
  const service = await startChatService()
  const page = service.openPage()
  await page.ask("first")
  const apps = chatAppInteractions.of({ surface: "chat", contextId: page.chatId })
  const source = { toolCallId: "1", toolName: "a", resourceUri: "ui://a", integrationName: "a" }
  apps.update({ source, content: [{ type: "text", text: "Stall 4" }] }, "replace")
  // Reserving is the way to read what waits. Restoring at once puts the entries back, so that
  // counting uses nothing up.
  const countWaiting = (): number => {
    const entries = apps.reserve()
    apps.restore(entries)
    return entries.length
  }
  // The failing request reserves the entry and has to restore it, so one still waits afterwards.
  service.cloud.fault = { path: "/api/chat/", status: 503 }
  await page.ask("second")
  expect(countWaiting()).toBe(1)
  service.cloud.fault = {}
  await page.conversation.tryAgain()
  await page.settled()
  expect(countWaiting()).toBe(0)
  service.stop()
})
