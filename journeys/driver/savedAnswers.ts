import { IpcPortMessages } from "../../shared/rpc/ipcPortMessages.ts"
import type { Page } from "playwright"
import { setTimeout } from "node:timers/promises"

/** What the main process has told a page, by what it was asked. */
export type SavedAnswers = Readonly<Record<string, readonly object[]>>

interface PortMessage {
  readonly _tag: string
  readonly id?: number
  readonly requestId?: number
  readonly tag?: string
  readonly payload?: unknown
}

/** Loads the page anew and keeps all that it hears until it has come to rest. */
export async function saveAnswers(page: Page): Promise<SavedAnswers> {
  await page.addInitScript(noteAnswers)
  await page.reload()
  await setTimeout(5000)
  return page.evaluate(() => Reflect.get(window, "savedAnswers") as SavedAnswers)
}

/** For a copy of the page without a main process: a script that must run before those of the page. */
export function answeringScript(answers: SavedAnswers): string {
  const given = [answers, IpcPortMessages].map((value) =>
    JSON.stringify(value).replaceAll("<", "\\u003c")
  )
  return `(${repeatAnswers.toString()})(${given.join(", ")})`
}

// Both of these run in the page, so they use nothing from outside.

function noteAnswers(): void {
  const saved: Record<string, object[]> = {}
  Object.assign(window, { savedAnswers: saved })
  const asked = new WeakMap<MessagePort, Map<unknown, object[]>>()
  // oxlint-disable-next-line unbound-method -- called on each port in turn
  const post = MessagePort.prototype.postMessage as (this: MessagePort, message: unknown) => void
  MessagePort.prototype.postMessage = function (this: MessagePort, message: PortMessage | null) {
    if (message?._tag === "Request") {
      if (!asked.has(this)) {
        const answers = new Map<unknown, object[]>()
        asked.set(this, answers)
        this.addEventListener("message", ({ data }: MessageEvent<PortMessage>) =>
          answers.get(String(data.requestId))?.push(data)
        )
      }
      const question = JSON.stringify([message.tag, message.payload])
      asked.get(this)?.set(String(message.id), (saved[question] ??= []))
    }
    post.call(this, message)
  }
}

function repeatAnswers(answers: SavedAnswers, messages: typeof IpcPortMessages): void {
  addEventListener("message", ({ source, data }) => {
    if (source !== window || data !== messages.REQUEST) return
    const { port1, port2 } = new MessageChannel()
    port1.addEventListener("message", ({ data }: MessageEvent<PortMessage>) => {
      if (data._tag !== "Request") return
      const question = JSON.stringify([data.tag, data.payload])
      for (const answer of answers[question] ?? []) {
        port1.postMessage({ ...answer, requestId: data.id })
      }
    })
    port1.start()
    postMessage(messages.PORT, location.origin, [port2])
  })
}
