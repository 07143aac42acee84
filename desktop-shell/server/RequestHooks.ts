import type { WebRequest } from "../interface/Session.ts"

export type Decision = "allow" | "cancel"
export type DecideRequest = (request: WebRequest) => Decision | Promise<Decision>

/** What has a say before a request is answered. */
export class RequestHooks {
  #hooks = new Set<{ readonly pattern: RegExp; readonly decide: DecideRequest }>()

  /** `pattern` is an address in which `*` stands for any text. */
  add(pattern: string, decide: DecideRequest): () => void {
    const literal = pattern.split("*").map((text) => text.replaceAll(/[\\^$.*+?()[\]{}|]/g, "\\$&"))
    const hook = { pattern: new RegExp(`^${literal.join(".*")}$`, "s"), decide }
    this.#hooks.add(hook)
    return () => this.#hooks.delete(hook)
  }

  async isAllowed(request: WebRequest): Promise<boolean> {
    for (const { pattern, decide } of this.#hooks) {
      if (pattern.test(request.url) && (await decide(request)) === "cancel") return false
    }
    return true
  }
}
