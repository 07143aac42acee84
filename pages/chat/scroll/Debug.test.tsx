/*
 * Presses Home five times in a long conversation and prints the key, scroll and scrollend events
 * in their order, each with the scroll position at that moment.
 */
import { it } from "vitest"
import { openConversation, someMessages } from "./fixtures/openConversation.tsx"
it("debug", async () => {
  const chat = await openConversation({ items: someMessages(100) })
  const log: string[] = []
  for (const type of ["keydown", "scroll", "scrollend"]) chat.viewport.addEventListener(type, () => log.push(`${type} ${Math.round(chat.viewport.scrollTop)} ${chat.keys[0]}`))
  for (let i = 0; i < 5; i++) { await chat.press("{Home}"); log.push("--- " + chat.viewport.scrollTop) }
  console.log(log.join("\n"))
})
