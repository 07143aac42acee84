import { isObject } from "./readToolDefinition.ts"

/** What stands behind the `on…` members of an object, which work as on the browser's own objects. */
export class EventHandlers {
  readonly #target: EventTarget
  readonly #handlers = new Map<string, object>()

  constructor(target: EventTarget) {
    this.#target = target
  }

  get(type: string): object | null {
    return this.#handlers.get(type) ?? null
  }

  /** A handler that takes another's place keeps its turn among the listeners. */
  set(type: string, handler: unknown): void {
    if (isObject(handler)) {
      this.#handlers.set(type, handler)
      this.#target.addEventListener(type, this.#handle)
    } else {
      this.#handlers.delete(type)
      this.#target.removeEventListener(type, this.#handle)
    }
  }

  readonly #handle = (event: Event) => {
    const handler = this.#handlers.get(event.type)
    if (typeof handler !== "function") return
    if (handler.call(this.#target, event) === false) event.preventDefault()
  }
}
