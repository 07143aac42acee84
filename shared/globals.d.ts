/** The few things beside the language that pages and main process have in common. */

declare class URL {
  constructor(url: string | URL, base?: string | URL)
  /**
   * Gives null for text that is no URL, where the constructor throws.
   */
  static parse(url: string, base?: string | URL): URL | null
  hash: string
  host: string
  hostname: string
  readonly href: string
  readonly origin: string
  password: string
  pathname: string
  port: string
  protocol: string
  search: string
  readonly searchParams: URLSearchParams
  username: string
}

declare class URLSearchParams {
  constructor(query: string)
  delete(name: string): void
  get(name: string): string | null
  has(name: string): boolean
  set(name: string, value: string): void
}

declare class Blob {
  readonly size: number
  readonly type: string
}

declare class File {
  readonly name: string
  readonly size: number
  readonly type: string
  bytes(): Promise<Uint8Array<ArrayBuffer>>
}

declare class TextEncoder {
  encode(text: string): Uint8Array<ArrayBuffer>
}

declare class TextDecoder {
  /**
   * With `fatal`, malformed bytes make `decode` throw instead of turning into U+FFFD; with
   * `ignoreBOM`, a leading byte order mark stays in the text.
   */
  constructor(encoding: string, options?: { fatal?: boolean; ignoreBOM?: boolean })
  /**
   * With `stream`, a character cut off at the end of the bytes is held back for the next call.
   */
  decode(bytes: Uint8Array, options?: { stream?: boolean }): string
}

declare class FormData {
  get(name: string): File | string | null
}

/**
 * Browsers give a number and Node an object, so the handle is `unknown`: just pass it to
 * `clearTimeout`.
 */
declare function setTimeout(run: () => void, delayMs: number): unknown
declare function clearTimeout(timer: unknown): void
declare function queueMicrotask(run: () => void): void

/**
 * Throws on characters above U+00FF.
 */
declare function btoa(binary: string): string
