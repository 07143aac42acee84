import { setTimeout } from "node:timers/promises"
import type { Page } from "playwright"
import { IpcPortMessages } from "../../shared/desktop/rpc/ipcPortMessages.ts"

/** What a page was told that had drawn its first screen. */
export interface SavedAnswers {
  /** By the main process, for what it was asked. */
  readonly main: Readonly<Record<string, readonly object[]>>
  /** By the service, for its procedures. A page in a plain browser asks it by itself. */
  readonly service: Readonly<Record<string, string>>
}

const firstProcedures = ["user.session", "settings.get", "client.env", "chatWork.isMigrated"]

interface PortMessage {
  readonly _tag?: string
  readonly id?: number
  readonly requestId?: number
  readonly tag?: string
  readonly payload?: unknown
}

/** Loads the page anew and keeps all that it hears until it has come to rest. */
export async function saveAnswers(page: Page): Promise<SavedAnswers> {
  await page.addInitScript(noteAnswers)
  await page.evaluate("location.reload()")
  await setTimeout(10_000)
  const service: Record<string, string> = {}
  for (const name of firstProcedures) {
    service[name] = await page.evaluate(
      async (path) => (await fetch(path)).text(),
      `/api/trpc/${name}`
    )
  }
  const main = await page.evaluate(() => Reflect.get(window, "savedAnswers") as object)
  return { main: main as SavedAnswers["main"], service }
}

/** For a copy of the page without a main process: a script that must run before those of the page. */
export function answeringScript({ main }: SavedAnswers): string {
  const given = [main, IpcPortMessages].map((value) =>
    JSON.stringify(value).replaceAll("<", "\\u003c")
  )
  return `(${repeatAnswers.toString()})(${given.join(", ")})`
}

// Both of these run in the page, so they use nothing from outside. Each page writes under a name of its
// own, which is no part of a question.

function noteAnswers(): void {
  const saved: Record<string, object[]> = {}
  Object.assign(window, { savedAnswers: saved })
  const asked = new WeakMap<MessagePort, Map<unknown, object[]>>()
  // oxlint-disable-next-line unbound-method -- called on each port in turn
  const post = MessagePort.prototype.postMessage as (this: MessagePort, message: unknown) => void
  MessagePort.prototype.postMessage = function (this: MessagePort, message: PortMessage | null) {
    const { _tag: kind, id, tag, payload } = message ?? {}
    if (kind === "Request") {
      if (!asked.has(this)) {
        const answers = new Map<unknown, object[]>()
        asked.set(this, answers)
        this.addEventListener("message", ({ data }: MessageEvent<PortMessage>) =>
          answers.get(String(data.requestId))?.push(data)
        )
      }
      const question = JSON.stringify([tag, payload], (key, value) =>
        key === "writer" ? null : (value as unknown)
      )
      asked.get(this)?.set(String(id), (saved[question] ??= []))
    }
    post.call(this, message)
  }
}

function repeatAnswers(answers: SavedAnswers["main"], messages: typeof IpcPortMessages): void {
  const language = { getLocale: async () => "en", onLocaleChange: () => () => {} }
  Object.assign(window, { __I18N__: language })
  addEventListener("message", ({ source, data }) => {
    if (source !== window || data !== messages.REQUEST) return
    const { port1, port2 } = new MessageChannel()
    port1.addEventListener("message", ({ data: message }: MessageEvent<PortMessage>) => {
      const { _tag: kind, id, tag, payload } = message
      if (kind !== "Request") return
      const question = JSON.stringify([tag, payload], (key, value) =>
        key === "writer" ? null : (value as unknown)
      )
      for (const answer of answers[question] ?? []) {
        port1.postMessage({ ...answer, requestId: id })
      }
    })
    port1.start()
    postMessage(messages.PORT, location.origin, [port2])
  })
}
