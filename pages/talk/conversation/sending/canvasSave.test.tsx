/*
 * Mounts a component just to get hold of the hook's result, and keeps the save pending to see what
 * is sent before and after it.
 */
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { useCanvasSaveBeforeSend, type CanvasSaveBeforeSend } from "./useCanvasSaveBeforeSend.ts"

it("sends a message once, after the document was saved", async () => {
  const { promise: saved, resolve: save } = Promise.withResolvers<void>()
  const sent: string[] = []
  const send = async (text: string) => sent.push(text) > 0
  let sending: CanvasSaveBeforeSend | undefined
  function Chat() {
    sending = useCanvasSaveBeforeSend(() => saved)
    return null
  }
  await mount(<Chat />)
  const { sendMessageAfterCanvasSave } = sending!
  const first = sendMessageAfterCanvasSave(() => false, send, "first")
  // The first message still waits for the save, so the second is refused, not queued.
  expect(await sendMessageAfterCanvasSave(() => false, send, "second")).toBe(false)
  expect(sent).toEqual([])
  save()
  expect(await first).toBe(true)
  // Nothing is pending any more: here the first argument's true is what blocks.
  expect(await sendMessageAfterCanvasSave(() => true, send, "blocked")).toBe(false)
  expect(sent).toEqual(["first"])
})
