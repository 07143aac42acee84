export type MetafileConversion =
  /** The picture as SVG, in base64. */
  | { readonly ok: true; readonly imageData: string; readonly mimeType: "image/svg+xml" }
  | { readonly ok: false; readonly reason: string; readonly message: string }

/** In characters of base64. */
export const MAX_STORE_BYTES = 64 * 1024 * 1024

const BUDGET_EXCEEDED: MetafileConversion = {
  ok: false,
  reason: "budget-exceeded",
  message: "Converted metafiles take too much memory."
}

/** Converted pictures by their base64 text, failures included. What no longer fits fails. */
export class MetafileConversionStore {
  readonly #results = new Map<string, MetafileConversion>()
  #bytes = 0

  get size(): number {
    return this.#results.size
  }

  has(key: string): boolean {
    return this.#results.has(key)
  }

  get(key: string): MetafileConversion | undefined {
    return this.#results.get(key)
  }

  set(key: string, result: MetafileConversion): void {
    const length = result.ok ? result.imageData.length : 0
    const fits = this.#bytes + length <= MAX_STORE_BYTES
    if (fits) this.#bytes += length
    this.#results.set(key, fits ? result : BUDGET_EXCEEDED)
  }
}
