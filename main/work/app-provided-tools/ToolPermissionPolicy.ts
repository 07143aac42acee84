import type { AppProvidedToolCall } from "#shared/records/app-provided-tools/rpc.ts"

/** What the user lets tools do. */
export class ToolPermissionPolicy {
  readonly #allowed = new Set<string>()
  #people = 0

  allow(call: AppProvidedToolCall): void {
    this.#allowed.add(keyOf(call))
  }

  isAllowed(call: AppProvidedToolCall): boolean {
    return this.#allowed.has(keyOf(call))
  }

  /** The next person decides anew. */
  forget(): void {
    this.#allowed.clear()
    this.#people += 1
  }

  /** Another number once something else holds for the tool. So far that is only another person. */
  generation(_name: string): number {
    return this.#people
  }
}

/** A yes to one tool is none to another under the same id. */
const keyOf = ({ callbackId, name }: AppProvidedToolCall): string =>
  JSON.stringify([callbackId, name])
