/* oxlint-disable unicorn/require-post-message-target-origin -- ports have none */
import { describe, expect, it, vi } from "vitest"
import { ChannelPort } from "../../../desktop-shell/wire/ChannelPort.ts"
import { toRpcPort } from "./RpcPort.ts"

// Both kinds run through the same tests, because `toRpcPort` takes another branch for a port with
// `addEventListener` than for one with `on`.
describe.each([
  {
    kind: "a browser's ports",
    makePair: () => {
      const { port1, port2 } = new MessageChannel()
      return [port1, port2] as const
    }
  },
  {
    kind: "the shell's ports",
    makePair: () => ChannelPort.pair()
  }
])("$kind", ({ makePair }) => {
  const makePorts = () => {
    const [near, far] = makePair()
    return [toRpcPort(near), toRpcPort(far)] as const
  }

  it("keep what was posted before anybody listened", async () => {
    const [near, far] = makePair()
    // Posted before `far` is wrapped: it must wait in the port until `toRpcPort` starts it a
    // microtask later, when `heard` is attached.
    near.postMessage("early")
    const heard = vi.fn()
    toRpcPort(far).onMessage(heard)
    await vi.waitFor(() => expect(heard).toHaveBeenCalledWith("early"))
    near.close()
  })

  it("carry messages to all listeners but the removed ones", async () => {
    const [near, far] = makePorts()
    const [heard, removed] = [vi.fn(), vi.fn()]
    far.onMessage(heard)
    const remove = far.onMessage(removed)
    remove()
    // Removing twice must be harmless.
    remove()
    near.postMessage({ a: 1 })
    near.postMessage(2)
    await vi.waitFor(() => expect(heard.mock.calls).toEqual([[{ a: 1 }], [2]]))
    expect(removed).not.toHaveBeenCalled()
    near.close()
  })

  it("tell a close to the other end only, once", async () => {
    const [near, far] = makePorts()
    const [own, told, removed] = [vi.fn(), vi.fn(), vi.fn()]
    near.onClose(own)
    far.onClose(told)
    far.onClose(removed)()
    near.close()
    await vi.waitFor(() => expect(told).toHaveBeenCalled())
    // Closing either end again must not tell `told` a second time.
    far.close()
    near.close()
    // `own` stays at 0 because `close` clears `isOpen` before it closes the port, so `hearClose`
    // returns early.
    expect([own, told, removed].map((listener) => listener.mock.calls.length)).toEqual([0, 1, 0])
  })
})
