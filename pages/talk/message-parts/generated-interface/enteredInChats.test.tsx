/*
 * Checks the cycle of taking and restoring entered values for one chat, on the shared store: a
 * block that was taken is not given again until restore() hands it back.
 */
import { expect, it } from "vitest"
import { enteredValuesSource } from "../../host/index.ts"
import { enteredInChats } from "./enteredInChats.ts"

const take = () => enteredValuesSource.take!("a")

it("gives what was entered to one message, and to the next when that did not get through", () => {
  const place = { chatId: "a", messageId: "m", messageVersion: 1 }
  enteredInChats.store.save("order", { place, values: { guests: 12 } })
  const first = take()
  expect(first.blocks).toEqual([{ messageId: "m", messageVersion: 1, values: { guests: 12 } }])
  expect(take().blocks).toEqual([])
  first.restore()
  expect(take().blocks).toEqual(first.blocks)
})
