import { randomUUID } from "node:crypto"
import type { ProtocolSession } from "../browser/Protocol.ts"
import type { Rectangle } from "../interface/geometry.ts"
import type { ThemeName } from "../interface/System.ts"
import { ignore, type AdoptTarget } from "../pages/PageTargets.ts"
import { boxDocument } from "./boxDocument.ts"
import { fitWindow } from "./fitWindow.ts"

export interface BoxWindow {
  /** Opens a window at an address that no other page has. */
  readonly open: (address: string, adopt: AdoptTarget) => Promise<void>
  /** The box stands in the middle of it. */
  readonly over: Rectangle
  readonly theme: ThemeName
  readonly onShown: () => void
}

/**
 * Asks in a small window of its own, whose empty document `ask` fills. Null is the answer of closing it
 * and of an abort.
 */
export async function askInWindow<Answer>(
  { open, over, theme, onShown }: BoxWindow,
  ask: (session: ProtocolSession) => Promise<Answer | null>,
  signal?: AbortSignal
): Promise<Answer | null> {
  if (signal?.aborted) return null
  const { promise: pressed, resolve, reject } = Promise.withResolvers<Answer | null>()
  const cancel = () => resolve(null)
  signal?.addEventListener("abort", cancel)
  let isOpen = false
  try {
    await open(`${boxDocument}#${randomUUID()}`, (target) => {
      isOpen = true
      const { session, protocol, targetId } = target
      session.on("Page.domContentEventFired", () => {
        ask(session).then(resolve, reject)
        void fitWindow(target, over).catch(ignore)
        onShown()
      })
      const features = [{ name: "prefers-color-scheme", value: theme }]
      void session.send("Emulation.setEmulatedMedia", { features }).catch(ignore)
      void session.send("Page.enable").catch(ignore)
      const close = () => protocol.send("Target.closeTarget", { targetId })
      void pressed.then(close, close).catch(ignore)
    })
    if (!isOpen) throw new Error("The browser ended before it showed the message box")
    return await pressed
  } finally {
    signal?.removeEventListener("abort", cancel)
  }
}
