import { ModelContextPolyfill } from "./ModelContextPolyfill.ts"
import { ToolActivatedEvent, ToolCancelEvent } from "./ToolEvents.ts"

/** Gives the page `document.modelContext`. Only for secure pages whose browser has none. */
export function installWebMCP(): void {
  Object.defineProperty(document, "modelContext", {
    value: new ModelContextPolyfill(document),
    enumerable: true
  })
  Object.assign(window, { ToolActivatedEvent, ToolCancelEvent })
}
