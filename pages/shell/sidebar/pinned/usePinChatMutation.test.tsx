/*
 * Checks that two opposite changes made in one click reach the service in the order of the calls,
 * although the first answer is held back until the second has had time to overtake it.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { usePinChatMutation, type PinVariables } from "./usePinChatMutation.ts"

it("leaves a chat as the user wanted it last, however late the service answers", async () => {
  const first = Promise.withResolvers<void>()
  const answers = [first.promise]
  const done: boolean[] = []
  answerService({
    "chat.setPinned": async ({ pinned }: PinVariables) => {
      // The first call takes the held promise. The second finds the array empty and would finish
      // at once, so without one shared scope the result would be [false, true].
      await answers.shift()
      done.push(pinned)
    }
  })
  await mount(<PinAndTakeOff />)
  await page.getByRole("button").click()
  // Time for the second change to get ahead of the first one.
  await new Promise((resolve) => setTimeout(resolve, 50))
  first.resolve()
  await expect.poll(() => done).toEqual([true, false])
})

function PinAndTakeOff() {
  const { mutate } = usePinChatMutation({ productType: "work" }).mutation
  const pinAndTakeOff = () => {
    mutate({ chatId: "milk", pinned: true })
    mutate({ chatId: "milk", pinned: false })
  }
  return <button onClick={pinAndTakeOff}>Pin and take it off</button>
}
