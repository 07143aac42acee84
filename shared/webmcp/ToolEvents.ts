import { toText } from "./readToolDefinition.ts"

type Init = (EventInit & { readonly toolName?: string }) | null

class ToolEvent extends Event {
  readonly #toolName: string

  constructor(type: string, init: Init) {
    if (type === undefined) throw new TypeError("An event needs a type")
    super(type, init ?? {})
    this.#toolName = toText(init?.toolName ?? "")
  }

  get toolName(): string {
    return this.#toolName
  }
}

// Each has a constructor of its own, so that it counts one parameter as events of the browser do.

/** A tool of this document starts to run. */
export class ToolActivatedEvent extends ToolEvent {
  constructor(type: string, init: Init = {}) {
    super(type, init)
  }
}

/** Who had a tool run no longer wants its answer. */
export class ToolCancelEvent extends ToolEvent {
  constructor(type: string, init: Init = {}) {
    super(type, init)
  }
}
