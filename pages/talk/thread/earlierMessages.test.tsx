/*
 * Mounts a small component with the mark and a load button, lets the first load of older messages
 * fail and the second succeed, and checks the notice and the cache.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { someTurns } from "../../../shared/records/chat/fixtures/aMessage.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../service/account/examples/answerService.ts"
import { getChatMessagesCache } from "../chat-data/index.ts"
import { EarlierMessagesMark } from "./EarlierMessagesMark.tsx"
import { useEarlierMessages } from "./useEarlierMessages.ts"

function Beginning() {
  const earlier = useEarlierMessages("chat", true)
  return (
    earlier && (
      <>
        <EarlierMessagesMark {...earlier} />
        <button onClick={() => void earlier.history.load()}>Scroll up</button>
      </>
    )
  )
}

it("says that older messages don't come, and asks for them again", async () => {
  const turns = someTurns(40)
  // The service reads this on each call, so flipping it between the two loads is what makes the
  // retry succeed.
  let isReachable = false
  answerService({
    "message.all": () => {
      if (!isReachable) throw new Error("Not there")
      return { items: turns.slice(0, 40) }
    }
  })
  const cache = getChatMessagesCache()
  // The newest 40 messages are cached before mounting; the service holds the 40 before them, so a
  // load that works leaves 40 + 40 = 80.
  cache.setNewest({ chatId: "chat" }, { items: turns.slice(40) })
  await mount(<Beginning />)
  await page.getByText("Scroll up").click()
  await expect.element(page.getByText("Older messages couldn’t be loaded.")).toBeVisible()
  isReachable = true
  await page.getByRole("button", { name: "Try again" }).click()
  await expect.element(page.getByText("Older messages couldn’t be loaded.")).not.toBeInTheDocument()
  expect(cache.getData({ chatId: "chat" })?.items).toHaveLength(80)
})
